/*
 * Sends player profiles through PlayFabPlayerConverter, which turns them into named containers of
 * JSON text and back. Most tests follow the same path: ToDictionary writes the containers, a test
 * changes or damages some, and Taken reads them over a copy of the player's data. The comparison
 * then shows which side won, the server's containers or this device. The converter also carries
 * something from reading to writing, so both directions must use the same object.
 */
#include "backend/PlayFabPlayerConverter.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "engine/Json.h"
#include "progression/QuestGenerator.h"
#include "tests/model/Profile.h"

using namespace bingo;

namespace {

struct ConverterTest : Profile {
    PlayFabPlayerConverter converter;

    static Dictionary Read(const std::string& text) { return ParseJson(text).as_object(); }
    // Works on a copy, so the player stays as he was and can serve as the measure afterwards.
    // isWhole tells of the latest call only and has to be checked before the next one.
    PlayerData Taken(const PlayFabPlayerConverter::Containers& data)
    {
        auto taken = player->Data();
        isWhole = converter.UpdatePlayerData(taken, data);
        return taken;
    }
    bool isWhole = true;
};

}

TEST_F(ConverterTest, AProfileComesBackAsItWasSent)
{
    PlayerData own;
    own.Coins = 5'000'000'000;
    own.Bingo = 77;
    own.Powerups = {{PowerUpType::ChestCell, 4}, {PowerUpType::DoubleXp, 2}};
    own.Puzzles = {{"pond", 4095}, {"market", 3}};
    own.SpecialPatterns.Values = {{"pond", 2}};
    own.StickerInventory.AddSticker("spring", "birds", 3);
    own.Experience.Level = 12;
    own.Experience.ValueVIP = 6'000'000'000;
    own.GamesData.LastGameUtcTime = "01.01.26 10:00:00";
    own.Statistic.Bingo = 31;
    own.Statistic.MarkNumberDelays = {{3, 1.5}};
    own.Purchases.Cards = {CardType::Mega};
    own.Purchases.Subscriptions = {{{"club", "club"}, Platform::Manual, DateTime::Of(2026, 2, 1, 0, 0, 0, DateTime::Kind::Utc),
        AdvancedSubscriptionState::Valid, true}};
    own.DailyBonus.LastDay = DateTime::Of(2026, 1, 3, 0, 0, 0, DateTime::Kind::Local);
    own.Gifts.GiftLastTime = 4;
    own.Gifts.SentBingosGifts = {{"A1", 12}};
    own.DailyTasks = DailyTasksData{{1, 3, 7, 2, 99, false, true}, {{"daub", "pond", 1, 5, "Daub 5", false, false}}};
    auto& quests = GameContext::BingoConfig->Get<QuestsConfig>();
    // The quest is added to the configuration because progress is generated from it. The reference
    // points into the vector and is no longer valid after the clear() further down.
    auto& harbour = quests.Quests.emplace_back();
    harbour.Name = "harbour";
    harbour.QuestRooms = {{{"pier", "room_pier", {{1, "EarnXCoins", "", SceneType::Any, 9, "Earn 9 coins", false, false}}}}};
    auto progress = QuestGenerator::GenerateQuestFromConfig(harbour, 5);
    progress.RoomData[0][0].QuestTaskInfos[0].CurrentValue = 4;
    own.Quest.SetValues({progress, {{{"harbour", {5, 0, false, false}}}}});
    own.PersonalData.CurrentName = "Hazel";
    own.PersonalData.Frame = "";
    own.GameSpeed = 4;
    // Larger than a signed 64-bit number can hold, which ends near 9.22 quintillion, so the
    // version has to stay unsigned all the way through the text.
    own.DataVersion = 18'000'000'000'000'000'000u;
    own.LastActivityDateUtc = DateTime::Of(2026, 1, 4, 12, 30, 0, DateTime::Kind::Utc);

    auto sent = converter.ToDictionary(own);
    EXPECT_EQ(sent.size(), 10u);
    auto taken = Taken(sent);
    EXPECT_TRUE(isWhole);
    // Comparing the two dictionaries can't reveal a field that is never written, because it would
    // be missing from both. That is why the lines below compare some values with the original
    // directly.
    EXPECT_EQ(converter.ToDictionary(taken), sent);
    EXPECT_EQ(taken.Coins, own.Coins);
    EXPECT_EQ(taken.Quest.ActiveQuestProgress, own.Quest.ActiveQuestProgress);
    EXPECT_EQ(taken.Statistic.Stored(), own.Statistic.Stored());
    EXPECT_EQ(taken.Gifts.Stored(), own.Gifts.Stored());
    EXPECT_EQ(PlayFabPlayerConverter::GetDataVersion(sent), own.DataVersion);
    EXPECT_TRUE(DeviceIdentity::IsThis(*PlayFabPlayerConverter::GetLastDevice(sent)));
    // Platforms are written by name, card types by number.
    EXPECT_EQ(Read(sent["Purchases"])["Subscriptions"].at(0).at("Platform"), "Manual");
    EXPECT_EQ(Read(sent["Purchases"])["Cards"].at(0), int(CardType::Mega));

    quests.Quests.clear(); // the configuration has no quests for a while
    // The player gets the same progress as the server holds. With the quest gone from the
    // configuration, it must still come back unharmed, at the price of one complaint.
    player->Quest().SetValues(own.Quest);
    EXPECT_EQ(Taken(sent).Quest.ActiveQuestProgress, own.Quest.ActiveQuestProgress);
    EXPECT_EQ(TakeComplaints().size(), 1u);
}

TEST_F(ConverterTest, AChangeSendsWhatHoldsIt)
{
    using F = PlayerField;
    struct Case { PlayerFields fields; std::vector<std::string> sent; };
    // Several fields can share a container: Coins and Keys both lead to Currencies, which is sent
    // once. An empty set of fields sends nothing, not everything.
    for(auto& [fields, sent] : std::vector<Case>{{{F::DailyBonus}, {"DailyPrize"}}, {{F::LastActivityDate}, {"DataVersion"}},
            {{F::Coins, F::DataVersion, F::Keys}, {"Currencies", "DataVersion"}}, {{F::Quest}, {"Experience"}},
            {{F::StickerInventory}, {"Patterns"}}, {{}, {}}}) {
        std::vector<std::string> keys;
        for(auto& [key, text] : converter.ToDictionary(player->Data(), fields)) keys.push_back(key);
        EXPECT_EQ(keys, sent);
    }
}

TEST_F(ConverterTest, WhatEverybodyCanReadHoldsNoSecret)
{
    auto own = player->Data();
    own.FacebookData.Email = "hazel@night-fair.example";
    own.FacebookData.Birthday = "01/02/1990";
    own.FacebookData.FirstName = "Hazel";
    auto text = converter.ToDictionary(own)["PersonalData"];
    for(auto& secret : {own.FacebookData.Email, own.FacebookData.Birthday, DeviceIdentity::GetDeviceId()})
        EXPECT_EQ(text.find(secret), std::string::npos);
    EXPECT_NE(text.find("\"FirstName\":\"Hazel\""), std::string::npos);
}

TEST_F(ConverterTest, WhatTheServerLacksStays)
{
    player->AddPartPuzzle(7, "pond");
    auto& own = player->Data();
    // Currencies holds nothing but Coins, so the other amounts keep this device's values. A
    // container with an unknown name is reported and skipped.
    auto taken = Taken({{"Currencies", R"({"Coins": 9})"}, {"Strange", "{}"}});
    EXPECT_EQ(TakeComplaints(), std::vector<std::string>{"[PLAY_FAB] Unknown Container Strange"});
    EXPECT_EQ(taken.Coins, 9);
    EXPECT_EQ(taken.Bingo, own.Bingo);
    EXPECT_EQ(taken.Powerups, own.Powerups);
    EXPECT_TRUE(taken.Puzzles.empty()); // a player without any piece has no container for them

    Taken({{"DailyPrize", R"({"Roulets": 7})"}}); // a field of an older version
    // The player's data has no place for this field. The converter remembers it from reading and
    // writes it back, so an older version finds it again.
    EXPECT_EQ(Read(converter.ToDictionary(own)["DailyPrize"])["Roulets"], 7);
}

TEST_F(ConverterTest, ADamagedContainerIsNone)
{
    player->AddPartPuzzle(7, "pond");
    auto& own = player->Data();
    // Each container is damaged in three ways: valid JSON that isn't an object, broken JSON, and a
    // text cut in half. The outcome must be the same as if this device's own container had been
    // read.
    for(auto& [key, text] : converter.ToDictionary(own))
        for(auto& damaged : {std::string("7"), std::string("{\"Value\": [}"), text.substr(0, text.size() / 2)}) {
            // Puzzles12 is always given along with the same 7 that the player has, because leaving
            // it out would mean a player without pieces.
            auto taken = Taken({{"Puzzles12", R"({"Value": {"pond": 7}})"}, {key, damaged}});
            EXPECT_EQ(converter.ToDictionary(taken), converter.ToDictionary(own)) << key << ": " << damaged;
            EXPECT_EQ(isWhole, key == "Puzzles12") << "its first form wins here";
            EXPECT_EQ(TakeComplaints().size(), std::size_t(!isWhole));
        }
    // Damaged is not the same as missing: here the device's own pieces stay.
    EXPECT_EQ(Taken({{"Puzzles12", "{"}}).Puzzles, own.Puzzles);
    EXPECT_FALSE(isWhole);
    EXPECT_EQ(Taken({{"Currencies", R"({"Coins": 9, "Bingos": "many"})"}}).Coins, own.Coins); // all of it or nothing
    EXPECT_EQ(TakeComplaints().size(), 2u);
    // Unlike UpdatePlayerData, this one throws, so a caller can't mistake a damaged version for a
    // low one.
    EXPECT_ANY_THROW(PlayFabPlayerConverter::GetDataVersion({{"DataVersion", "{"}}));
}

TEST_F(ConverterTest, FormerFormsAreUnderstood)
{
    // The former container lists pieces by number, the present one has a single number per room.
    // 2121 is 2048 + 64 + 8 + 1, so three old entries become four bits.
    EXPECT_EQ(Taken({{"Puzzles", R"({"Value": {"pond": [11, 23, 99]}})"}}).Puzzles, (std::map<std::string, int>{{"pond", 2121}}));
    // With both forms present only the newer counts. They aren't merged, so the pond is gone.
    EXPECT_EQ(Taken({{"Puzzles", R"({"Value": {"pond": [11]}})"}, {"Puzzles12", R"({"Value": {"market": 1}})"}}).Puzzles, (std::map<std::string, int>{{"market", 1}}));

    // Gives this device gift times of its own. The server knows only the next one, 9, so the last
    // must become 0 and not stay as it was here.
    player->Gifts().TakeDailyGift(600);
    auto gifts = Taken({{"DailyPrize", R"({"GiftTime": 9})"}}).Gifts;
    EXPECT_EQ(std::pair(gifts.GiftLastTime, gifts.GiftNextTime), std::pair(std::int64_t(0), std::int64_t(9))) << "both or none is this device's";

    // A level of 0 is raised to 1, the lowest there is. The usage arrives as a list and is looked
    // up by quest name afterwards.
    auto quest = Taken({{"Experience", R"({"Level": 0, "Quest": {"Name": "harbour", "RoomData": [[{"Name": "pier"}]]},
        "QuestUsage": {"QuestUsageInfos": [{"QuestName": "harbour", "LastUsageDate": 4}]}})"}});
    EXPECT_EQ(quest.Experience.Level, 1);
    EXPECT_EQ(quest.Quest.ActiveQuestProgress->Name, "harbour");
    EXPECT_EQ(quest.Quest.QuestsUsage.QuestUsageInfos["harbour"].LastUsageDate, 4);
}
