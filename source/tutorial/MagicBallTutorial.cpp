/*
 * Prepares a round in which one cell is left to complete a row, then teaches the player to drag a
 * ball onto it. The constructor fixes cards, calls and power-ups in advance. Play runs beside the
 * round, waits for the last prepared call, and hands out the player's real power-ups once the drag
 * is over or has failed. The round may end during these waits, so Play checks it before going on.
 * OnCellDaubed tells the waiting lesson that the ball has landed.
 */
#include "tutorial/MagicBallTutorial.h"
#include "analytics/Analytic.h"
#include "companion/AICompanionManager.h"
#include "core/GameContext.h"
#include "engine/World.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "round_ui/CardsLayoutController.h"
#include "round_ui/GameController.h"
#include "round_ui/MagicBallCounter.h"
#include "tutorial/PreparedRound.h"
#include "tutorial/TutorialController.h"
#include "tutorial/TutorialPopup.h"
#include "ui/PopupExtensions.h"
#include "ui/PopupsManager.h"

namespace bingo {

namespace {

constexpr GridPosition Lacking{4, 2}; // the last cell of the middle row

// As many power-ups as the player has, but none that daubs or wins: the row has to wait for the ball.
std::map<PowerUpType, int> HarmlessPowerups(int count)
{
    std::map<PowerUpType, int> powerups;
    const PowerUpType types[]{PowerUpType::ChestCell, PowerUpType::MoneyCell, PowerUpType::DoubleMoney, PowerUpType::DoubleXp};
    // The first count % 4 types get one more: 6 gives 2, 2, 1, 1. A share of 0 makes no entry, so
    // 2 gives 1, 1 and nothing for the other two.
    for(int i = 0; i < int(std::size(types)); ++i)
        if(int share = count / 4 + (i < count % 4)) powerups[types[i]] = share;
    return powerups;
}

// A companion throws the balls for the player. As long as its mode is unknown, it may still come.
bool IsCompanionAway()
{
    auto companion = AICompanionManager::Instance();
    return companion && companion->CurrentMode() == AICompanionManager::Mode::Inactive;
}

}

bool MagicBallTutorial::CanPlay(const GameController& room, const BingoRound::Setup& setup)
{
    auto& statistic = Player::Instance()->Statistic();
    bool isStandard = setup.lines.size() > 1 && !GameContext::GameFlow->IsExoticGame(room.Game().Get());
    // RoundsPlayed must be at least 5, as it has to exceed RoundsBefore.
    return isStandard && IsCompanionAway() && statistic.TutorialCompleted && statistic.RoundsPlayed > RoundsBefore
        && statistic.MagicBallsUsed == 0;
}

// Calls the middle row except one cell, and then two numbers that are on none of the player's cards.
MagicBallTutorial::MagicBallTutorial(GameController& newRoom, BingoRound::Setup& setup) : room(&newRoom)
{
    std::vector<CardData> cards;
    // Drawn now and not when they are dealt, because the calls below depend on them. There must be
    // at least one card for front().
    for(int i = 0; i < setup.cards; ++i) cards.push_back(BasicCardProvider().GetUserCard());
    std::vector<int> first;
    for(int column : {0, 1, 3}) first.push_back(cards.front().At({column, Lacking.y}).number);
    auto isOnCard = [&](int number) { return std::ranges::any_of(cards, [&](auto& card) { return card.Find(number).has_value(); }); };
    // Fills the list up to five with the lowest numbers that no card has. If 1 is on a card and 2
    // and 3 are not, 2 and 3 follow the three of the row, and 3 becomes the trigger.
    for(int number = 1; first.size() < 5 && number <= CardData::Numbers; ++number) if(!isOnCard(number)) first.push_back(number);
    triggerNumber = first.back();
    newRoom.CardProvider = New<PreparedCardProvider>(cards);
    newRoom.BallsSequenceProvider = New<PreparedSequenceProvider>(first);
    setup.freeCells = 0;
    setup.powerups = HarmlessPowerups(Player::Instance()->PowerupsCount()); // until the lesson is over
}

Task<> MagicBallTutorial::Play()
{
    auto token = room->DestroyToken();
    Lesson lesson;
    Analytic::SendEvent("magic_ball_tutorial_start");
    try {
        auto round = room->Round();
        round->KeepsPowerUps = true;
        auto isOver = [round] { return !round || !round->InPlay(); }; // the others may end the round before
        co_await Delay(Until([this, round, isOver] { return isOver() || round->IsCalled(triggerNumber); }), token);
        bool goesOn = !isOver() && co_await TryTeachDrag(token) && !isOver();
        // Reached after a failed drag lesson too, or the player would go through the round without
        // his own power-ups.
        if(!isOver()) {
            round->KeepsPowerUps = false;
            round->AddPowerUps(Player::Instance()->Powerups());
        }
        // The count is taken here, after the drag, so the very next call ends the wait.
        if(goesOn)
            co_await Delay(Until([round, isOver, before = round->CalledBallsCount()] {
                return isOver() || round->CalledBallsCount() > before;
            }), token);
        goesOn = goesOn && !isOver();
        if(goesOn) for(auto& step : TutorialStep::Read("CalledMagicBall")) co_await TutorialStep::Execute(step, token);
        Analytic::SendEvent(goesOn ? "magic_ball_tutorial_finish" : "magic_ball_tutorial_cancelled");
    }
    catch(const Cancelled&) { Analytic::SendEvent("magic_ball_tutorial_cancelled"); }
    catch(...) { Analytic::ReportError("error_magic_ball_tutorial", "MagicBallTutorial: Unexpected error during tutorial execution:", "GAME_LOGIC"); }
}

Task<bool> MagicBallTutorial::TryTeachDrag(CancelToken token)
{
    // A cancellation goes on to Play and ends the lesson there. Any other failure is reported and
    // returns false, so that Play still hands out the power-ups.
    try {
        co_await TeachDrag(token);
        co_return true;
    }
    catch(const Cancelled&) { throw; }
    catch(...) { Analytic::ReportError("error_t_drag_magic_ball", "Error starting drag magic ball tutorial:", "GAME_LOGIC"); }
    co_return false;
}

// If the player doesn't drag the ball in time, it flies by itself.
Task<> MagicBallTutorial::TeachDrag(CancelToken token)
{
    HeldRound held;
    held.Hold(true, false);
    Player::Instance()->AddMagicBalls(Gift, "tutorial", false);
    auto layout = world.FindComponent<CardsLayoutController>();
    layout->MoveOnTop();
    auto round = room->Round();
    if(round->Cards().front().data.At(Lacking).clickedPosition) round->Tap(0, Lacking); // daubed before its call: free it again
    auto& cell = layout->Cards().front()->Cell(Lacking);
    auto step = TutorialStep::Read("DragMagicBall").at(0);
    popup = GetTutorialPopup(step, step.Text, world.Find(step.Target), &cell.Owner());
    if(!popup) throw std::runtime_error("its popup can't be made");
    round->CellDaubed.Add(this, &MagicBallTutorial::OnCellDaubed);
    // Ends as soon as the popup closes, which OnCellDaubed brings about, or after 15 seconds.
    co_await WhenAny(Closed(popup, token), Delay(Seconds(SecondsToDrag), token));
    // The wait may also have ended by cancellation. Then neither the round nor the popup is
    // touched any more.
    token.ThrowIfCancelled();
    // Comes before DropOn, so a ball that flies by itself doesn't reach OnCellDaubed.
    round->CellDaubed.Remove(this, &MagicBallTutorial::OnCellDaubed);
    PopupsManager::Instance()->HidePopup(popup, true);
    if(!wasDropped) world.FindComponent<MagicBallsCounter>()->DropOn(cell.Owner());
}

void MagicBallTutorial::OnCellDaubed(int, GridPosition, BingoRound::Why why)
{
    // Daubs of another kind leave the popup open.
    if(why != BingoRound::Why::MagicBall) return;
    // TeachDrag reads this after the popup has closed, and would otherwise drop a second ball.
    wasDropped = true;
    if(popup) popup->Follow();
}

}
