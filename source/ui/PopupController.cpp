/*
 * Shows and hides a popup, plain or animated, and tells listeners when it is gone. Closing starts
 * in HideInternal, which goes through the PopupsManager if there is one. The plain Hide destroys
 * the object and raises Hidden at once; the animated one can first play a disappear animation,
 * whose end leads to the plain Hide. Full-screen popups also switch cameras off once they have
 * appeared, and on again when they hide.
 */
#include "ui/PopupController.h"
#include "engine/Animator.h"
#include "ui/DepthUtility.h"
#include "ui/PopupView.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(PopupController);
REGISTER(AnimatedPopupController);
REGISTER(PopupView);

namespace {
constexpr float AppearedShare = 0.98f; // of the appear animation: from here on a full screen covers the scene
}

// ---- The plain popup

Ref<PopupView> PopupController::View() const
{
    if(!view) view = Get<PopupView>();
    return view;
}

void PopupController::OnFirstFrame()
{
    if(auto found = View()) found->CloseClicked.Add(this, &PopupController::OnCloseClicked);
}

void PopupController::OnCloseClicked() { HideInternal(true); }

void PopupController::HideInternal(bool animate)
{
    if(auto popups = PopupsManager::Instance()) popups->HidePopup(this, animate);
    else Hide(animate);
}

void PopupController::Show()
{
    if(auto popups = PopupsManager::Instance()) popups->OnPopupShow(this);
}

void PopupController::Hide(bool)
{
    Destroy();
    OnHidden();
}

void PopupController::OnHidden() { Hidden(this); }

int PopupController::SetDepth(int depth) { return DepthUtility::SetDepth(Owner(), depth, 2); }

// ---- The animated popup

Ref<Animator> AnimatedPopupController::GetAnimator() const
{
    // An offer stops the game's time, but windows still move.
    if(!animator && (animator = Get<Animator>())) animator->SetUnscaled(true);
    return animator;
}

void AnimatedPopupController::Show()
{
    // While the popup is showing, another Show changes nothing and doesn't tell the manager again.
    if(std::exchange(isShowing, true)) return;
    if(fullScreen) {
        StopRoutine(showRoutine);
        showRoutine = StartRoutine(ShowFullScreen());
    } else if(auto found = GetAnimator()) found->SetBool("show", true);
    PopupController::Show();
}

Routine AnimatedPopupController::ShowFullScreen()
{
    auto found = GetAnimator();
    if(!found) co_return;
    found->SetBool("show", true);
    co_await NextFrame();
    while(found->CurrentState().normalizedTime < AppearedShare) co_await NextFrame();
    if(auto popups = PopupsManager::Instance()) popups->EnableCameras(false);
}

void AnimatedPopupController::Hide(bool animate)
{
    // Only the first Hide after a Show counts, so a second one can't cut the animation short or
    // raise StartHiding twice.
    if(!std::exchange(isShowing, false)) return;
    if(fullScreen) {
        // The routine must stop first, or it could switch the cameras off after they have been
        // switched on here. They come on before the animation, so that the scene is drawn while
        // the popup disappears.
        StopRoutine(showRoutine);
        if(auto popups = PopupsManager::Instance()) popups->EnableCameras(true);
    }
    StartHiding(this);
    auto found = GetAnimator();
    // Without an animation nothing would call OnDisappearAnimationFinished, so the popup ends
    // here.
    if(!animate || !found) return PopupController::Hide(false);
    found->CurrentState(); // a popup shown in this very frame must begin to appear first
    found->SetBool("show", false); // its end calls OnDisappearAnimationFinished
}

void AnimatedPopupController::OnDisappearAnimationFinished() { PopupController::Hide(false); }

// ---- The view

void PopupView::OnFirstFrame()
{
    if(closeButton) closeButton->click.Add(this, &PopupView::OnCloseClick);
}

}
