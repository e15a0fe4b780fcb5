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

// A room. It plays one round after the other: the player takes cards, the balls are called, what he has won is paid, and
// the next round waits for him. The rules are the round's own, GameUI shows it, and AfterRound what follows. A room with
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
    GameUI& Ui() const { return *ui; }
    bool InPlay() const { return round && round->InPlay(); }
    bool HasBoughtCards() const; // for the round that is, or that is about to begin
    void OnMenuClick();

    virtual bool TeachesCardPowers() const { return true; } // once, before a round

    // ---- What a kind of room has of its own, after a round
    virtual Task<> ShowBonus(Ref<AfterRound>) { return Done(); } // before a new level
    virtual std::optional<ScenarioLocation> GetOfferLocation(bool wasLevelUp) const; // none: nothing is offered

protected:
    void OnCreated() override;
    void OnFirstFrame() override;
    void Update() override;
    void OnDestroyed() override;

    // ---- And before it and meanwhile
    virtual Task<bool> ShowStartRoundPopup() { return Done(true); } // before he chooses his cards; false: he leaves
    virtual PatternsMode ModeOf(PatternsMode chosen) const { return chosen; } // his choice of lines holds all the same
    virtual bool SeatsAllKnownPlayers() const { return true; } // else as many as have come
    virtual Held<BingoRound> CreateRound(const BingoRound::Setup& setup);
    virtual Held<RoundStatistic> CreateStatistic(); // none: its rounds aren't measured
    virtual void CreateCombinationsView(const std::vector<BingoLine>& lines);
    virtual void CountBingo(int /*card*/) {} // for more than its place

private:
    Task<> Play();             // rounds, for as long as the player stays
    Task<bool> ChooseCards();  // false: he leaves
    void OnAnswered() { answered.Set(); }
    Task<> PayRound();
    void SetCanPauseGame(bool value);
    void TrackRoundForSync();
    void OnBackKey() { TryToLeave(false).Forget(); }
    void OnWayOutChosen() { TryToLeave(true).Forget(); }
    Task<> TryToLeave(bool toQuest);
    Task<bool> AskToLeave(); // his cards would be lost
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
    void OnPlayerChanged(const PlayerFields& fields, bool); // he has bought something meanwhile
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
    inline static int roundsForSync = 0; // since the game was started

    BOOST_DESCRIBE_CLASS(GameController, (Component), (OnMenuClick), (), (playlistName))
};

}
