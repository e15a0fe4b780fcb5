/*
 * Holds the configuration that ships with the game against the code that reads it and the
 * resources that lie beside it. One group of tests sends the tags, whole or with one of them
 * spoiled, through BingoTagConfigChecker and BingoConfig. The last test walks through the parsed
 * configuration and looks up each picture, scene, card type and sticker pack it names, so a
 * misspelt name fails here and not in front of a player.
 */
#include "application/BingoTagConfigChecker.h"
#include "core/BingoConfig.h"
#include "engine/Resources.h"
#include "model/Dauber.h"
#include "model/GameFlow.h"
#include "monetization/OffersManager.h"
#include "tests/support/Stage.h"

using namespace bingo;

struct ShippedConfiguration : Stage {
    LocalTagConfigProvider tags{ReadShippedTagConfig()};
};

// The shipped configuration must pass the same checks as every later one.
TEST_F(ShippedConfiguration, ComesIntoForce)
{
    EXPECT_NO_THROW(New<BingoTagConfigChecker>()->Check(tags));
}

// Each case spoils one tag in a fresh copy, with text that is still valid JSON but has the wrong
// type, an unknown name or a negative number. The checker has to refuse it with an error text and
// exactly one complaint.
TEST_F(ShippedConfiguration, IsRefusedWhenAFeatureCouldNotReadIt)
{
    auto config = New<BingoConfig>();
    config->Initialize(tags);
    auto chips = config->PlayerConfig.InitBingos;
    // A marker for the end of the loop: if a refused configuration were applied in part, this 1
    // could show up in place of the former value.
    tags.Tags["init_bingos"] = 1;

    for(auto [tag, value] : {std::pair("rooms_config", "null"), {"you_need_more_keys", R"([{"uiData": {"prefabData": 3}}])"},
            {"you_need_more_keys", R"([{"product": {"Price": "keys_1", "Context": {"Reward": {"Keys": "many"}}}}])"},
            {"best_sellers", R"([{"product": {"Price": "coins_1", "Context": {"Reward": {"Coin": 5000}}}}])"}, {"gift_from_game_reward", R"({"Chips": 5})"},
            {"quests", R"({"Quests": [{"Duration": "long"}]})"}, {"daily_tasks", R"({"StandardTemplates": 3})"}, {"od_oplconfig", R"(["nowhere"])"},
            {"lc_CloseShop", R"({"cooldown": "short"})"}, {"price_policy", R"({"welcome": {"LevelDown": "nowhere"}})"}, {"init_bingos", "-1"}, {"init_keys", "-1"}}) {
        auto wrong = tags.Tags;
        wrong[tag] = ParseJson(value);
        std::string error;
        EXPECT_FALSE(New<BingoTagConfigChecker>()->CheckTagConfig(boost::json::serialize(wrong), error)) << tag;
        EXPECT_FALSE(error.empty());
        EXPECT_EQ(TakeComplaints().size(), 1u);
        if(tag != std::string("rooms_config")) continue;
        EXPECT_THROW(config->Initialize(LocalTagConfigProvider(wrong)), std::exception);
        EXPECT_EQ(config->PlayerConfig.InitBingos, chips); // a configuration is used as a whole, or not at all
    }
}

TEST_F(ShippedConfiguration, KeepsTheRewardForOtherGamesUntilAnotherIsNamed)
{
    auto config = New<BingoConfig>();
    tags.Tags["application_games_coins_reward"] = 500;
    config->Initialize(tags);
    // The same config object is initialized twice. A tag that is absent the second time leaves the
    // 500 standing and doesn't reset it.
    tags.Tags.erase("application_games_coins_reward");
    config->Initialize(tags);
    EXPECT_EQ(config->ApplicationGames.CoinsReward, 500);
}

TEST_F(ShippedConfiguration, NamesOnlyWhatShipsWithIt)
{
    std::set<std::string> pictures;
    // Only the stem is kept, so the subfolder and the file extension of a picture don't matter to
    // the lookups below.
    for(auto& entry : std::filesystem::recursive_directory_iterator(Resources::Folder() / "sprites")) pictures.insert(entry.path().stem());
    auto expectPicture = [&](const std::string& name) { EXPECT_TRUE(pictures.contains(name)) << name; };

    for(auto rooms : {"games_night.fair.bingo", "vip_games_night.fair.bingo"})
        for(auto& room : tags.GetRequiredObjectByTag<std::vector<Held<Game>>>(rooms)) {
            expectPicture("room_" + room->Name);
            expectPicture("portal_" + room->PortalColor);
            EXPECT_TRUE(Files::Exists(Resources::Folder() / "scenes" / (room->Scene.Name + ".xml"))) << room->Name;
            EXPECT_FALSE(room->SpecialPattern.GetValue().empty()) << room->Name;
        }
    for(auto& room : tags.GetObjectByTag<std::vector<Held<ExoticGame>>>("games_exotic_bingo")) expectPicture("room_" + room->Name);

    auto config = New<BingoConfig>();
    config->Initialize(tags);
    // One entry stands for "no frame".
    for(auto& frame : config->FramesConfig.Frames) if(!frame.FileName.empty()) expectPicture(frame.FileName);
    for(auto& dauber : config->DaubersConfig.Daubers) expectPicture(Dauber{dauber.Number}.GetSpriteName() + "_tall");
    // Avatars are numbered from 1 and the count is included: a count of 3 needs avatar_1, avatar_2
    // and avatar_3.
    for(int i = 1; i <= config->ImagesConfiguration.defaultImagesCount; ++i) expectPicture("avatar_" + std::to_string(i));
    for(auto& album : config->StickersConfig.Albums)
        for(auto& set : album.StickerSets)
            for(auto& sticker : set.Stickers) expectPicture(sticker.PrefabName);

    // A new card type needs an entry in both tables, its card configuration and its chips balance.
    for(auto type : AllCardTypes) {
        EXPECT_TRUE(config->CardsConfig.FindCardConfig(type)) << EnumName(type);
        EXPECT_TRUE(config->BingoGameConfig.BalanceConfig.CardTypeBingoChipsBalanceConfigs.contains(type)) << EnumName(type);
    }
    for(auto& pack : config->DailyBonusConfig.DailyBonusStickerPackByDay) EXPECT_TRUE(config->StickersConfig.GetPackByName(pack)) << pack;
}
