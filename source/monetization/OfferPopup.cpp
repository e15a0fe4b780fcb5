/*
 * Runs an offer's window. Initialize has to come first, since showing, hiding and the countdown
 * read its data. Movement goes through clips if the window has a ClipPlayer, else through the base
 * class; Update drives the countdown and raises TimeIsUp at its end.
 */
#include "monetization/OfferPopup.h"
#include "core/AudioManager.h"
#include "engine/Class.h"
#include "engine/Label.h"

namespace bingo {

REGISTER(OfferPopup);

namespace { constexpr auto SilentAnimation = "VIPClubOffer-No-Voice"; }

void OfferPopup::Initialize(const OfferUIData& data) { offerUI = data; }

// ---- How it comes and goes

void OfferPopup::Show()
{
    if(Get<ClipPlayer>()) clips = Owner().GetOrAdd<IgnoreTimeScaleAnimation>();
    if(clips) clips->Play(offerUI.showAnimationName, true);
    else if(offerUI.showAnimationName == SilentAnimation && GetAnimator()) GetAnimator()->SetBool("noVoice", true);
    AnimatedPopupController::Show();
    if(!soundKeyForShowing.empty()) AudioManager::PlaySound(soundKeyForShowing);
}

void OfferPopup::Hide(bool animate)
{
    // A second animated Hide is ignored while the window is leaving, but one without animation
    // still gets through and closes it at once.
    if(!IsShowing() || (isLeaving && animate)) return;
    isLeaving = true;
    if(!soundKeyForShowing.empty()) AudioManager::StopSound(soundKeyForShowing);
    if(!soundKeyForHiding.empty()) AudioManager::PlaySound(soundKeyForHiding);
    if(animate && clips) StartRoutine(Leave());
    else AnimatedPopupController::Hide(animate);
}

Routine OfferPopup::Leave()
{
    clips->Stop();
    // The base class hides only after the clip has ended, and without an animation of its own.
    co_await clips->PlayAnimationIgnoreTimeScaleCoroutine(offerUI.hideAnimationName);
    AnimatedPopupController::Hide(false);
}

// ---- The countdown

void OfferPopup::ShowElement(const std::string& id, bool isShown) const
{
    if(auto element = FindElement(id)) element->SetActive(isShown);
}

void OfferPopup::StartCountdown(const TimeOffer& offer)
{
    // Without timer data no countdown starts, and TimeIsUp isn't raised.
    if(!offerUI.timerData) return;
    timeOffer = offer;
    ShowElement(offerUI.timerData->ordinaryBlockId, false);
    ShowElement(offerUI.timerData->clockBlockId, true);
}

void OfferPopup::Update()
{
    if(!timeOffer) return;
    auto left = timeOffer->TimeLeft();
    // Update runs far more often than the time changes, so the label is written only for a new
    // value.
    if(std::exchange(shownTime, left) == left) return;
    auto& timer = *offerUI.timerData;
    auto clock = FindElement(timer.timeLabelId);
    if(auto label = clock ? clock->GetBelow<Label>() : nullptr)
        label->SetText(FormatUtility::FormatToTime(left, timer.fullFormat ? FormatUtility::TimeFormat::HMS : timeOffer->Format()));
    if(left > 0) return;
    // The clock stays visible when there is no block to take its place.
    if(FindElement(timer.clockBlockTimeIsUpId)) ShowElement(timer.clockBlockId, false);
    ShowElement(timer.clockBlockTimeIsUpId, true);
    // Reset before the event, so it is raised once and a handler may start a new countdown.
    timeOffer.reset();
    TimeIsUp();
}

}
