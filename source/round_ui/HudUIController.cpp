#include "round_ui/HudUIController.h"
#include "core/FormatUtility.h"
#include "core/TimeManager.h"
#include "engine/Class.h"
#include "lobby/DailyBonusLoader.h"
#include "model/Player.h"
#include "round_ui/DaubsTimerController.h"
#include "ui/PowerupView.h"

namespace bingo {

REGISTER(HudUIController);

void HudUIController::OnFirstFrame()
{
    for(auto& view : {x2XPView, x2PuzzleView}) view->Initialize(TimeManager::Instance(), this);
    HudView::OnFirstFrame();
}

void HudUIController::Show(bool showShopButton)
{
    shopButton->SetActive(showShopButton);
    bar->SetBool("show", true);
}

void HudUIController::Hide() { bar->SetBool("show", false); }

void HudUIController::SetCompact(bool value)
{
    int i = 0;
    for(auto& view : {&daubsTimer->Owner(), &x2XPView->Owner(), &x2PuzzleView->Owner()}) {
        view->SetPosition(value ? Vector3(246 * float(i % 2), -96 * float(i / 2)) : Vector3(0, -92 * float(i)));
        ++i;
    }
}

void HudUIController::Read()
{
    HudView::Read();
    powerups->SetText(FormatUtility::FormatWithMetricPrefix(player->PowerupsCount()));
    auto& purchases = player->Purchases();
    x2XPView->SetValue(purchases.X2Xp);
    x2PuzzleView->SetValue(purchases.X2Puzzle);
    CheckGift();
}

// ---- The gift of the day

void HudUIController::CheckGift()
{
    auto& bonus = player->DailyBonus();
    notificationIcon->SetActive(bonus.IsReady());
    StopRoutine(giftRoutine);
    if(!bonus.IsReady()) giftRoutine = StartRoutine(WaitForGift(bonus.GetTimeToNextDailyBonus().TotalSeconds()));
}

Routine HudUIController::WaitForGift(double seconds)
{
    co_await RealSeconds(std::max(seconds, 1.));
    CheckGift();
}

void HudUIController::OnGiftClick() { DailyBonusLoader::LoadAsync(DailyBonusLoader::Mode::Manual, DestroyToken()).Forget(); }

}
