#pragma once
#include "model/PatternsMode.h"
#include "round/IRoundOverExtension.h"
#include "round/PowerUpsHelper.h"
#include "round/RoundEvents.h"

namespace bingo {

class BingoGameConfig;

// One round without a picture: watchers hear its events, players call its operations, and Update lets its time pass. Balls
// are called until every card of the player has won, the room's bingos are taken, or no number is left. What a daub brings
// and when a card has won is the room's own: ClassicRound, and its like beside it. Cards are counted from 0.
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
        int freeCells = 0;  // of each card, a gift of its power
        std::map<PowerUpType, int> powerups;
        std::vector<std::shared_ptr<UserData>> others;
        std::shared_ptr<UserData> player;
    };
    static constexpr float BadCallShakeSeconds = 0.5f, BadCallLockTime = 15; // the card shakes first, then its lock counts down
    static constexpr float FlySeconds = 1.4f, LastNumberSeconds = 1;

    BingoRound(const Setup& setup, ICardProvider& cardProvider, IBallsSequenceProvider& ballsProvider);
    void SetExtension(Held<IRoundOverExtension> value) { extension = std::move(value); }
    void Begin(); // places the round's gifts, and tells of them
    void Update(float seconds); // also after its end: the others play their last number

    // ---- What the player does
    virtual void Tap(int card, GridPosition at) = 0;
    virtual void Claim(int /*card*/) {}            // where a bingo has to be claimed
    bool DropMagicBall(int card, GridPosition at); // its number is called next; it also serves the other cards
    bool UsePowerUp();                             // the charged one; false when no cell is free for it
    void AimPowerUp(int card, GridPosition at) { aim = {card, at}; } // the next one flies there, and nowhere else
    void AddPowerUps(const std::map<PowerUpType, int>& owned); // he has bought some
    void StartExtraTime();                         // the others have gone, a few more balls come
    void Finish(bool showRoundOver);               // what is on its way still arrives

    // ---- What is
    struct Card {
        CardData data;
        bool isBingo = false;
        int place = 0; // of its bingo
        float lockedFor = 0; // seconds
        bool IsLocked() const { return isBingo || lockedFor > 0; }
    };
    const std::vector<Card>& Cards() const { return cards; }
    bool InPlay() const { return inPlay; }
    bool IsExtraTime() const { return extraBallsLeft.has_value(); }
    const std::vector<BingoLine>& Lines() const { return combinations; } // that win
    bool HasBingo(const CardData& card, bool isBot) const;
    std::optional<BingoLine> FindLine(const CardData& card) const; // that has won
    bool IsCalled(int number) const { return called[std::size_t(number)]; }
    int CountLeftBingo() const { return countLeftBingo; }
    int CountAllBingo() const { return countAllBingo; }
    int CalledBallsCount() const { return calledBallsCount; }
    const std::vector<std::shared_ptr<UserData>>& TopUsers() const { return topUsers; }
    const std::vector<int>& UserPlacesNumbers() const { return userPlacesNumbers; }
    int OthersCount() const { return int(others.size()); }
    int AllCardsCount() const { return allCardsCount; }
    PowerUpType CurrentPowerUp() const { return currentPowerUp; } // drawn when it is charged
    float PowerUpCharge() const { return charge; } // 0 to 1: it follows the daubs, a whole one takes a second
    float PowerUpCooldown() const; // 1 to 0
    int PowerUpsLeft() const { return powerups.Count(); }
    virtual bool HasInstantBingos() const { return true; } // else that power-up daubs
    const std::map<PowerUpType, int>& UsedPowerups() const { return usedPowerups; }

    // ---- Tutorials and the companion hold and change these
    bool KeepsPowerUps = false; // what he buys meanwhile is for the next round
    bool PausedBingoBalls = false;
    float TimeTillNextCall = 0, TimeBetweenCalls = 4;
    const std::vector<int>& UncalledNumbers() const { return numbersNotYetCalled; } // the next one first
    bool TrySetUncalledNumbersOrder(std::vector<int> order); // and no others; false: it is over
    bool TryReserveUncalledNumber(int number); // a ball of the companion's brings it, it isn't called any more

    // ---- What happens; the others are in RoundEvents
    RoundEvents Events;
    Event<> LastNumberComes;                          // a moment before it is called
    Event<const BallData&> BallCalled;
    enum class Why { Tap, MagicBall, PowerUp, Gift };
    Event<int, GridPosition, Why> CellDaubed;
    Event<int, GridPosition> WrongDaub;               // where only called numbers can be daubed
    Event<int, GridPosition> CellChanged;             // its power-up, or the daub is gone
    Event<int, GridPosition, const PowerUpData&> PowerUpFlies; // to that cell; it lands by itself
    Event<int, GridPosition> PowerUpLanded;           // and lies there until the cell is daubed
    Event<int, GridPosition, const PowerUpData*, Why> CellProfited; // what a daub earns; no power-up: experience only
    Event<PowerUpType> MultiplierUsed;
    Event<const UserData&, int> BingoTaken;           // by whom, and which place
    Event<> ExtraTimePossible; // bingos are gone, a card of the player's is open: the answer is StartExtraTime or Finish
    Event<bool> Finished;      // true: it ended without a win of the player's last card

protected:
    // ---- What a kind of room has of its own
    virtual void FollowDaub(int card) = 0;                       // an open card has a daub more that counts
    virtual bool PlayNumber(const std::shared_ptr<UserData>& other, CardData& card, int number) = 0; // true: the card is done
    virtual bool EndsCard(int /*card*/) { return true; }         // it has taken a bingo
    virtual void OnUpdate(float /*seconds*/) {}
    virtual const char* LandingError() const { return "g_error_power_up_fly_animation_completed"; }
    virtual void LetAllArrive() {}                               // the round is about to end
    std::shared_ptr<PowerUpData> GetPowerUp(PowerUpType type) const { return PowerUpsHelper::GetPowerUp(type, *room, HasInstantBingos()); }

    // ---- What it does it with
    CellData& Cell(int card, GridPosition at) { return cards[std::size_t(card)].data.At(at); }
    Card& CardAt(int card) { return cards[std::size_t(card)]; }
    void Land(int card, GridPosition at); // what still flies to that cell
    void TapCalled(int card, GridPosition at); // daubs a called number, for good
    void Daub(int card, GridPosition at, Why why);
    void GoodBingo(int card);
    void AddToTop(const std::shared_ptr<UserData>& user);
    bool Overlooks() const; // another player misses a number now and then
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
    int leftSteps = 0; // daubs
    float charge = 0, cooldown = 0, cooldownLeft = 0; // seconds
    int countAllBingo = 0, countLeftBingo = 0, calledBallsCount = 0, allCardsCount = 0;
    std::optional<int> extraBallsLeft;
    std::optional<float> lastNumberWait, offerWait;
    Held<IRoundOverExtension> extension = New<IRoundOverExtension>();
    bool inPlay = true;
};

}
