/*
 * Makes popups from templates and keeps the open ones in a stack sorted by drawing order, with a
 * queue beside it for those that must wait their turn. A new popup goes through Make, then Join,
 * which shows it at once or lets it wait. Its Hidden event leads back to OnHidden, which takes it
 * off the stack and lets the queue go on. Popups that open beneath the loading screen join the
 * stack inactive and are shown when that screen hides. Depths grow with each popup and start
 * afresh once nothing is open.
 */
#include "ui/PopupsManager.h"
#include "analytics/Analytic.h"
#include "engine/Camera.h"
#include "engine/Class.h"
#include "engine/Clocks.h"
#include "engine/Json.h"
#include "engine/Panel.h"
#include "engine/Resources.h"
#include "engine/Screen.h"
#include "ui/CameraController.h"
#include "ui/InputManager.h"
#include "ui/LoadingScreen.h"
#include <ranges>

namespace bingo {

REGISTER(PopupsManager);

namespace { constexpr int AboveLoadingScreen = 31000; }

void PopupsManager::UniqueAwake()
{
    lastPopupDepth = startPopupDepth;
    pathProvider = PopupPathProvider(FromJson<PopupsPathConfig>(Resources::Text("Configuration/Popups").value_or("{}")));
}

void PopupsManager::OnFirstFrame()
{
    if(auto input = InputManager::Instance()) input->EscapeButtonClicked.Add(this, &PopupsManager::OnBackKey);
}

// The back key only reaches what the player sees: while the game loads, nothing below the loading screen.
void PopupsManager::OnBackKey()
{
    auto loading = LoadingScreen::Instance();
    bool isLoading = loading && loading->IsShowing();
    auto seen = std::ranges::find_if(popupsStack.rbegin(), popupsStack.rend(), [&](auto& popup) {
        return popup && popup->IsActive() && !popup->leavesBackKey && (!isLoading || Panel::For(popup->Owner()).SortingOrder() >= AboveLoadingScreen);
    });
    if(seen != popupsStack.rend() && !(*seen)->IgnoreEscapeButton()) (*seen)->OnCloseClicked();
    else if(!isLoading) BackKeyReleased();
}

Ref<PopupController> PopupsManager::Make(const Mould& mould)
{
    auto object = AddChild(mould, popupsParent);
    auto popup = object->Get<PopupController>();
    if(!popup) {
        // The object is already in the scene, so it has to go before the throw, or it would stay
        // there without an owner.
        object->Destroy();
        throw std::runtime_error(mould.Path() + " has no controller");
    }
    popup->path = mould.Path();
    popup->layer = mould.Object().Layer();
    object->SetLayerBelow(popup->layer);
    popup->Hidden.Add(this, &PopupsManager::OnHidden);
    return popup;
}

void PopupsManager::Report(const std::string& popupName)
{
    Analytic::ReportError("error_show_popup", fmt::format("the popup {} can't be shown:", popupName), "POPUPS");
}

Ref<PopupController> PopupsManager::GetCurrentPopup() const
{
    // One may have been destroyed without being hidden.
    for(auto& popup : popupsStack | std::views::reverse) if(popup) return popup;
    return {};
}

Task<> PopupsManager::AllClosed(CancelToken token) const
{
    constexpr float Between = 0.3f; // seconds in which the next popup may follow
    // Checks again after the pause: a popup that opened within those 0.3 seconds starts another
    // round of waiting.
    while(HasPopup()) {
        co_await Delay(Until([this] { return !HasPopup(); }), token);
        co_await Delay(Seconds(Between), token);
    }
}

// ---- Showing

void PopupsManager::Join(Ref<PopupController> popup, PopupMode mode)
{
    if(mode != PopupMode::WaitingInQueue) return ShowOnTop(popup);
    popup->SetActive(false);
    waitingPopups.push_back(popup);
    if(!queueHolders) ShowNextWaiting();
}

void PopupsManager::ShowOnTop(Ref<PopupController> popup)
{
    auto loading = LoadingScreen::Instance();
    bool isLoading = loading && loading->IsShowing(), isAboveLoading = popup->Layer() == Layers::Index("LoadingScreen");
    // While the game loads, a popup on the loading screen's layer lifts the depth to at least
    // 31000. Later popups count on from there until the stack is empty.
    if(isLoading && isAboveLoading) lastPopupDepth = std::max(lastPopupDepth, AboveLoadingScreen);
    lastPopupDepth = popup->SetDepth(lastPopupDepth);
    auto isAbove = [&](auto& other) { return other && Panel::For(popup->Owner()).IsBehind(Panel::For(other->Owner())); };
    // Inserted before the first popup that is drawn in front of it, so the stack stays ordered
    // from back to front. GetCurrentPopup and the back key rely on this when they search from the
    // end.
    popupsStack.insert(std::ranges::find_if(popupsStack, isAbove), popup); // one may be drawn above those that open after it
    popup->SetActive(!isLoading || isAboveLoading);
    if(popup->IsActive()) return popup->Show();
    // Only the first covered popup subscribes; the others share that one call.
    if(coveredPopups.empty()) loading->Hidden.Add(this, &PopupsManager::OnLoadingScreenHidden);
    coveredPopups.push_back(popup);
}

void PopupsManager::OnLoadingScreenHidden()
{
    LoadingScreen::Instance()->Hidden.Remove(this, &PopupsManager::OnLoadingScreenHidden);
    // The list is emptied before anything is shown, so a popup that gets covered meanwhile starts
    // a new list and subscribes again.
    for(auto& popup : std::exchange(coveredPopups, {})) {
        if(!popup) continue;
        popup->SetActive(true);
        popup->Show();
    }
}

void PopupsManager::ShowNextWaiting()
{
    // A reference that has become null leaves shownFromQueue empty, so the loop goes on to the
    // next one. A popup that is shown ends the loop until OnHidden clears the field.
    while(!shownFromQueue && !waitingPopups.empty()) {
        shownFromQueue = waitingPopups.front(); // it may have been destroyed together with its opener
        waitingPopups.pop_front();
        if(shownFromQueue) ShowOnTop(shownFromQueue);
    }
}

void PopupsManager::ReleasePopupsQueue()
{
    if(--queueHolders == 0) ShowNextWaiting();
}

// ---- Hiding

void PopupsManager::HidePopup(Ref<PopupController> popup, bool animate)
{
    if(!popup) return;
    // Counts the removals: a popup found in neither list has been shown. One that waits in the
    // queue gives 1 + 0, so it counts as not shown.
    bool hasBeenShown = std::erase(waitingPopups, popup) + std::erase(coveredPopups, popup) == 0;
    std::erase(popupsStack, popup);
    if(hasBeenShown) popup->Hide(animate);
    else popup->PopupController::Hide(false);
}

void PopupsManager::HideAllPopups(bool animate)
{
    // The covered popups stay on the stack. The others are hidden from a local list, topmost
    // first, so OnHidden can change the stack without disturbing the loop.
    auto open = std::exchange(popupsStack, coveredPopups);
    for(auto& popup : open | std::views::reverse)
        if(popup && std::ranges::find(coveredPopups, popup) == coveredPopups.end()) popup->Hide(animate);
    if(!HasPopup()) lastPopupDepth = startPopupDepth;
}

// Also clears out popups that were destroyed without being hidden. Listeners hear of the hiding
// before the queue's next popup appears, and only the end of the popup that came from the queue
// moves the queue on.
void PopupsManager::OnHidden(PopupController* popup)
{
    std::erase_if(popupsStack, [&](auto& other) { return !other || other == popup; });
    if(!HasPopup()) lastPopupDepth = startPopupDepth;
    PopupHidden(popup);
    if(shownFromQueue != popup) return;
    shownFromQueue = {};
    ShowNextWaiting();
}

bool PopupsManager::MayTellOf(const std::string& trouble, bool immediately)
{
    constexpr double Apart = 300;
    auto last = lastNotices.find(trouble);
    // A refusal leaves the stored time alone. After a notice at 1000, a request at 1200 is refused
    // and one at 1301 passes, even though the trouble was met in between.
    if(!immediately && last != lastNotices.end() && clocks.Game() - last->second <= Apart) return false;
    lastNotices[trouble] = clocks.Game();
    return true;
}

void PopupsManager::EnableCameras(bool isEnable)
{
    // Goes through a copy, because a camera may register or unregister during the call.
    for(auto camera : std::vector(cameras)) camera->EnableCamera(isEnable);
}

}
