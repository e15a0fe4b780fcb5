#pragma once
#include "core/CardType.h"
#include "core/Price.h"
#include "engine/Component.h"
#include "round/BingoRound.h"

namespace bingo {

class BingoConfig;
class Game;
class GameUI;
class LetsPlayPopupController;
class Player;
class PlayerFields;
class RoundAnalytics;
class RoundRewards;
class RoundStatistic;
enum class ScenarioLocation;
struct AfterRound;
struct CardTypeConfig;

// A room. It plays one round after the other: the player chooses cards, the balls are called, and his rewards are paid.
// BingoRound has the rules, GameUI shows the round, and AfterRound shows the popups after it. A room with its own rules has a
// derived class, which creates its own round; its scene names its card.
class GameController : public Component, public IRoundOverContext {
public:
    static Ref<GameController> Instance() { return instance; }
    static inline Event<BingoRound&, const bingo::Game&> RoundBegins; // for classes that watch every round
    static inline Event<GameController&, BingoRound::Setup&> GameInitialization; // before the cards are dealt
    Held<ICardProvider> CardProvider; // both are for the coming round; without them, cards and balls are random
    Held<IBallsSequenceProvider> BallsSequenceProvider;
    Ref<bingo::Game> Game() const { return game; }
    Ref<BingoRound> Round() const override { return round; }
    GameUI& Ui() const { return *ui; }
    bool InPlay() const { return round && round->InPlay(); }
    bool HasBoughtCards() const; // for the present round, or the next one
    void OnMenuClick();

    virtual bool TeachesCardPowers() const { return true; } // whether the tutorial about card powers can come here

    // ---- What a kind of room can define for the time after a round
    virtual Task<> ShowBonus(Ref<AfterRound>) { return Done(); } // comes before the popup of a new level
    virtual std::optional<ScenarioLocation> GetOfferLocation(bool wasLevelUp) const; // none: no offer

protected:
    void OnCreated() override;
    void OnFirstFrame() override;
    void Update() override;
    void OnDestroyed() override;

    // ---- What a kind of room can define for the time before and during a round
    virtual Task<bool> ShowStartRoundPopup() { return Done(true); } // before the choice of cards; false: the player leaves
    virtual PatternsMode ModeOf(PatternsMode chosen) const { return chosen; } // for rewards and reports, not for the lines
    virtual bool SeatsAllKnownPlayers() const { return true; } // see SeatOpponents
    virtual Held<BingoRound> CreateRound(const BingoRound::Setup& setup);
    virtual Held<RoundStatistic> CreateStatistic(); // none: the rounds aren't counted in the statistics
    virtual void CreateCombinationsView(const std::vector<BingoLine>& lines);
    virtual void CountBingo(int /*card*/) {} // called for each of the player's bingos

private:
    Task<> Play();             // rounds, for as long as the player stays
    Task<bool> ChooseCards();  // false: the player leaves
    void OnAnswered() { answered.Set(); }
    Task<> PayRound();
    void SetCanPauseGame(bool value);
    void TrackRoundForSync();
    void OnBackKey() { TryToLeave(false).Forget(); }
    void OnWayOutChosen() { TryToLeave(true).Forget(); }
    Task<> TryToLeave(bool toQuest);
    Task<bool> AskToLeave(); // because the player would lose his cards
    void Leave(bool toQuest = true);
    Routine GoBack(bool toQuest);

    // ---- A round
    void StartRound();
    BingoRound::Setup MakeSetup(const CardTypeConfig& power) const;
    void ListenToRound();
    bool IsLastAvailableGame() const;
    void OnCellProfited(int card, GridPosition at, const PowerUpData* powerUp, BingoRound::Why why);
    void OnMultiplierUsed(PowerUpType type);
    void OnPowerUpClicked();
    void OnPowerUpWasUsed(PowerUpType type);
    void OnMagicBallDropped(int card, GridPosition at);
    void OnCardBingo(int card, int place);
    void ShowPrizes();
    void OnCardBlocked(int card);
    void OnPlayerChanged(const PlayerFields& fields, bool); // he may have bought something during the round
    void SetX2Powerups();

    // ---- Its end
    Task<> AskForExtraTime();
    void StartCoroutine(Routine routine) override { StartRoutine(std::move(routine)); }
    Routine ShowRoundOverTransition(float duration) override;
    void StartExtraTime(bool spendBalance) override;
    void FinishRound(bool showRoundOver) override { round->Finish(showRoundOver); }
    void ShowLegacyExtraTimePopup() override { AskForExtraTime().Forget(); }
    void OnFinished(bool showRoundOver);

    std::string playlistName = "GameSummerBeachMusic";

    inline static Ref<GameController> instance;
    Ref<GameUI> ui;
    Ref<bingo::Game> game;
    Ref<BingoConfig> config;
    Ref<LetsPlayPopupController> letsPlay;
    Ref<Player> player;
    Held<BingoRound> round;
    Held<RoundRewards> rewards;
    Held<RoundAnalytics> analytics;
    std::optional<Price> cardsPrice;
    Held<RoundStatistic> roundStatistic;
    Held<IRoundOverExtension> roundOverExtension;
    int selectedCards = 0, usersCount = 0;
    std::map<int, std::vector<int>> wonPlaces; // by card
    PatternsMode selectedMode = PatternsMode::Standard;
    CardType cardType = CardType::Classic;
    Completion<> answered, roundEnded;
    bool showsRoundOver = false, isLeaving = false;
    inline static int roundsForSync = 0; // since the program's start

    BOOST_DESCRIBE_CLASS(GameController, (Component), (OnMenuClick), (), (playlistName))
};

}
