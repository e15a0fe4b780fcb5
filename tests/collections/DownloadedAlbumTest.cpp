/*
 * Plays scripts against the whole game. Words such as givePacks are bound to functions here, which
 * act on the running game in the middle of a script. The first test serves the album from a local
 * web server and follows it from the first pack to the opened album, the second covers two packs
 * that arrive at the same moment.
 */
#include "collections/BingoAlbumManager.h"
#include "core/Configuration.h"
#include "core/TagConfigProvider.h"
#include "core/UpdateUtilities.h"
#include "engine/Codecs.h"
#include "engine/Zip.h"
#include "model/Player.h"
#include "monetization/GameLogicAdapter.h"
#include "tests/support/WebServer.h"
#include "tests/support/WholeGame.h"
#include "ui/PopupsManager.h"

namespace bingo {

// The player gets his stickers before the album is downloaded. Then he is told about the album and
// agrees to the download, and it opens by itself.
TEST_F(WholeGame, AnAlbumInPacksIsRecommendedFetchedAndOpened)
{
    WebServer server;
    auto popup = [](const char* controller, const char* extended) { return fmt::format(R"(<{} extends="popups/{}"/>)", controller, extended); };
    // The archive holds just two popups, each a single tag that extends a shipped one. It has none
    // for the market, which the end of the script relies on.
    Zip::Write(folder / "album.pack", {{"BingoAlbum.xml", popup("BingoAlbumPopupController", "album")},
        {"BingoAlbumStickersPack.xml", popup("BingoAlbumStickersPackPopupController", "sticker_pack")}});
    auto archive = Files::Read(folder / "album.pack");
    server.Serve("/album.pack", {archive});
    auto tags = ReadShippedTagConfig();
    // The checksum is taken from the archive as it is served, so it is read back from the file.
    // The address is relative to games_server, which is set to the test's own server.
    tags["sticker_albums"].as_array()[0].as_object()["AssetBundle"] = {{"Url", "album.pack"}, {"Crc", engine::Crc32(archive)}, {"Size", 3}};
    tags["games_server"] = server.Url("/");
    Files::Write(folder / "config.data", WriteJson(tags));
    preferences.SetString("ConfigFile", "with-album");
    UpdateUtilities::SaveVersion(Configuration::Instance().applicationVersion);

    auto givePacks = [](auto&) {
        auto albums = BingoAlbumManager::Instance();
        auto& stickers = Player::Instance()->StickerInventory();
        // Without the album no pack can be shown, so each call returns false. Only the bought pack
        // still adds its sticker; the other sources leave the count as it was.
        for(auto [source, arrives] : {std::pair("RoundOver", false), {"DailyBonus", false}, {"RealMoney", true}}) {
            int before = stickers.GetAlbumStickersCount("night_fair");
            EXPECT_FALSE(albums->GiveStickerPack("new", source)) << "there is nothing to show it with";
            EXPECT_EQ(stickers.GetAlbumStickersCount("night_fair"), before + arrives) << source;
        }
    };
    auto recommend = [](auto&) { BingoAlbumManager::Instance()->TryShowAlbumPromoIfNoConsent().Forget(); };
    // A recommendation right after the first offer doesn't appear, but six rounds later it does.
    // The count of 1/30 is the bought sticker, kept from before the download. Once the album is
    // there, it isn't recommended again, and its icon opens it directly.
    EXPECT_TRUE(Play("rounds 5\nlobby\ngivePacks\nuntil album/downloadButton\ntap profile\ntap tab5\nuntil collection_album/downloadButton\n"
        "tap profile/closeButton\nrecommend\nwait 1\ngone album_promo\nrounds 6\nrecommend\n"
        "until album_promo/downloadButton\ntap album_promo/downloadButton\nuntil setsParent\nreads progressBar/count 1/30\nwait 1\n"
        "tap closeButton\ngone album_promo\n"
        "recommend\nwait 1\ngone album_promo\ntap BingoAlbumIcon\nuntil setsParent\ntap marketButton\nwait 1\n"
        "holds told/crash-reports.txt error_popup_load",
        {{"givePacks", givePacks}, {"recommend", recommend}}));
    EXPECT_EQ(TakeComplaints().size(), 1u) << "the album came without a market";
}

// The player gets both at once. The second is shown after the first, above the album that he has opened meanwhile.
TEST_F(WholeGame, TwoPacksAtOnceAreShownOneAfterTheOther)
{
    auto givePacks = [](auto&) {
        for(int i = 0; i < 2; ++i) GameLogicAdapter::StickerPackGranted("new", "test");
        // Both stickers count at once, before either popup has been closed.
        EXPECT_EQ(Player::Instance()->StickerInventory().GetAlbumStickersCount("night_fair"), 2);
    };
    // The album is opened from the first pack's popup. The second popup then lies above it and has
    // to be closed before the album, which already reads 2/30.
    EXPECT_TRUE(Play("lobby\ngivePacks\ntap openAlbum\nuntil setsParent\ntap sticker_pack/closeButton\ngone sticker_pack\n"
        "reads progressBar/count 2/30\n"
        "tap album/closeButton\ngone setsParent", {{"givePacks", givePacks}}));
}

}
