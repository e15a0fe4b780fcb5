#include "ui/PopupsManager.h"
#include "analytics/Analytic.h"
#include "core/InputManager.h"
#include "core/Logger.h"
#include "engine/Class.h"
#include "engine/Json.h"
#include "engine/Resources.h"
#include "engine/Screen.h"
#include "ui/CameraController.h"

namespace bingo {

REGISTER(PopupsManager);

void PopupsManager::UniqueAwake()
{
    lastPopupDepth = startPopupDepth;
    pathProvider = PopupPathProvider(FromJson<PopupsPathConfig>(Resources::Text("Configuration/Popups").value_or("{}")));
}

void PopupsManager::OnFirstFrame()
{
    if(auto input = InputManager::Instance()) input->EscapeButtonClicked.Add(this, &PopupsManager::OnBackKey);
}

void PopupsManager::OnBackKey()
{
    if(!HasPopup()) return BackKeyReleased();
    auto top = popupsStack.back();
    if(top && !top->IgnoreEscapeButton()) top->OnCloseClicked();
}

Ref<PopupController> PopupsManager::Make(const std::string& popupName)
{
    auto path = pathProvider.GetPath(popupName);
    auto object = AddChild(Mould(path), popupsParent);
    auto popup = object->Get<PopupController>();
    if(!popup) {
        object->Destroy();
        throw std::runtime_error(path + " has no controller");
    }
    popup->path = path;
    popup->Hidden.Add(this, &PopupsManager::OnHidden);
    return popup;
}

void PopupsManager::Report(const std::string& popupName)
{
    Logger::LogError(fmt::format("the popup {} can't be shown: {}", popupName, Describe(std::current_exception())), "POPUPS");
    Analytic::SendError("error_show_popup", std::current_exception());
}

Ref<PopupController> PopupsManager::GetCurrentPopup() const { return popupsStack.empty() ? nullptr : popupsStack.back(); }

// ---- Showing

void PopupsManager::Join(Ref<PopupController> popup, PopupMode mode)
{
    if(mode != PopupMode::WaitingInQueue || (!HasPopup() && !isQueueHeld)) return ShowOnTop(popup);
    popup->SetActive(false);
    waitingPopups.push_back(popup);
}

void PopupsManager::ShowOnTop(Ref<PopupController> popup)
{
    popupsStack.push_back(popup);
    popup->SetActive(true);
    lastPopupDepth = popup->SetDepth(lastPopupDepth);
    popup->Show();
}

void PopupsManager::ShowNextWaiting()
{
    while(!waitingPopups.empty() && !HasPopup() && !isQueueHeld) {
        auto next = waitingPopups.front();
        waitingPopups.pop_front();
        if(next) ShowOnTop(next); // one may have gone with its scene
    }
}

void PopupsManager::ReleasePopupsQueue()
{
    isQueueHeld = false;
    ShowNextWaiting();
}

// ---- Hiding

void PopupsManager::HidePopup(Ref<PopupController> popup, bool animate)
{
    if(!popup) return;
    std::erase(popupsStack, popup);
    popup->Hide(animate);
}

void PopupsManager::HideAllPopups(bool animate)
{
    for(auto& popup : std::exchange(waitingPopups, {})) if(popup) popup->Destroy();
    for(auto& popup : std::exchange(popupsStack, {})) if(popup) popup->Hide(animate);
}

void PopupsManager::OnHidden(PopupController* popup)
{
    std::erase(popupsStack, Ref<PopupController>(popup));
    if(!HasPopup()) lastPopupDepth = startPopupDepth;
    PopupHidden(popup);
    ShowNextWaiting();
}

void PopupsManager::EnableCameras(bool isEnable)
{
    for(auto camera : std::vector(cameras)) camera->EnableCamera(isEnable);
}

}
