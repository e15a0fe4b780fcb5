/*
 * Checks how a reward described in JSON reaches the player, and what the text for the support says
 * about that player. Give hands a parsed object to AddReward, and the tests compare the profile
 * with its starting values, such as 500 coins. Club listens for granted memberships and keeps
 * their end times.
 */
#include "monetization/GameLogicAdapter.h"
#include "core/TimeManager.h"
#include "engine/Json.h"
#include "monetization/UserStatisticProvider.h"
#include "tests/model/Profile.h"

using namespace bingo;

namespace {

struct GameLogicAdapterTest : Profile {
    void Give(const char* json, bool shop = false, int multiplier = 1)
    {
        GameLogicAdapter::AddReward(ParseJson(json).as_object(), "x", shop, false, multiplier);
    }
};

struct Club : Object {
    Club() { GameLogicAdapter::VIPGranted.Add(this, &Club::OnGranted); }
    void OnGranted(DateTime end) { ends.push_back(end); }
    std::vector<DateTime> ends;
};

}

TEST_F(GameLogicAdapterTest, GivesEveryKind)
{
    auto now = TimeManager::UnixTime();
    // X2Xp already runs for 600 seconds, so the new 2 * 3600 are added to its end, not to the
    // present time.
    player->Purchases().X2Xp = now + 600;
    Give(R"({"Coins": 100, "Bingos": 1, "Powerups": [{"Type": 4, "Count": 2}], "Times": 3, "Keys": 4, "MagicBalls": 5, "EliteSpins": 6,
        "Frame": "gold.png", "AutoDaubs": 60, "X2Xp": 3600, "CardPower": 2, "MainCurrency": "Coins"})", false, 2);
    // 500 at the start and 2 * 100 from the reward. Amounts and times are doubled, while the frame
    // and the card are given once.
    EXPECT_EQ(player->Coins(), 700);
    EXPECT_EQ(player->Bingo(), 102);
    EXPECT_EQ(player->GetPowerupsCount(PowerUpType::WildCell), 5);
    EXPECT_EQ(player->ExtraTimes(), 6);
    EXPECT_EQ(player->Keys(), 10);
    EXPECT_EQ(player->MagicBalls(), 10);
    EXPECT_EQ(player->DailyBonus().EliteSpins, 12);
    EXPECT_EQ(player->Purchases().Frames, std::vector<std::string>{"gold.png"});
    EXPECT_EQ(player->Purchases().AutoDaubsTime, now + 120);
    EXPECT_EQ(player->Purchases().X2Xp, now + 600 + 7200);
    EXPECT_EQ(player->Purchases().Cards, std::vector{CardType::Super});

    auto version = player->DataVersion();
    Give(R"({"Coins": 0, "Keys": -5, "AutoDaubs": 0, "CardPower": 0, "StickerPack": "", "Frame": "gold.png"})");
    EXPECT_EQ(player->DataVersion(), version); // none of these fields is valid

    // 2000000000 * 1000 doesn't fit an int, so the amount stops at 2147483647; the balance is
    // wider and ends at 2147484347.
    Give(R"({"Coins": 2000000000})", true, 1000); // too much is limited, and doesn't overflow
    EXPECT_EQ(player->Coins(), 700 + std::int64_t(std::numeric_limits<int>::max()));
}

TEST_F(GameLogicAdapterTest, AMembershipEndsInTheFuture)
{
    Club club;
    Give(R"({"VIP": {"Duration": 86400}})");
    // This time is long past, so it grants nothing and the list below has one end.
    Give(R"({"VIP": {"ExpirationTime": 5000}})");
    EXPECT_EQ(club.ends, std::vector{TimeManager::UtcTime() + TimeSpan::Days(1)});
}

TEST_F(GameLogicAdapterTest, TellsTheSupportWhoWrites)
{
    UserStatisticProvider provider;
    provider.modes.offersMode = OffersMode::Disabled;
    provider.playFabId = "A1";
    player->Experience().SetLevel(12);
    GameFlow::Games_ games;
    for(auto name : {"Harbour", "Castle", "Orchard", "Mill"}) games.emplace_back(New<Game>())->Name = name;
    auto rooms = New<GameFlow>(std::vector<Scene>(), std::vector<Lobby>());
    rooms->SetGames(games, 9, {}, 0, {}, config.RoomsConfig);
    // The language joins the two raw strings, so the boosters go on in the same line. Spaces at
    // line ends count too.
    EXPECT_EQ(provider.GetSmallStatistic(player, rooms), R"(Application: Full, Offers off
UserInfo: 
CloudMessagingDeviceId: 
DeviceUniqueIdentifier: 
PlayFabId: A1
Player created: 04.01.2026(0 days ago), Level: 12, LevelVIP: 1, Coins: 500, Bingo Chips: 100, Boosters: )"
        R"(MoneyCell - 2, DoubleXp - 5, WildCell - 1, DoubleWildCell - 4, ChestCell - 3, DoubleMoney - 6,
 Portals: Harbour, Castle, Orchard,
 Portals VIP: )");
}
