#include "content/ScenesManager.h"
#include "engine/World.h"
#include "monetization/OffersManager.h"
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
    EXPECT_TRUE(Play("config offers/between.json\nlobby\nadvertise\nuntil countdown\nisAlone\nuntil doneButton\ntap doneButton\nuntil gear", {
        {"advertise", [](auto&) { EXPECT_TRUE(OffersManager::Instance()->EnterToOfferLocationInSeparateScene(ScenarioLocation::GameRoundOver, New<WayBack>())); }},
        {"isAlone", [](auto&) { EXPECT_EQ(world.ActiveScene(), Scene::Ad); }}}));
}
