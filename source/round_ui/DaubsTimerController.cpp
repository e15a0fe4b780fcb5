/*
 * Shows one countdown for two purchases, with auto daub before daub hints. It chooses again when
 * the timer stops or the purchases change, so the hints' time follows when auto daub runs out.
 */
#include "round_ui/DaubsTimerController.h"
#include "core/TimeManager.h"
#include "engine/Class.h"
#include "model/Player.h"

namespace bingo {

REGISTER(DaubsTimerController);

void DaubsTimerController::OnFirstFrame()
{
    timer = New<TimerController>(enabledView, disabledView, timerLabel, this, TimeManager::Instance());
    timer->Stopped.Add(this, &DaubsTimerController::UpdateTimer);
    Player::Instance()->Purchases().Changed.Add(this, &DaubsTimerController::UpdateTimer);
    UpdateTimer();
}

void DaubsTimerController::UpdateTimer()
{
    auto& bought = Player::Instance()->Purchases();
    // An end time equal to the present second counts as over.
    bool isAuto = TimeManager::UnixTime() < bought.AutoDaubsTime;
    autoDaubIcon->SetActive(isAuto);
    daubHintIcon->SetActive(!isAuto);
    timer->SetTime(isAuto ? bought.AutoDaubsTime : bought.DaubHintsTime);
}

}
