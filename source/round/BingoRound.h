#pragma once
#include "model/PatternsMode.h"
#include "round/IRoundOverExtension.h"
#include "round/PowerUpsHelper.h"
#include "round/RoundEvents.h"

namespace bingo {

class BingoGameConfig;

// The logic of one round, without graphics. Balls are called until all of the player's cards have won, the room's
// bingos are taken, or no number is left. The derived classes, such as ClassicRound, decide what a daub brings
// and when a card wins. Card indices begin with 0.
class BingoRound : public Object {
public:
    struct Setup {
        const BingoGameConfig& game;
        const BingoRoomConfig& room;
        int cards = 1;
        std::vector<BingoLine> lines = BingoLine::GetClassicLines();
        float timeBetweenCalls = 4, botErrorProbability = 0.3f;
        int countSteps = 4; // daubs that charge a power-up
        int powerUpCooldown = 0; // seconds after one was used, before daubs charge the next
        int freeCells = 0;  // on each card, from its card power
        std::map<PowerUpType, int> powerups;
        std::vector<std::shared_ptr<UserData>> others;
        std::shared_ptr<UserData> player;
    };
    static constexpr float BadCallShakeSeconds = 0.5f, BadCallLockTime = 15; // the card shakes first, then its lock counts down
    static constexpr float FlySeconds = 1.4f, LastNumberSeconds = 1;

    BingoRound(const Setup& setup, ICardProvider& cardProvider, IBallsSequenceProvider& ballsProvider);
    void SetExtension(Held<IRoundOverExtension> value) { extension = std::move(value); }
    void Begin(); // places the free cells, coins and chests that the round gives
    void Update(float seconds); // also after the end: the opponents still play their last number

    // ---- What the player does
    virtual void Tap(int card, GridPosition at) = 0;
    virtual void Claim(int /*card*/) {}            // only in rooms where the player has to claim his bingo
    bool DropMagicBall(int card, GridPosition at); // daubs the number on all cards, and calls it next
    bool UsePowerUp();                             // the charged one; false: no cell is free for it
    void AimPowerUp(int card, GridPosition at) { aim = {card, at}; } // the next one flies only there
    void AddPowerUps(const std::map<PowerUpType, int>& owned); // all that the player has now
    void StartExtraTime();                         // without the opponents, a few more balls are called
    void Finish(bool showRoundOver);               // whatever is still flying arrives first

    // ---- State
    struct Card {
        CardData data;
        bool isBingo = false;
        int place = 0; // of its bingo, among all in the room
        float lockedFor = 0; // seconds
        bool IsLocked() const { return isBingo || lockedFor > 0; }
    };
    const std::vector<Card>& Cards() const { return cards; }
    bool InPlay() const { return inPlay; }
    bool IsExtraTime() const { return extraBallsLeft.has_value(); }
    const std::vector<BingoLine>& Lines() const { return combinations; } // the winning ones
    bool HasBingo(const CardData& card, bool isBot) const;
    std::optional<BingoLine> FindLine(const CardData& card) const; // a winning line that is complete
    bool IsCalled(int number) const { return called[std::size_t(number)]; }
    int CountLeftBingo() const { return countLeftBingo; }
    int CountAllBingo() const { return countAllBingo; }
    int CalledBallsCount() const { return calledBallsCount; }
    const std::vector<std::shared_ptr<UserData>>& TopUsers() const { return topUsers; }
    const std::vector<int>& UserPlacesNumbers() const { return userPlacesNumbers; }
    int OthersCount() const { return int(others.size()); }
    int AllCardsCount() const { return allCardsCount; }
    PowerUpType CurrentPowerUp() const { return currentPowerUp; } // chosen at random once it is charged
    float PowerUpCharge() const { return charge; } // 0 to 1; it follows the daubs smoothly
    float PowerUpCooldown() const; // 1 to 0
    int PowerUpsLeft() const { return powerups.Count(); }
    virtual bool HasInstantBingos() const { return true; } // false: that power-up daubs cells instead
    const std::map<PowerUpType, int>& UsedPowerups() const { return usedPowerups; }

    // ---- Tutorials and the companion hold and change these
    bool KeepsPowerUps = false; // power-ups that the player gets meanwhile are for the next round
    bool PausedBingoBalls = false;
    float TimeTillNextCall = 0, TimeBetweenCalls = 4;
    const std::vector<int>& UncalledNumbers() const { return numbersNotYetCalled; } // the next one first
    bool TrySetUncalledNumbersOrder(std::vector<int> order); // replaces the numbers left to call; false: the round is over
    bool TryReserveUncalledNumber(int number); // for a ball that the companion throws: the number won't be called

    // ---- Events
    RoundEvents Events;
    Event<> LastNumberComes;                          // a moment before it is called
    Event<const BallData&> BallCalled;
    enum class Why { Tap, MagicBall, PowerUp, Gift };
    Event<int, GridPosition, Why> CellDaubed;
    Event<int, GridPosition> WrongDaub;               // a tap on an uncalled number, where only called ones can be daubed
    Event<int, GridPosition> CellChanged;             // it got a power-up, or lost its daub
    Event<int, GridPosition, const PowerUpData&> PowerUpFlies; // to that cell
    Event<int, GridPosition> PowerUpLanded;           // it stays there until the cell is daubed
    Event<int, GridPosition, const PowerUpData*, Why> CellProfited; // by a daub; without a power-up, only experience
    Event<PowerUpType> MultiplierUsed;
    Event<const UserData&, int> BingoTaken;           // the winner and the place
    Event<> ExtraTimePossible; // no bingo is left, but a card is open: answer with StartExtraTime or Finish
    Event<bool> Finished;      // true: "Round over" should be shown

protected:
    // ---- What each kind of room defines
    virtual void FollowDaub(int card) = 0;                       // an open card has a new daub on a called number
    // An opponent looks for the number on one of his cards. True: the card is done.
    virtual bool PlayNumber(const std::shared_ptr<UserData>& other, CardData& card, int number) = 0;
    virtual bool EndsCard(int /*card*/) { return true; }         // called for each bingo; true: it closes the card
    virtual void OnUpdate(float /*seconds*/) {}
    virtual const char* LandingError() const { return "g_error_power_up_fly_animation_completed"; }
    virtual void LetAllArrive() {}                               // called before the round ends
    std::shared_ptr<PowerUpData> GetPowerUp(PowerUpType type) const { return PowerUpsHelper::GetPowerUp(type, *room, HasInstantBingos()); }

    // ---- Tools for the derived classes
    CellData& Cell(int card, GridPosition at) { return cards[std::size_t(card)].data.At(at); }
    Card& CardAt(int card) { return cards[std::size_t(card)]; }
    void Land(int card, GridPosition at); // power-ups that are flying to that cell land at once
    void TapCalled(int card, GridPosition at); // daubs a called number; this can't be undone
    void Daub(int card, GridPosition at, Why why);
    void GoodBingo(int card);
    void AddToTop(const std::shared_ptr<UserData>& user);
    bool Overlooks() const; // whether an opponent misses a number; random
    void CheckUserCardsStates();
    void OfferBingos(int count) { countAllBingo = countLeftBingo = count; }

private:
    struct BotPass { int number; std::size_t next = 0; float wait; };
    struct Flight { int card; GridPosition at; std::shared_ptr<const PowerUpData> powerUp; float left; };

    void SeatOthers(ICardProvider& provider);
    void AddBonusCells();
    bool ApplyPowerUp(const std::shared_ptr<PowerUpData>& powerUp);
    void DaubByPowerUp(int card, GridPosition at, Why why);
    void UpdateFlights(float seconds);
    void UpdateCalls(float seconds);
    void CallNextNumber();
    BallData TakeNextBall();
    void MarkNumberAtUserCards(int number);
    void UpdateOthers(float seconds);
    bool StepBots(BotPass& pass);
    void ChargePowerUp(float seconds);
    void EndUnlessTaken(bool showRoundOver);
    void OfferExtraTime();
    int CardsWithoutBingo() const;

    const BingoGameConfig& game;
    std::shared_ptr<const BingoRoomConfig> room;
    std::vector<BingoLine> combinations;
    std::vector<Card> cards;
    std::vector<std::shared_ptr<UserData>> others, topUsers;
    std::shared_ptr<UserData> localUser;
    std::vector<int> numbersNotYetCalled, magicBalls, userPlacesNumbers;
    std::array<bool, CardData::Numbers + 1> called{};
    std::vector<BotPass> passes;
    std::vector<Flight> flights;
    float botErrorProbability;
    int countSteps, freeCells;
    PowerupsGameCollection powerups;
    std::map<PowerUpType, int> usedPowerups;
    std::optional<std::pair<int, GridPosition>> aim;
    PowerUpType currentPowerUp = PowerUpType::Undefined;
    int leftSteps = 0; // daubs until the power-up is charged
    float charge = 0, cooldown = 0, cooldownLeft = 0; // seconds
    int countAllBingo = 0, countLeftBingo = 0, calledBallsCount = 0, allCardsCount = 0;
    std::optional<int> extraBallsLeft;
    std::optional<float> lastNumberWait, offerWait;
    Held<IRoundOverExtension> extension = New<IRoundOverExtension>();
    bool inPlay = true;
};

}
