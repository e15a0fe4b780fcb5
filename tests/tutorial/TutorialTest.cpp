/*
 * Plays the lessons through scripts of taps and waits, with words that are lambdas of the test.
 * These change the player or break something in the middle of a lesson and note values, which the
 * checks after the script compare. One test spoils the first lesson, one follows the lessons on
 * card powers and magic balls, and one comes back with the version of an earlier visit.
 */
#include "companion/AICompanionManager.h"
#include "core/UpdateUtilities.h"
#include "engine/Template.h"
#include "lobby/LobbyController.h"
#include "model/Player.h"
#include "round_ui/GameController.h"
#include "tests/support/WholeGame.h"
#include "ui/InputManager.h"
#include "ui/MessagePopup.h"

namespace bingo {

TEST_F(WholeGame, ALessonThatCannotGoOnEndsItselfAndGivesBackWhatItTook)
{
    bool wasHeld = false;
    // Noted in the middle of the lesson, while it holds back the balls and the escape button. The
    // checks at the end show that both were given back.
    auto see = [&](auto&) { wasHeld = GameController::Instance()->Round()->PausedBingoBalls && !InputManager::Instance()->EscapeButtonEnabled; };
    // Hides what the lesson needs next, so that it cannot go on.
    auto breakPowerUp = [](auto&) { world.Find("powerUpView")->SetActive(false); };
    auto tellOfTrouble = [](auto&) { ShowErrorMessagePopup("The connection has gone", "Ok", "Oh no"); };
    // The message about the lost connection has to open and close in spite of the lesson. The last
    // 75 seconds give the lesson time to give up by itself.
    ASSERT_TRUE(Play("tutorial\nuntil okButton\ntap okButton\ntap collect\ntap continue\ntap sticker_pack/closeButton\n"
        "tap tutorial_start/okButton\ntap portals/playButton\ntap portal_info/playButton\n"
        "tap standardPatterns\ntap card1\ntap combinations/closeButton\nwait 3\nsee\nbreakPowerUp\ntap 589 475\nwait 3\ntap 431 319\n"
        "wait 3\ntap 353 241\nwait 1\n"
        "tellOfTrouble\nwait 1\ntap message/okButton\ngone message\nwait 75",
        {{"see", see}, {"breakPowerUp", breakPowerUp}, {"tellOfTrouble", tellOfTrouble}}));
    EXPECT_EQ(TakeComplaints().size(), 1u); // the failure is logged
    EXPECT_TRUE(wasHeld);
    // Balls are being called again, so the round was not left paused.
    EXPECT_GT(GameController::Instance()->Round()->CalledBallsCount(), 3);
    EXPECT_TRUE(InputManager::Instance()->EscapeButtonEnabled);
    EXPECT_TRUE(Player::Instance()->Statistic().TutorialCompleted);
    EXPECT_FALSE(TutorialController::IsTeaching());
}

TEST_F(WholeGame, LaterTheOwlShowsCardPowersAndMagicBalls)
{
    std::int64_t chips = 0;
    int price = 0, balls = 0;
    auto grow = [&](auto&) {
        auto& player = *Player::Instance();
        player.Statistic().Set(&PlayerStatistic::TutorialCompleted, true);
        player.Statistic().Set(&PlayerStatisticFields::ExoticBingoTutorialCompleted, true);
        player.Purchases().AddCardsPower(CardType::Super, "", false);
        // Otherwise the companion shows the magic balls.
        AICompanionManager::Instance()->Initialize(AICompanionManager::Mode::Inactive, false);
        // Noted after the card power was added, so that the later differences contain only what
        // the lesson gives.
        chips = player.Bingo();
        balls = int(player.MagicBalls());
    };
    // If the player leaves without looking at the other card powers, he is shown them again. He
    // gets the chips for a card only once.
    auto comeAgain = [&](auto&) { price = int(Player::Instance()->Bingo() - chips); };
    // The second visit shows the lesson again, but the total must not rise any further.
    auto count = [&](auto&) { EXPECT_EQ(Player::Instance()->Bingo(), chips + price); };
    ASSERT_TRUE(Play("rounds 5\ngrow\nroom pond\nuntil standardPatterns\ncomeAgain\nlobby\nroom pond\ntap standardPatterns\n"
        "until alertRootObject\ntouch card1\ntap plusButton\nwait 1\ngone alertRootObject\ncount\n"
        "tap card1\nuntil alertRootObject\nwait 1\ndrag dragItemCreator cell:23\nwait 0.3\ngone alertRootObject\nuntil alertRootObject\n"
        "wait 1\ntap 640 300\nwait 1\ngone alertRootObject", {{"grow", grow}, {"comeAgain", comeAgain}, {"count", count}}));
    EXPECT_GT(price, 0);
    auto& card = GameController::Instance()->Round()->Cards().front().data;
    EXPECT_TRUE(card.At({4, 2}).hasMagicBall);
    EXPECT_EQ(Player::Instance()->Statistic().MagicBallsUsed, 1);
    // One ball was used, and still the stock is one higher than before: the lesson gives more than
    // it takes.
    EXPECT_EQ(Player::Instance()->MagicBalls(), balls + 1);
}

TEST_F(WholeGame, WhoKnewTheSquareIsShownOnceWhereTheMachinesStandNow)
{
    // Saved before the lobby is entered, so that the player counts as one who was here with that
    // version.
    UpdateUtilities::SaveVersion("12.10");
    auto comeIn = [](auto&) {
        // Building the lobby anew is what counts as another visit.
        LobbyController::Instance()->Destroy();
        Instantiate(Template<>("editions/orlenta/scenes/BingoLobby"));
    };
    // After the second visit the script waits 3 seconds, so that a hint that came again would have
    // time to appear before it is looked for.
    EXPECT_TRUE(Play("lobby\ncomeIn\nonto movedMachines\nwait 1\ntap mainButton\ngone movedMachines\ncomeIn\nwait 3\ngone movedMachines",
        {{"comeIn", comeIn}}));
}

}
