#include "lobby/SpinGroupController.h"
#include "content/DownloadManager.h"
#include "core/FormatUtility.h"
#include "engine/Class.h"
#include "lobby/DailyBonusLoader.h"
#include "model/Player.h"

namespace bingo {

REGISTER(SpinGroupController);

void SpinGroupController::OnCreated()
{
    Player::Instance()->DailyBonus().Changed.Add(this, &SpinGroupController::Show);
    DownloadManager::Instance()->AssetBundlePreloaded.Add(this, &SpinGroupController::OnPackPreloaded);
    for(int day = 0; marks && day < DailyBonus::DaysCount; ++day) {
        constexpr float Left = -2.5f, Right = 2.5f; // leaves a gap below, for the name
        float angle = Left + (Right - Left) * float(day) / (DailyBonus::DaysCount - 1);
        lamps.push_back(AddChild(mark, marks));
        lamps.back()->Owner().SetPosition({marksRadius * std::sin(angle), marksRadius * std::cos(angle)});
    }
}

void SpinGroupController::OnEnabled() { StartRoutine(Watch()); }

Routine SpinGroupController::Watch()
{
    for(;;) {
        Show();
        co_await RealSeconds(1);
    }
}

void SpinGroupController::Show()
{
    auto& bonus = Player::Instance()->DailyBonus();
    bool isHere = DailyBonusLoader::IsHere(), isReady = bonus.IsReady();
    spinButton->SetActive(isHere && isReady);
    nextSpinTimer->SetActive(isHere && !isReady);
    if(marks) marks->SetActive(isHere);
    timerLabel->SetText(FormatUtility::FormatToTime(std::int64_t(bonus.GetTimeToNextDailyBonus().TotalSeconds()), FormatUtility::TimeFormat::HMS));
    int today = bonus.GetCurrentDayIndex();
    for(int day = 1; day <= int(lamps.size()); ++day) {
        auto& lamp = *lamps[std::size_t(day - 1)];
        lamp.SetPicture(day <= today ? "dot_on" : "dot_off");
        lamp.Owner().SetScale(day == today ? 1.6f : 1);
    }
}

void SpinGroupController::OnSpinClick() { DailyBonusLoader::LoadAsync(DailyBonusLoader::Mode::Manual, DestroyToken()).Forget(); }

}
