#pragma once
#include "companion/CompanionRecords.h"
#include "companion/assist/AssistStateStore.h"
#include "round/BingoRound.h"

namespace bingo {

// The owl throws a magic ball when one of the player's cards lacks a single number. The first ball is a gift. After the round the
// owl asks whether it may go on for some rounds, and later whether it may throw the player's own balls. Its words for a throw are
// written in advance.
class MagicBallAssist : public Object {
public:
    enum class Mode { None, Demo, Trial, Purchase }; // no throw; the first gift; a free one; one of the player's own
    explicit MagicBallAssist(Held<AssistStateStore> store) : store(store) {}

    // ---- In a round
    void OnRoundStarted(Ref<BingoRound> newRound);
    bool OnNearMiss(int card, int number); // false: the owl does and says nothing
    bool TryThrow(int card, int number); // the ball leaves the owl's wing, and is paid for; false: the player has none left
    void OnThrowFailed(int card, int number); // the ball hasn't landed: it is given back, and its number can be called again
    void OnBingoIsReady(int card);
    void OnCardBingo(int card);
    bool HasThrown(int number) const { return thrown.contains(number); }
    const std::vector<MagicBallThrowRecord>& Throws() const { return throws; }

    // ---- After it
    void ApplyMagicBallTrialRoundConsumption();
    void SyncMagicBallRenewalPendingFromBalance();
    void ReleaseMagicBallPending(); // another help has the turn
    bool IsBetweenRounds = false;   // the owl is still deciding what to talk about

    // A ball could close one of two gaps.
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
    std::int64_t BallsLeft() const; // the player's own, without those that the owl is about to throw
    void OfferRenewal();
    void WithdrawRenewal(); // when the player has new balls, which the owl may throw
    Task<std::vector<CompanionDialogLine>> WriteLines(bool isOutOfBalls);
    Task<> PrefetchCues();
    Task<> PrefetchOutOfBallsCue();

    Held<AssistStateStore> store;
    Ref<BingoRound> round;
    Cues cues;
    std::map<int, Fire> fires; // by card
    std::set<int> thrown;      // numbers
    std::vector<MagicBallThrowRecord> throws;
    bool isOffForRound = false;
};

}
