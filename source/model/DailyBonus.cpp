#include "model/DailyBonus.h"
#include "core/TimeManager.h"

namespace bingo {

void DailyBonus::CompleteOnBoarding()
{
    OnBoardingCompleted = true;
    OnChanged();
}

bool DailyBonus::IsReady() const { return LastDay != TimeManager::LocalDay(); }
TimeSpan DailyBonus::GetTimeToNextDailyBonus() const { return IsReady() ? TimeSpan() : TimeManager::GetTimeToNextLocalDay(); }

void DailyBonus::CollectDailyBonusReward()
{
    DailyBonusRewardWasCollected = true;
    OnChanged();
}

void DailyBonus::CollectBonusWheelReward()
{
    LastDayIndex = LastDayIndex + 1 < DaysCount ? LastDayIndex + 1 : 0;
    LastDay = TimeManager::LocalDay();
    DailyBonusRewardWasCollected = false;
    OnChanged();
}

bool DailyBonus::HasMissedDay() const { return LastDay != DateTime() && TimeManager::LocalDay() - LastDay > TimeSpan::Days(1); }

void DailyBonus::RestoreMissedDay()
{
    LastDay = TimeManager::LocalDay() - TimeSpan::Days(1);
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
