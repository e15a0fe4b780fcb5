#pragma once
#include "companion/RoundCompanion.h"
#include "core/CardType.h"
#include "round/RoundAnalytics.h"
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

class BingoConfig;
class LetsPlayPopupController;
class Player;
class PlayerFields;
class RoundStatistic;
enum class ScenarioLocation;
struct GameEvent;

// A room. It plays one round after the other: the player takes cards, the balls are called, what he has won is paid, and
// the next round waits for him. The rules are the round's own; here they get pictures, sounds and popups. A room with
// rules of its own derives from it, makes its own round, and names its own card in its scene.
class GameController : public Component, public IRoundOverContext {
public:
    static Ref<GameController> Instance() { return instance; }
    static inline Event<BingoRound&, const bingo::Game&> RoundBegins; // for those who watch every round
    static inline Event<GameController&, BingoRound::Setup&> GameInitialization; // before the cards are dealt
    Held<ICardProvider> CardProvider; // of the coming round, and its balls; without one, chance deals
    Held<IBallsSequenceProvider> BallsSequenceProvider;
    Ref<bingo::Game> Game() const { return game; }
    Ref<BingoRound> Round() const override { return round; }
    bool InPlay() const { return round && round->InPlay(); }
    bool HasBoughtCards() const; // for the round that is, or that is about to begin
    void OnMenuClick();

protected:
    void OnCreated() override;
    void OnFirstFrame() override;
    void Update() override;
    void OnDestroyed() override;

    // ---- What a kind of room has of its own
    virtual Task<> Welcome() { co_return; } // before his first choice of cards
    virtual Held<BingoRound> CreateRound(const BingoRound::Setup& setup);
    virtual Held<RoundStatistic> CreateStatistic(); // none: its rounds aren't measured
    virtual void CreateCombinationsView(const std::vector<BingoLine>& lines);
    CombinationView& ShownCombinations() const { return *combinationView; }
    virtual ScenarioLocation GetOfferLocation(bool wasLevelUp) const;

private:
    Task<> Play();             // rounds, for as long as the player stays
    void SetCanPauseGame(bool value);
    void OnBackKey();
    Task<> AskToLeave(); // his cards would be lost
    void Leave();
    Routine GoToLobby();

    // ---- Before a round
    Task<bool> PrepareRound(); // false: he leaves
    void OnAnswered() { answered.Set(); }
    void StartRound();
    BingoRound::Setup MakeSetup(const CardTypeConfig& power) const;
    void ListenToRound();
    Routine SayGo();
    bool IsLastAvailableGame() const;

    // ---- What the player does and buys meanwhile
    void OnLayoutChanged(); // many cards leave less room for the rest
    void OnPowerUpClicked();
    void OnMagicBallDropped(int card, GridPosition at);
    void OnCompanionBallThrown(SceneObject& ball, int card, GridPosition at);
    void OnCompanionClockThrown(SceneObject& clock);
    void OnPlayerChanged(const PlayerFields& fields, bool);
    void SetX2Powerups();

    // ---- What happens in it
    void ShowCounters();
    void ShowHints();
    void OnBallCalled(const BallData& ball);
    void OnLastNumberComes();
    void OnCellDaubed(int card, GridPosition at, BingoRound::Why why);
    void OnNumberWasUnmarked(int, int);
    void OnCellProfited(int card, GridPosition at, const PowerUpData* powerUp, BingoRound::Why why);
    void OnPowerUpIsReady();
    void OnPowerUpWasUsed(PowerUpType type);
    void OnPowerUpFlies(int card, GridPosition at, const PowerUpData& powerUp);
    void OnPowerUpLanded(int, GridPosition);
    void OnMultiplierUsed(PowerUpType type);
    void OnBingoIsReady(int);
    void OnCardBingo(int card, int place);
    void OnCardBlocked(int card);
    void OnCardUnblocked(int card);
    void OnBingoTaken(const UserData& user, int place);

    // ---- Its end
    Task<> AskForExtraTime();
    void StartCoroutine(Routine routine) override { StartRoutine(std::move(routine)); }
    Routine ShowRoundOverTransition(float duration) override;
    void StartExtraTime(bool spendBalance) override;
    void FinishRound(bool showRoundOver) override { round->Finish(showRoundOver); }
    void ShowLegacyExtraTimePopup() override { AskForExtraTime().Forget(); }
    void OnFinished(bool showRoundOver);

    // ---- What follows from it
    Task<> PayRound();
    Task<> ShowRoundRewards();
    Task<> HideRound();
    void CountForFestival(); // bingos climb the room's ladder, if it has one
    bool HasFestivalPrize(const GameEvent& festival) const;
    Task<> ShowAdditionalPopupsAsync(int oldLevel);
    Task<> ShowUnlockedLocation(int oldLevel);
    void TrackRoundForSync();

    Ref<CardsLayoutController> cards;
    Ref<AutoDaubersManager> autoDaubersManager;
    Ref<SceneObject> roundGroup, effects, bingosSign;
    Ref<CombinationView> combinationView;
    std::vector<Ref<SceneObject>> onlyWide;
    Ref<BallsView> ballsView;
    Ref<PowerUpUIController> powerUpView;
    Ref<MagicBallsCounter> magicBall;
    Ref<TableOfNumbers> tableOfNumbers;
    Ref<Label> bingosLeft, ballsLeft, prize;
    Ref<TopUsers> topUsers;
    Ref<TopUserItemView> news;
    Ref<RoundCompanion> companion;
    Ref<HudUIController> hud;
    Template<BingoCardView> cardPrefab, tallCardPrefab;
    Template<> daubEffect, winEffect, flyingPowerUp;
    std::string playlistName = "GameSummerBeachMusic";

    inline static Ref<GameController> instance;
    Ref<bingo::Game> game;
    Ref<BingoConfig> config;
    Ref<LetsPlayPopupController> letsPlay;
    Ref<Player> player;
    Held<BingoRound> round;
    std::unique_ptr<RoundRewards> rewards;
    std::unique_ptr<RoundAnalytics> analytics;
    std::optional<Price> cardsPrice;
    Held<RoundStatistic> roundStatistic;
    Held<IRoundOverExtension> roundOverExtension;
    int selectedCards = 0, usersCount = 0;
    PatternsMode selectedMode = PatternsMode::Standard;
    CardType cardType = CardType::Classic;
    Completion<> answered, roundEnded;
    bool showsRoundOver = false, wasX2RoundReward = false, goesToLobby = false, isLeaving = false;
    inline static int roundsForSync = 0; // since the game was started

    BOOST_DESCRIBE_CLASS(GameController, (Component), (OnMenuClick), (), (cards, autoDaubersManager, roundGroup, effects, bingosSign, combinationView, onlyWide, ballsView, powerUpView, magicBall, tableOfNumbers,
        bingosLeft, ballsLeft, prize, topUsers, news, companion, hud, cardPrefab, tallCardPrefab, daubEffect, winEffect, flyingPowerUp, playlistName))
};

}
