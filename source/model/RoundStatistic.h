#pragma once
#include "engine/Object.h"
#include "model/MiddleValue.h"
#include "model/PatternsMode.h"
#include "model/PlayerField.h"

namespace bingo {

using namespace engine;

class Player;
enum class PowerUpType;
struct RoundEvents;

// Watches one classic round: how fast and how well the player plays it. It listens for as long as it lives.
class RoundStatistic : public Object {
public:
    static constexpr int MaxCardsCount = 4;

    // `cards`: the numbers on each of the player's cards. `last`: the round is played in the last room unlocked.
    RoundStatistic(RoundEvents& round, Player& player, const std::vector<std::vector<int>>& cards, PatternsMode mode, bool last);

    // ---- The round
    PatternsMode Mode() const { return mode; }
    bool IsLastAvailableGame() const { return last; }
    int CardsCount() const { return int(cards.size()); }
    int BoostersPurchasedInRound() const { return boostersPurchased; }

    // ---- Seconds
    using Delays = std::array<MiddleValue, MaxCardsCount>;
    const Delays& MarkNumberDelays() const { return markNumberDelays; } // of the first card daubed, the second, ...
    const MiddleValue& FixUncalledNumberDelay() const { return fixUncalledNumberDelay; }
    const MiddleValue& ClaimBingoDelay() const { return claimBingoDelay; }
    const MiddleValue& BoosterActivationDelay() const { return boosterActivationDelay; }

    // ---- Rates, 0 to 1
    MiddleValue GetNumbersMissedRate() const;
    MiddleValue GetMarkUncalledNumberRate() const;
    MiddleValue GetMissedBingoRate() const;
    MiddleValue GetBingoCombinationDefinitionError() const;

private:
    enum class UncalledMark { None, Temporary, Permanent };
    struct NumberInfo {
        std::optional<double> called; // when, if the card could be played then
        bool calledAndClicked = false;
        UncalledMark uncalledMark = UncalledMark::None;
        std::optional<double> uncalledMarkTime;
    };
    struct Card {
        std::map<int, NumberInfo> numbers;
        bool enabled = true; // false while it is blocked, and after its bingo
        std::optional<double> bingoAvailable;
        bool bingoClaimed = false;
    };
    NumberInfo* Find(int card, int number);

    void OnNumberCalled(int number);
    void OnCalledNumberMarked(int card, int number);
    void OnNotCalledNumberMarked(int card, int number);
    void OnNumberUnmarked(int card, int number);
    void OnBingoIsReady(int card);
    void OnCardBingo(int card, int place);
    void OnCardBlocked(int card);
    void OnCardUnblocked(int card);
    void OnPowerUpIsReady();
    void OnPowerUpUsed(PowerUpType type);
    void OnPlayerChanged(const PlayerFields& fields, bool external);

    Ref<Player> player;
    PatternsMode mode;
    bool last;
    std::vector<Card> cards;

    Delays markNumberDelays;
    MiddleValue fixUncalledNumberDelay, claimBingoDelay, boosterActivationDelay;
    int badCalls = 0, boostersPurchased = 0, lastPowerUpsCount = 0;
    double powerUpReady = 0;
};

}
