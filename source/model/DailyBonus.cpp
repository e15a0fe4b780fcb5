/*
 * Tracks the daily gifts by comparing the stored day of the last one with today's local date.
 * Taking the gift moves the index on, stores today and opens the wheel; the spin closes it. The
 * methods that change state don't test whether they are due: that is the caller's part.
 */
#include "model/DailyBonus.h"
#include "core/TimeManager.h"

namespace bingo {

namespace {

// The calendar's date alone: the same day in every time zone, also where the clocks change at midnight.
DateTime Today() { return TimeManager::LocalDay().WithKind(DateTime::Kind::Unspecified); }
int DaysSince(DateTime day) { return int((Today() - day.Date()).TotalDays()); }

}

void DailyBonus::CompleteOnBoarding()
{
    OnBoardingCompleted = true;
    OnChanged();
}

bool DailyBonus::IsGiftReady() const { return TimeManager::IsNewDay(DaysSince(LastDay)); }
// A LastDay two days ahead gives -2 days, and subtracting those adds two days to the wait.
TimeSpan DailyBonus::GetTimeToNextDailyBonus() const
{
    // LastDay may lie in the future.
    return IsReady() ? TimeSpan() : TimeManager::GetTimeToNextLocalDay() - TimeSpan::Days(DaysSince(LastDay));
}

void DailyBonus::CollectDailyBonusReward()
{
    // 26 becomes 27, and 27 goes back to 0.
    LastDayIndex = LastDayIndex + 1 < DaysCount ? LastDayIndex + 1 : 0;
    LastDay = Today();
    DailyBonusRewardWasCollected = true;
    OnChanged();
}

void DailyBonus::CollectBonusWheelReward()
{
    DailyBonusRewardWasCollected = false;
    OnChanged();
}

bool DailyBonus::HasMissedDay() const { return LastDay != DateTime() && DaysSince(LastDay) > 1; }

void DailyBonus::RestoreMissedDay()
{
    // With yesterday as the last day HasMissedDay turns false, while the index stays where it was.
    LastDay = Today() - TimeSpan::Days(1);
    DailyBonusRewardWasCollected = false;
    OnChanged();
}

void DailyBonus::ContinueWithMissedDay()
{
    LastDay = {};
    LastDayIndex = 0;
    DailyBonusRewardWasCollected = false;
    OnChanged();
}

}
