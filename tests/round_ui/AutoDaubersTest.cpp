/*
 * Runs a classic round with four cards while AutoDaubersManager daubs, hints or stays out of it,
 * depending on what the player has bought or the test has forced. Begin starts a new round and
 * hands it to the same manager. PlayOn takes turns between the round's time and a frame, in which
 * the manager can act on the numbers just called.
 */
#include "core/TagConfigProvider.h"
#include "core/TimeManager.h"
#include "round/ClassicRound.h"
#include "round_ui/AutoDaubersManager.h"
#include "tests/model/Profile.h"

using namespace bingo;

namespace {

struct AutoDaubersTest : Profile {
    AutoDaubersTest()
    {
        config.BingoGameConfig.Initialize(LocalTagConfigProvider(ReadShippedTagConfig()));
        manager = engine::world.Create("Daubers")->Add<AutoDaubersManager>();
        Frames(1);
        Begin();
    }
    void Begin()
    {
        round = New<ClassicRound>(BingoRound::Setup{.game = config.BingoGameConfig,
            .room = config.RoomsConfig.GetConfigByIndex(XPMode::Classic, 0), .cards = 4, .powerups = {}, .others = {},
            .player = std::make_shared<UserData>()}, *cards, *balls);
        // The manager must know the round before it begins, so that it misses nothing of the
        // start.
        manager->Watch(round);
        round->Begin();
    }
    void PlayOn(int calls)
    {
        // Ends early once the round is over, so a generous number of calls does no harm.
        for(; calls > 0 && round->InPlay(); --calls) {
            round->Update(10);
            Frames(1);
        }
    }
    int DaubedCount() const // by the player or for him
    {
        int count = 0;
        for(auto& card : round->Cards()) for(int number : card.data.GetNumbers()) count += card.data.At(*card.data.Find(number)).clickedPosition;
        return count;
    }

    Held<BasicCardProvider> cards = New<BasicCardProvider>();
    Held<BasicBallsSequenceProvider> balls = New<BasicBallsSequenceProvider>();
    Held<BingoRound> round;
    // The world owns the manager; this only refers to it.
    Ref<AutoDaubersManager> manager;
};

TEST_F(AutoDaubersTest, BoughtHelpPlaysTheRoundToItsEnd)
{
    using Mode = AutoDaubersManager::Mode;
    PlayOn(5);
    EXPECT_EQ(DaubedCount(), 0) << "nobody has asked for help";

    player->Purchases().AddAutoDaubs(60, TimeManager::UnixTime(), "test", false, false, true);
    Begin();
    Frames(1);
    EXPECT_EQ(manager->CurrentMode(), Mode::AutoDaub);
    // The mode taken at the start lasts for the round. All four cards still win, and the manager
    // turns to Manually only afterwards.
    player->Purchases().Set(&PurchasesStatistic::AutoDaubsTime, std::int64_t(0)); // expires during the round
    PlayOn(80);
    EXPECT_EQ(manager->CurrentMode(), Mode::Manually);
    EXPECT_EQ(round->UserPlacesNumbers().size(), 4u) << "every bingo was claimed";
}

TEST_F(AutoDaubersTest, AForcedHandHoldsForOneRound)
{
    using Mode = AutoDaubersManager::Mode;
    player->Purchases().AddDaubHints(600, TimeManager::UnixTime(), "test", false, false, true);
    Frames(1);
    EXPECT_EQ(manager->CurrentMode(), Mode::DaubHint);
    manager->ForceManuallyMode();
    // The hints are still paid for, yet further frames must not bring them back before the next
    // round.
    Frames(3);
    EXPECT_EQ(manager->CurrentMode(), Mode::Manually);
    Begin();
    EXPECT_EQ(manager->CurrentMode(), Mode::DaubHint);
    manager->ForceAutoDaubForCurrentRound();
    PlayOn(80);
    Frames(1);
    EXPECT_EQ(manager->CurrentMode(), Mode::DaubHint);
    EXPECT_EQ(round->UserPlacesNumbers().size(), 4u);
}

}
