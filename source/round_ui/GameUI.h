#pragma once
#include "companion/RoundCompanion.h"
#include "round/RoundRewards.h"
#include "round_ui/AutoDaubersManager.h"
#include "round_ui/BallsView.h"
#include "round_ui/CardsLayoutController.h"
#include "round_ui/CombinationView.h"
#include "round_ui/HudUIController.h"
#include "round_ui/MagicBallCounter.h"
#include "round_ui/NumbersTable.h"
#include "round_ui/PowerUpUIController.h"
#include "round_ui/TopUsers.h"

namespace bingo {

class Player;
struct RoundFrame;

// Everything that the player sees and hears of a round: balls, cards, counters, effects and sounds. It listens to the round's
// events. GameController tells it what a daub has earned.
class GameUI : public Component {
public:
    static constexpr float CueSeconds = 1; // how long words such as "Go!" stay on the screen

    // ---- From one round to the next
    void ShowHud(); // while the player chooses his cards
    void BeginRound(Ref<BingoRound> newRound);
    void ToProgressGameMode() { magicBall->ToProgressGameMode(); }
    void StopRound(); // hides everything except the cards
    Task<> HideRound();

    // ---- Meanwhile
    void ShowCounters();
    void ShowPrize(std::int64_t coins);
    void ShowBingoPrize(int card, int coins) { cards->Cards()[std::size_t(card)]->ShowPrize(coins); }
    Event<> CardsRenewed; // after a change of the layout
    void ShowProfit(int card, GridPosition at, const RoundRewards::CellProfit& profit);

    // ---- What the player does there
    Event<> PowerUpClicked;
    Event<int, GridPosition> MagicBallDropped; // card

    const SceneObject& PowerUp() const { return powerUpView->Owner(); }
    CombinationView& Combinations() const { return *combinationView; }
    const Template<BingoCardView>& CardPrefab() const { return cardPrefab; }
    RoundCompanion& Companion() const { return *companion; }
    AutoDaubersManager& AutoDaubers() const { return *autoDaubersManager; }

protected:
    void OnCreated() override;
    void OnFirstFrame() override;

private:
    BingoCardCellUIController& CellAt(int card, GridPosition at) const { return cards->Cards()[std::size_t(card)]->Cell(at); }
    void ListenToRound();
    void ShowHints();
    void OnLayoutChanged();
    void OnTableStateChanged() { Arrange(true); }
    void OnScreenResized();
    RoundFrame PlaceAll();
    void Arrange(bool animated); // places everything, depending on the screen and the cards' layout
    void OnPowerUpClicked() { PowerUpClicked(); }
    void OnMagicBallDropped(int card, GridPosition at) { MagicBallDropped(card, at); }
    void OnCompanionBallThrown(SceneObject& ball, int card, GridPosition at);
    void OnCompanionClockThrown(SceneObject& clock);

    void OnBallCalled(const BallData& ball);
    void OnLastNumberComes();
    void OnCellDaubed(int card, GridPosition at, BingoRound::Why why);
    void OnNumberWasUnmarked(int, int);
    void OnPowerUpIsReady();
    void OnPowerUpWasUsed(PowerUpType) { ShowCounters(); }
    void OnPowerUpFlies(int card, GridPosition at, const PowerUpData& powerUp);
    void OnPowerUpLanded(int, GridPosition);
    void OnBingoIsReady(int);
    void OnCardBingo(int card, int place);
    void OnCardBlocked(int);
    void OnCardUnblocked(int);
    void OnBingoTaken(const UserData& user, int place);

    Ref<CardsLayoutController> cards;
    Ref<AutoDaubersManager> autoDaubersManager;
    Ref<SceneObject> background, roundGroup, ui, effects;
    Ref<CombinationView> combinationView;
    Ref<BallsView> ballsView;
    Ref<PowerUpUIController> powerUpView;
    Ref<MagicBallsCounter> magicBall;
    Ref<TableOfNumbers> tableOfNumbers;
    std::vector<Ref<Label>> bingosLeft, ballsLeft, prize;
    Ref<Label> playersCount, cardsCount;
    Ref<TopUsers> topUsers;
    Ref<RoundCompanion> companion;
    Ref<HudUIController> hud;
    Template<BingoCardView> cardPrefab, tallCardPrefab;
    Template<> daubEffect, winEffect, flyingPowerUp;

    Ref<BingoRound> round;
    Ref<Player> player;

    BOOST_DESCRIBE_CLASS(GameUI, (Component), (), (), (background, cards, autoDaubersManager, roundGroup, ui, effects, combinationView,
        ballsView, powerUpView, magicBall, tableOfNumbers, bingosLeft, ballsLeft, prize, playersCount, cardsCount, topUsers, companion,
        hud, cardPrefab, tallCardPrefab, daubEffect, winEffect, flyingPowerUp))
};

}
