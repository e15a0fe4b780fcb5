#include "round_ui/CuePopups.h"
#include "analytics/Analytic.h"
#include "core/AudioManager.h"
#include "engine/Class.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(CuePopupController);

namespace {

Ref<CuePopupController> ShowCue(PopupsManager& popups, const std::string& text, const std::string& voice, float seconds, bool isSmall = false)
{
    return popups.Open<CuePopupController>(isSmall ? "SmallCue" : "Cue", PopupMode::Default, [&](auto& popup) { popup.Initialize(text, voice, seconds); });
}

std::string VoiceOf(int multiplier, const std::string& what) { return (multiplier == 2 ? "Double" : multiplier == 3 ? "Triple" : "Boosted") + what; }

}

Ref<CuePopupController> PopupsManager::ShowReadyPopup(float duration) { return ShowCue(*this, "Ready?", "Ready", duration); }
Ref<CuePopupController> PopupsManager::ShowGoMessagePopup(float duration) { return ShowCue(*this, "Go!", "Go", duration); }
Ref<CuePopupController> PopupsManager::ShowRoundOverPopup(float duration) { return ShowCue(*this, "Round over", "RoundOver", duration); }
Ref<CuePopupController> PopupsManager::ShowCantUseBoosterPopup() { return ShowCue(*this, "No free cell", "", 1.2f, true); }

Ref<CuePopupController> PopupsManager::ShowExtraTimeMessage()
{
    Analytic::SendEvent("extra_time_popup_show");
    return ShowCue(*this, "Extra time!", "ExtraTime", 1);
}

Ref<CuePopupController> PopupsManager::ShowDoubleXpMessagePopup(float duration, int multiplier)
{
    return ShowCue(*this, fmt::format("{}x experience", multiplier), VoiceOf(multiplier, "ExperiencePoints"), duration, true);
}

Ref<CuePopupController> PopupsManager::ShowDoublePayoutMessagePopup(float duration, int multiplier)
{
    return ShowCue(*this, fmt::format("{}x coins", multiplier), VoiceOf(multiplier, "Payout"), duration, true);
}

void CuePopupController::Initialize(const std::string& text, const std::string& newVoice, float newSeconds)
{
    label->SetText(text);
    voice = newVoice;
    seconds = newSeconds;
}

void CuePopupController::Show()
{
    AnimatedPopupController::Show();
    if(!voice.empty()) AudioManager::PlayVoice(voice);
    StartRoutine(Leave());
}

Routine CuePopupController::Leave()
{
    co_await Seconds(seconds);
    HideInternal(true);
}

}
