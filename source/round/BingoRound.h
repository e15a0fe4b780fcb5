#pragma once
#include "model/PatternsMode.h"
#include "round/PowerUpsHelper.h"
#include "round/RoundEvents.h"

namespace bingo {

class BingoGameConfig;

// The rules of one classic round, without a picture: who watches it hears its events, who plays it calls its
// operations, and Update lets its time pass. Balls are called until every card of the player has won, the room's
// bingos are taken, or no number is left. Cards are counted from 0.
class BingoRound : public Object {
public:
    struct Setup {
        const BingoGameConfig& game;
        const BingoRoomConfig& room;
        int cards = 1;
        std::vector<BingoLine> lines = BingoLine::GetClassicLines();
        float timeBetweenCalls = 4, botErrorProbability = 0.3f;
        int countSteps = 4; // daubs that charge a power-up
        int freeCells = 0;  // of each card, a gift of its power
        std::map<PowerUpType, int> powerups;
        std::vector<std::shared_ptr<UserData>> others;
        std::shared_ptr<UserData> player;
    };
    static constexpr float BadCallLockTime = 15;

    BingoRound(const Setup& setup, ICardProvider& cardProvider, IBallsSequenceProvider& ballsProvider);
    void Begin(); // places the round's gifts; who listens by now hears of them
    void Update(float seconds);

    // ---- What the player does
    void Tap(int card, GridPosition at);       // daubs; a daub on a number that wasn't called can be taken back
    void Claim(int card);                      // a false one locks the card for a while
    bool DropMagicBall(int card, GridPosition at); // its number is called next; it also serves the other cards
    bool UsePowerUp();                         // the charged one; false when no cell is free for it
    void StartExtraTime();                     // the others have gone, a few more balls come
    void Finish(bool showRoundOver);

    // ---- What is
    struct Card {
        CardData data;
        bool isBingo = false;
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
    const std::vector<int>& UncalledNumbers() const { return numbersNotYetCalled; }
    const std::vector<std::shared_ptr<UserData>>& TopUsers() const { return topUsers; }
    const std::vector<int>& UserPlacesNumbers() const { return userPlacesNumbers; }
    int OthersCount() const { return int(others.size()); }
    PowerUpType CurrentPowerUp() const { return currentPowerUp; }
    float PowerUpCharge() const; // 0 to 1
    int PowerUpsLeft() const { return powerups.Count(); }
    bool PausedBingoBalls = false;
    float TimeTillNextCall = 0;

    // ---- What happens; the others are in RoundEvents
    RoundEvents Events;
    Event<const BallData&> BallCalled;
    enum class Why { Tap, MagicBall, PowerUp, Gift };
    Event<int, GridPosition, Why> CellDaubed;
    Event<int, GridPosition> CellChanged;             // its power-up, or the daub is gone
    Event<int, const PowerUpData*> CellProfited;      // what a daub earns; none: experience only
    Event<PowerUpType> MultiplierUsed;
    Event<const UserData&, int> BingoTaken;           // by whom, and which place
    Event<> ExtraTimePossible; // bingos are gone, a card of the player's is open: the answer is StartExtraTime or Finish
    Event<bool> Finished;      // true: it ended without a win of the player's last card

private:
    struct BotPass { int number; std::size_t next = 0; float wait; };
    enum class Ending { None, NoBingoLeft, ExtraTimeAsked };

    void SeatOthers(ICardProvider& provider);
    void AddBonusCells();
    bool ApplyPowerUp(const std::shared_ptr<PowerUpData>& powerUp);
    void CallNextNumber();
    void MarkNumberAtUserCards(int number);
    void UpdateOthers(float seconds);
    bool StepBots(BotPass& pass);
    void Daub(int card, GridPosition at, Why why);
    void FollowDaub(int card);
    void TakeProfit(int card, CellData& cell, bool byPowerUp);
    void ChargePowerUp();
    void GoodBingo(int card);
    void AddToTop(const std::shared_ptr<UserData>& user);
    void CheckUserCardsStates();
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
    float timeBetweenCalls, botErrorProbability;
    int countSteps, freeCells;
    PowerupsGameCollection powerups;
    PowerUpType currentPowerUp = PowerUpType::Undefined;
    int leftSteps = 0;
    int countAllBingo = 0, countLeftBingo = 0, calledBallsCount = 0;
    std::optional<int> extraBallsLeft;
    Ending ending = Ending::None;
    float endingWait = 0;
    bool inPlay = true;
};

}
