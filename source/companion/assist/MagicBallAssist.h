#pragma once
#include "companion/CompanionRecords.h"
#include "companion/assist/AssistStateStore.h"
#include "round/BingoRound.h"

namespace bingo {

// The owl throws a magic ball when one of the player's cards lacks a single number. The first one is a gift; whether he may go on
// for some rounds, and later with the player's own, it asks after the round. What it says at a throw was written before it.
class MagicBallAssist : public Object {
public:
    enum class Mode { None, Demo, Trial, Purchase }; // the owl throws none, a first gift, one of a trial's, the player's own
    explicit MagicBallAssist(Held<AssistStateStore> store) : store(store) {}

    // ---- In a round
    void OnRoundStarted(Ref<BingoRound> newRound);
    bool OnNearMiss(int card, int number); // false: the owl does and says nothing
    bool TryThrow(int card, int number); // the ball begins to fly, and is paid; false: the player has none left
    void OnThrowFailed(int card, int number); // it never landed: it has cost nothing, and its number can be called again
    void OnBingoIsReady(int card);
    void OnCardBingo(int card);
    bool HasThrown(int number) const { return thrown.contains(number); }
    const std::vector<MagicBallThrowRecord>& Throws() const { return throws; }

    // ---- After it
    void ApplyMagicBallTrialRoundConsumption();
    void SyncMagicBallRenewalPendingFromBalance();
    void ReleaseMagicBallPending(); // another help has the word
    bool IsBetweenRounds = false;   // the owl is still deciding what to talk about

    // A ball would help out where two numbers are missing.
    bool IsMagicBallAssistAvailableForExtraTimeSynergy() const;

private:
    static constexpr int MaxVariants = 4, FewBalls = 3;
    struct Cues {
        std::array<std::string, MaxVariants> nearMiss, fire;
        std::string locale, outOfBalls, outOfBallsEmotion;
        int usedCount = 0;
        bool isInFlight = false, isOutOfBallsInFlight = false;
        bool HasAllLines() const { return !nearMiss.front().empty() && !fire.front().empty(); }
    };
    struct Fire { int number; Mode mode; bool isThrown = false; };

    Mode DetermineMagicBallMode() const;
    bool IsPostRoundSlotAvailable() const;
    void ArmDemoIfFresh();
    void Emit(PromptResult result);
    void EmitCue(Mode mode, int card, int number);
    void EmitOutOfBalls(int card);
    std::int64_t BallsLeft() const; // of the player's own; those that wait to be thrown are promised
    void OfferRenewal();
    Task<std::vector<CompanionDialogLine>> WriteLines(bool isOutOfBalls);
    Task<> PrefetchCues();
    Task<> PrefetchOutOfBallsCue();

    Held<AssistStateStore> store;
    Ref<BingoRound> round;
    Cues cues;
    std::map<int, Fire> fires; // of cards
    std::set<int> thrown;      // numbers
    std::vector<MagicBallThrowRecord> throws;
    bool isOffForRound = false;
};

}
