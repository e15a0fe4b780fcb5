#include "model/Player.h"
#include "round_ui/GameController.h"
#include "tests/support/WholeGame.h"
#include "ui/InputManager.h"

namespace bingo {

TEST_F(WholeGame, WhoLeavesTheOwlInTheMiddleOfARoundPlaysOn)
{
    bool wasHeld = false;
    auto see = [&](auto&) { wasHeld = GameController::Instance()->Round()->PausedBingoBalls && !InputManager::Instance()->EscapeButtonEnabled; };
    ASSERT_TRUE(Play("tutorial\nuntil okButton\ntap okButton\ntap collect\ntap continue\ntap sticker_pack/closeButton\ntap tutorial_start/okButton\ntap portals/playButton\ntap portal_info/playButton\n"
        "tap standardPatterns\ntap card1\ntap combinations/closeButton\nwait 3\nsee\ntap skipButton\nwait 9", {{"see", see}}));
    EXPECT_TRUE(wasHeld);
    EXPECT_GT(GameController::Instance()->Round()->CalledBallsCount(), 1);
    EXPECT_TRUE(InputManager::Instance()->EscapeButtonEnabled);
    EXPECT_TRUE(Player::Instance()->Statistic().TutorialCompleted);
    EXPECT_FALSE(TutorialController::IsTeaching());
}

TEST_F(WholeGame, LaterTheOwlShowsCardPowersAndMagicBalls)
{
    auto grow = [](auto&) {
        auto& player = *Player::Instance();
        player.Statistic().Set(&PlayerStatistic::TutorialCompleted, true);
        player.Purchases().AddCardsPower(CardType::Super, "", false);
    };
    ASSERT_TRUE(Play("rounds 5\ngrow\nroom pond\ntap standardPatterns\nuntil skipButton\ntouch card1\ntap plusButton\nwait 1\ngone skipButton\ntap card1\nuntil skipButton\n"
        "reads counterLabel 2\ndrag dragItemCreator cell:23\nwait 0.3\ngone skipButton\nreads counterLabel 1\nuntil skipButton\nwait 1\ntap 640 300\nwait 1\n"
        "gone skipButton", {{"grow", grow}}));
    auto& card = GameController::Instance()->Round()->Cards().front().data;
    EXPECT_TRUE(card.At({4, 2}).hasMagicBall);
    EXPECT_EQ(Player::Instance()->Statistic().MagicBallsUsed, 1);
}

}
