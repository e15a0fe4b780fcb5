#pragma once
#include "core/Singleton.h"
#include "ui/PopupController.h"
#include "ui/PopupPathProvider.h"
#include <deque>

namespace bingo {

class CameraController;

// How a popup joins the screen: always a new one; the open one of the same kind again; or a new one that waits until no
// other is open.
enum class PopupMode { Default, Unique, WaitingInQueue };

// Opens every popup of the game, over each other or one after the other. Each feature has a header with the operations
// that open its popups; they come here to make them from their templates and to show them.
class PopupsManager : public Singleton<PopupsManager> {
public:
    Event<PopupController*> PopupShown, PopupHidden;
    Event<> BackKeyReleased; // while no popup is open; an open one is closed by it

    // Makes the popup of that name, lets the caller set it up, and shows it. One that can't be made is a line in the log,
    // and nothing comes back.
    template<class T, class SetUp> Ref<T> Open(const std::string& popupName, PopupMode mode, const SetUp& setUp);

    // ---- What is open
    bool HasPopup() const { return !popupsStack.empty(); }
    Ref<PopupController> GetCurrentPopup() const; // the topmost
    template<class T> Ref<T> FindPopup() const;   // the lowest
    void SetCurrentMode(XPMode value) { pathProvider.CurrentMode = value; }

    // ---- Hiding
    void HidePopup(Ref<PopupController> popup, bool animate);
    void HideAllPopups(bool animate);

    // ---- The queue. While it is held, none comes up by itself.
    void HoldPopupsQueue() { isQueueHeld = true; }
    void ReleasePopupsQueue();

    // ---- The scene behind a full-screen popup
    void RegisterCamera(CameraController* camera) { cameras.push_back(camera); }
    void UnRegisterCamera(CameraController* camera) { std::erase(cameras, camera); }
    void EnableCameras(bool isEnable);

    void OnPopupShow(PopupController* popup) { PopupShown(popup); }

protected:
    void UniqueAwake() override;
    void Update() override;

private:
    Ref<PopupController> Make(const std::string& popupName);
    void Report(const std::string& popupName);
    void Join(Ref<PopupController> popup, PopupMode mode);
    void ShowOnTop(Ref<PopupController> popup);
    void ShowNextWaiting();
    void OnHidden(PopupController* popup);

    Ref<SceneObject> popupsParent;
    int startPopupDepth = 100;
    PopupPathProvider pathProvider;
    std::vector<Ref<PopupController>> popupsStack;
    std::deque<Ref<PopupController>> waitingPopups;
    std::vector<CameraController*> cameras;
    int lastPopupDepth = 0;
    bool isQueueHeld = false;

    BOOST_DESCRIBE_CLASS(PopupsManager, (Component), (), (), (popupsParent, startPopupDepth))
};

// ---------------------------------------------------------------------------------------------

template<class T> Ref<T> PopupsManager::FindPopup() const
{
    for(auto& popup : popupsStack)
        if(auto found = dynamic_cast<T*>(popup.Get())) return found;
    return {};
}

template<class T, class SetUp> Ref<T> PopupsManager::Open(const std::string& popupName, PopupMode mode, const SetUp& setUp)
{
    if(mode == PopupMode::Unique)
        if(auto open = FindPopup<T>()) return open;
    Ref<PopupController> made;
    try {
        made = Make(popupName);
        auto popup = As<T>(made);
        if(!popup) throw std::runtime_error("its template has another controller");
        setUp(*popup);
        Join(made, mode);
        return popup;
    }
    catch(...) {
        if(made) made->Destroy();
        Report(popupName);
        return {};
    }
}

}
