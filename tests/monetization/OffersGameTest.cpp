/*
 * Plays offers inside the whole game with scripts whose lines tap, wait and check in turn. One
 * goes from the lobby through an advertisement in its own scene and back, the other buys an item
 * whose look comes from a local web server.
 */
#include "content/ScenesManager.h"
#include "engine/World.h"
#include "engine/Zip.h"
#include "monetization/OffersManager.h"
#include "tests/support/WebServer.h"
#include "tests/support/WholeGame.h"

using namespace bingo;

namespace {

struct WayBack : IAdContext {
    void Restore() override { ScenesManager::Instance()->LoadLobby(); }
};

struct OffersInTheGame : WholeGame {};

}

TEST_F(OffersInTheGame, AWeakDeviceGivesItsRoomAwayBeforeAnAdvertisement)
{
    // The commands advertise and isAlone belong to this test and are defined in the table after
    // the script.
    EXPECT_TRUE(Play("config offers/between.json\nlobby\nadvertise\nuntil countdown\nisAlone\nuntil doneButton\ntap doneButton\nuntil gear", {
        {"advertise", [](auto&) {
            EXPECT_TRUE(OffersManager::Instance()->EnterToOfferLocationInSeparateScene(ScenarioLocation::GameRoundOver, New<WayBack>()));
        }},
        {"isAlone", [](auto&) { EXPECT_EQ(world.ActiveScene(), Scene::Ad); }}}));
}

TEST_F(OffersInTheGame, AnItemInTheShopMayComeWithALookOfItsOwn)
{
    WebServer server;
    Zip::Write(folder / "stall.pack", {{"stall.xml", R"(<Object><Button name="take" extends="widgets/button"/></Object>)"}});
    server.Serve("/stall.pack", {Files::Read(folder / "stall.pack")});
    auto item = ParseJson(R"({"uiData": {"prefabData": {"prefabName": "stall"}, "actionsData": [{"name": "Purchase", "context": {"ButtonId": "take"}}]},
        "product": {"Price": "coins_1", "Context": {"AnalyticItemName": "coins", "AnalyticItemsCount": 5000, "Reward": {"Coins": 5000}}}})");
    // The address comes from the running server, so it can't be part of the text above.
    item.at("uiData").at("prefabData").as_object()["assetBundleUrl"] = server.Url("/stall.pack");
    Files::Write(folder / "stall.json", WriteJson(boost::json::object{{"best_sellers", {item}}}));
    // The button called take comes from the served pack, so tapping it shows that the pack was
    // loaded.
    EXPECT_TRUE(Play(fmt::format("config {}\nlobby\ntap shop\ntap take\ntap okButton\nuntil continueButton", (folder / "stall.json").string())));
}
