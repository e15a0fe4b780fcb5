/*
 * Checks whether daubers, frames and avatars show up as chosen, owned, for sale or locked, and
 * which centre picture a dauber gets. The fixture puts a small price list into the configuration.
 * All builds a new Looks for every question, so the states come from the player and the
 * configuration and not from an object kept between calls. Buying and choosing go through Looks,
 * and a restart then shows that both were stored.
 */
#include "model/Looks.h"
#include "engine/Atlas.h"
#include "tests/model/Profile.h"
#include <gtest/gtest.h>

using namespace bingo;
using namespace engine;

namespace {

using State = Look::State;

class LooksTest : public Profile {
protected:
    LooksTest()
    {
        // The last dauber is free and still locked for a new player, because of the 5 at its end.
        config.DaubersConfig.Daubers = {{0, DauberMode::Free, 0, 0}, {1, DauberMode::Coins, 400, 0}, {2, DauberMode::Coins, 400, 0},
            {3, DauberMode::Free, 0, 5}};
        config.FramesConfig.Frames = {{"plain", FrameMode::Free, 0, "", 0}, {"gold", FrameMode::Bingo, 100, "", 0},
            {"feathers", FrameMode::RealMoney, 2.99f, "frame", 0}};
    }
    std::vector<Look> All(LookKind kind) { return New<Looks>(config, player)->All(kind); }
    std::vector<State> States(LookKind kind)
    {
        std::vector<State> states;
        for(auto& look : All(kind)) states.push_back(look.state);
        return states;
    }
};

}

TEST_F(LooksTest, WhatIsPaidForStaysThePlayers)
{
    auto looks = New<Looks>(config, player);
    EXPECT_EQ(States(LookKind::Dauber), (std::vector{State::Chosen, State::ForSale, State::ForSale, State::Locked}));
    // 500 - 400 leaves 100 coins, too few for the second dauber. Buying also chooses, so the first
    // dauber goes from Chosen to Owned.
    EXPECT_TRUE(looks->Buy(All(LookKind::Dauber)[1]));
    EXPECT_FALSE(looks->Buy(All(LookKind::Dauber)[2])) << "100 coins are left";
    EXPECT_EQ(States(LookKind::Dauber), (std::vector{State::Owned, State::Chosen, State::ForSale, State::Locked}));

    EXPECT_EQ(States(LookKind::Frame), (std::vector{State::Chosen, State::ForSale, State::ForSale})) << "a new player has the first frame";
    EXPECT_EQ(All(LookKind::Frame)[2].product, "frame") << "it is the store's";
    // This takes all 100 chips the player starts with, hence the 0 after the restart.
    EXPECT_TRUE(looks->Buy(All(LookKind::Frame)[1]));
    // A frame for real money is entered in the purchases directly. It becomes Owned but isn't
    // chosen, so "gold" stays the chosen one.
    player->Purchases().AddFrame("feathers", "test", false, true);
    looks->Choose(All(LookKind::Dauber)[0]);
    looks->Choose(All(LookKind::Avatar)[2]);

    KillAndRestart();
    EXPECT_EQ(player->Coins(), 100);
    EXPECT_EQ(player->Bingo(), 0);
    EXPECT_EQ(States(LookKind::Dauber), (std::vector{State::Chosen, State::Owned, State::ForSale, State::Locked}));
    EXPECT_EQ(States(LookKind::Frame), (std::vector{State::Owned, State::Chosen, State::Owned}));
    EXPECT_EQ(All(LookKind::Avatar)[2].state, State::Chosen);
}

TEST_F(LooksTest, APacksDauberBringsItsOwnCentre)
{
    Files::Write(folder / "daubers/daub-7-2.svg", "<svg/>");
    Files::Write(folder / "daubers/2.svg", "<svg/>");
    // Files in the folder don't count until their atlas is joined to the shipped one.
    EXPECT_EQ(CentreOf({7, 2}), "free_gem");
    auto pack = New<Atlas>(folder / "daubers");
    // From here on only {7, 2} has a picture of its own; the other two keep the shipped centres.
    Atlas::Shipped().Join(pack);
    EXPECT_EQ(CentreOf({7, 2}), "2");
    EXPECT_EQ(CentreOf({7, 3}), "free_gem") << "the pack hasn't got that colour";
    EXPECT_EQ(CentreOf({6, 2}), "free_star");
}
