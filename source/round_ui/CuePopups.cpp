#include "round_ui/CuePopups.h"
#include "engine/Class.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(CuePopupController);

namespace {

Ref<CuePopupController> ShowCue(PopupsManager& popups, const std::string& text, float seconds, bool isSmall = false)
{
    return popups.Open<CuePopupController>(isSmall ? "SmallCue" : "Cue", PopupMode::Default, [&](auto& popup) { popup.Initialize(text, seconds); });
}

}

Ref<CuePopupController> PopupsManager::ShowReadyPopup(float duration) { return ShowCue(*this, "Ready?", duration); }
Ref<CuePopupController> PopupsManager::ShowGoMessagePopup(float duration) { return ShowCue(*this, "Go!", duration); }
Ref<CuePopupController> PopupsManager::ShowRoundOverPopup(float duration) { return ShowCue(*this, "Round over", duration); }
Ref<CuePopupController> PopupsManager::ShowExtraTimeMessage() { return ShowCue(*this, "Extra time!", 1); }
Ref<CuePopupController> PopupsManager::ShowDoubleXpMessagePopup(float duration, int multiplier) { return ShowCue(*this, fmt::format("Experience x {}", multiplier), duration, true); }
Ref<CuePopupController> PopupsManager::ShowDoublePayoutMessagePopup(float duration, int multiplier) { return ShowCue(*this, fmt::format("Coins x {}", multiplier), duration, true); }
Ref<CuePopupController> PopupsManager::ShowCantUseBoosterPopup() { return ShowCue(*this, "No free cell", 1.2f, true); }

void CuePopupController::Initialize(const std::string& text, float newSeconds)
{
    label->SetText(text);
    seconds = newSeconds;
}

void CuePopupController::Show()
{
    AnimatedPopupController::Show();
    StartRoutine(Leave());
}

Routine CuePopupController::Leave()
{
    co_await Seconds(seconds);
    HideInternal(true);
}

}
