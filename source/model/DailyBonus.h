#pragma once
#include "engine/DateTime.h"
#include "model/ProfileRecord.h"

namespace bingo {

struct DailyBonusFields {
    std::int64_t EliteSpins = 0;   // of the elite bonus wheel
    DateTime LastDay;              // the local day of the last gift, without a zone; unset: never
    int LastDayIndex = 0;          // 0 to 27
    bool DailyBonusRewardWasCollected = false; // the gift was taken, the spin of that day is still to come
    bool OnBoardingCompleted = false;
    bool operator==(const DailyBonusFields&) const = default;
};
BOOST_DESCRIBE_STRUCT(DailyBonusFields, (), (EliteSpins, LastDay, LastDayIndex, DailyBonusRewardWasCollected, OnBoardingCompleted))

// Each day brings a gift and then a spin of the wheel, which is lost when the day ends. After 28 days it starts again. A player
// who missed a day buys it back or begins again with the first one.
class DailyBonus : public ProfileRecord<DailyBonusFields> {
public:
    static constexpr int DaysCount = 28;

    void CompleteOnBoarding();

    bool IsReady() const { return IsGiftReady() || DailyBonusRewardWasCollected; } // the gift, or the wheel
    bool IsGiftReady() const;
    TimeSpan GetTimeToNextDailyBonus() const;
    int GetCurrentDayIndex() const { return LastDayIndex + 1; } // of the next gift; 1 to 28, as the player counts

    void CollectDailyBonusReward(); // the gift
    void CollectBonusWheelReward();

    bool HasMissedDay() const;
    int GetMissedDay() const { return LastDayIndex + 1; } // 1 to 28
    void RestoreMissedDay();
    void ContinueWithMissedDay(); // begins again with the first day
};

}
