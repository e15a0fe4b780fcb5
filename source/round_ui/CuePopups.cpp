/*
 * Opens the short cues of a round and the hint that a power-up can't be used. Each cue function
 * chooses a text, a voice name and a duration, and ShowCue gives them to the popup in the callback
 * of Open. When the popup is shown, it plays its voice and starts a routine that hides it again
 * after its seconds have passed.
 */
#include "round_ui/CuePopups.h"
#include "analytics/Analytic.h"
#include "core/AudioManager.h"
#include "engine/Class.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(CuePopupController);
REGISTER(CantUseBoosterController);

namespace {

Ref<CuePopupController> ShowCue(const std::string& text, const std::string& voice, float seconds, bool isSmall = false)
{
    return PopupsManager::Instance()->Open<CuePopupController>(isSmall ? "SmallCue" : "Cue", PopupMode::Default,
        [&](auto& popup) { popup.Initialize(text, voice, seconds); });
}

// Builds the voice's name from the multiplier: 2 with "Payout" gives "DoublePayout", 3 gives
// "TriplePayout", and 4 or any other number gives "BoostedPayout".
std::string VoiceOf(int multiplier, const std::string& what) { return (multiplier == 2 ? "Double" : multiplier == 3 ? "Triple" : "Boosted") + what; }

}

Ref<CuePopupController> ShowReadyPopup(float duration) { return ShowCue("Ready?", "Ready", duration); }
Ref<CuePopupController> ShowGoMessagePopup(float duration) { return ShowCue("Go!", "Go", duration); }
Ref<CuePopupController> ShowRoundOverPopup(float duration) { return ShowCue("Round over", "RoundOver", duration); }

Ref<CuePopupController> ShowExtraTimeMessage()
{
    Analytic::SendEvent("extra_time_popup_show");
    return ShowCue("Extra time!", "ExtraTime", 1);
}

Ref<CuePopupController> ShowDoubleXpMessagePopup(float duration, int multiplier)
{
    return ShowCue(fmt::format("{}x experience", multiplier), VoiceOf(multiplier, "ExperiencePoints"), duration, true);
}

Ref<CuePopupController> ShowDoublePayoutMessagePopup(float duration, int multiplier)
{
    return ShowCue(fmt::format("{}x coins", multiplier), VoiceOf(multiplier, "Payout"), duration, true);
}

Ref<CantUseBoosterController> ShowCantUseBoosterPopup(const SceneObject& powerUp)
{
    return PopupsManager::Instance()->Open<CantUseBoosterController>("CantUseBooster", PopupMode::Unique, [&](auto& popup) { popup.Setup(powerUp); });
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
    // An empty voice name makes a silent cue; the text and the timing stay the same.
    if(!voice.empty()) AudioManager::PlayVoice(voice);
    StartRoutine(Leave());
}

Routine CuePopupController::Leave()
{
    // The wait starts in Show, so the duration counts from there and not from Initialize.
    co_await Seconds(seconds);
    HideInternal(true);
}

}
