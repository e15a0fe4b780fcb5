#pragma once
#include "engine/DateTime.h"
#include "model/ProfileRecord.h"

namespace bingo {

struct DailyBonusFields {
    std::int64_t EliteSpins = 0;   // of the elite bonus wheel
    DateTime LastDay;              // the local day of the last gift, without a zone; unset: never
    int LastDayIndex = 0;          // 0 to 27
    bool DailyBonusRewardWasCollected = false; // the spin of that day is still to come
    bool OnBoardingCompleted = false;
    bool operator==(const DailyBonusFields&) const = default;
};
BOOST_DESCRIBE_STRUCT(DailyBonusFields, (), (EliteSpins, LastDay, LastDayIndex, DailyBonusRewardWasCollected, OnBoardingCompleted))

// Every day a gift, then a spin of the wheel, which waits no longer than that day: 28 days, and from the start again. After
// a missed day the player buys it back or begins anew.
class DailyBonus : public ProfileRecord<DailyBonusFields> {
public:
    static constexpr int DaysCount = 28;

    void CompleteOnBoarding();

    bool IsReady() const { return IsGiftReady() || DailyBonusRewardWasCollected; } // the gift, or the wheel
    bool IsGiftReady() const;
    TimeSpan GetTimeToNextDailyBonus() const;
    int GetCurrentDayIndex() const { return LastDayIndex + 1; } // of the next gift; 1 to 28, as the player counts

    void CollectDailyBonusReward(); // the gift: the row goes on
    void CollectBonusWheelReward();

    bool HasMissedDay() const;
    int GetMissedDay() const { return LastDayIndex + 1; } // 1 to 28
    void RestoreMissedDay();
    void ContinueWithMissedDay(); // from the first day
};

}
