/*
 * Hands out packs one after the other and checks after each which album holds how many stickers,
 * what the player owns and which album is active. The configuration has two albums of one set
 * each, built here as JSON, so all rewards are known.
 */
#include "collections/BingoAlbumManager.h"
#include "core/GameContext.h"
#include "monetization/GameLogicAdapter.h"
#include "tests/model/Profile.h"
#include "ui/PopupsManager.h"

using namespace bingo;

// Runs without any popup's template: the player gets his stickers even if no popup can be shown.
TEST_F(Profile, PacksFillOneAlbumAfterTheOther)
{
    std::string stickers;
    for(int i = 0; i < StickersUtility::StickersPerSet; ++i) stickers += fmt::format(R"({}{{"Title": "{}", "Rarity": 1}})", i ? "," : "", i);
    auto album = [&](const char* name, int coins) {
        return fmt::format(R"({{"Name": "{}", "CompletionReward": {{"Coins": {}}}, "StickerSets": [{{"Name": "set", "CompletionReward": {{"Coins": 10}}, "Stickers": [{}]}}]}})",
            name, coins, stickers);
    };
    config.StickersConfig.Initialize(Tags(fmt::format(R"({{"sticker_albums": [{}, {}], "album_promo_config": {{}},
        "sticker_packs": {{"all": {{"Count": 10, "IsUnique": true}}, "one": {{"Count": 1, "IsUnique": true}}}}}})", album("first", 100), album("second", 1000))));
    GameContext::BingoConfig = &config;
    world.Create("popups")->Add<PopupsManager>();
    auto albums = world.Create("albums")->Add<BingoAlbumManager>();
    auto& owned = player->StickerInventory();

    struct Case { const char* pack; int first, second; std::int64_t coins; const char* active; };
    // The cases build on each other, so their order matters. An empty name gives nothing. "all"
    // fills what is missing in the active album and spills nothing into the next: 500 coins + 10
    // for the set + 100 for the album = 610. The second album adds 10 + 1000, which makes 1620.
    // After that no album is active and a further pack changes nothing.
    for(auto& [pack, first, second, coins, active] : {Case{"one", 1, 0, 500, "first"}, {"", 1, 0, 500, "first"}, {"all", 10, 0, 610, "second"},
            {"one", 10, 1, 610, "second"}, {"all", 10, 10, 1620, nullptr}, {"all", 10, 10, 1620, nullptr}}) {
        GameLogicAdapter::StickerPackGranted(pack, "test");
        Frames(2);
        EXPECT_EQ(owned.GetAlbumStickersCount("first"), first);
        EXPECT_EQ(owned.GetAlbumStickersCount("second"), second);
        EXPECT_EQ(player->Coins(), coins);
        EXPECT_EQ(albums->GetActiveAlbum() ? albums->GetActiveAlbum()->Name : "", active ? active : "");
        // When everything is complete, the last album remains the one to show.
        EXPECT_EQ(albums->GetActiveOrLastAlbum()->Name, active ? active : "second");
        EXPECT_EQ(UnseenPrize::All(), RewardItems());
    }
    TakeComplaints();
    // The configuration belongs to the fixture, so the global reference must not outlive it.
    GameContext::BingoConfig = {};
}
