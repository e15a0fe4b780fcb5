#include "engine/PlayScript.h"
#include "model/Player.h"
#include "round_ui/GameController.h"
#include "tests/support/WholeGame.h"
#include "tutorial/TutorialController.h"
#include "ui/InputManager.h"

namespace bingo {

namespace {

const std::string IntoTheFair = "until okButton\nwait 1\ntap okButton\nuntil portals\nwait 1\n";
const std::string IntoARoom = "tap portals/playButton\nuntil cardCostLabel\nwait 1\ntap portal_info/playButton\nuntil standardPatterns\nwait 1.5\n"
    "tap standardPatterns\nwait 1.5\n";

}

TEST_F(WholeGame, WhoLeavesTheOwlInTheMiddleOfARoundPlaysOn)
{
    TutorialController::MeetsNewcomers = true;
    PlayScript script(IntoTheFair + "tap okButton\nuntil skipButton\nwait 1\n" + IntoARoom + "tap card1\nwait 5\ntap combinations/closeButton\nwait 3\nsee\n"
        "tap skipButton\nwait 9", folder);
    bool wasHeld = false;
    script.Add("see", [&](double) { wasHeld = GameController::Instance()->Round()->PausedBingoBalls && !InputManager::Instance()->EscapeButtonEnabled; });
    ASSERT_TRUE(script.Run());
    TutorialController::MeetsNewcomers = false;
    EXPECT_TRUE(wasHeld);
    EXPECT_GT(GameController::Instance()->Round()->CalledBallsCount(), 1);
    EXPECT_TRUE(InputManager::Instance()->EscapeButtonEnabled);
    EXPECT_TRUE(Player::Instance()->Statistic().TutorialCompleted);
    EXPECT_FALSE(TutorialController::IsTeaching());
}

TEST_F(WholeGame, LaterTheOwlShowsCardPowersAndMagicBalls)
{
    PlayScript script(IntoTheFair + "grow\n" + IntoARoom + "tap card1\nwait 1\ntap plusButton\nwait 1\ngone skipButton\ntap card1\nuntil skipButton\nwait 1\n"
        "reads counterLabel 2\ndrag dragItemCreator 797 397\nwait 0.3\ngone skipButton\nreads counterLabel 1\nuntil skipButton\nwait 1\ntap 640 300\nwait 1\n"
        "gone skipButton", folder);
    script.Add("grow", [](double) {
        auto& player = *Player::Instance();
        player.Statistic().Set(&PlayerStatistic::TutorialCompleted, true);
        player.Statistic().Set(&PlayerStatistic::RoundsPlayed, 5);
        player.Purchases().AddCardsPower(CardType::Super, "", false);
    });
    ASSERT_TRUE(script.Run());
    auto& card = GameController::Instance()->Round()->Cards().front().data;
    EXPECT_TRUE(card.At({4, 2}).hasMagicBall);
    EXPECT_EQ(Player::Instance()->Statistic().MagicBallsUsed, 1);
}

}
