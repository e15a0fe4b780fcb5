#pragma once
#include "core/Singleton.h"
#include "ui/PopupController.h"
#include "ui/PopupPathProvider.h"
#include <deque>

namespace bingo {

class CameraController;

// Opens every popup of the game, on top of each other or one after the other. It knows none of them: each has a function of its
// own beside its class, such as `ShowSettingsPopup` in `SettingsPopup.h`. That function returns the controller, or null when the
// popup can't be shown now.
class PopupsManager : public Singleton<PopupsManager> {
    struct AsItIs { void operator()(PopupController&) const {} }; // nothing to set up

public:
    Event<PopupController*> PopupShown, PopupHidden;
    Event<> BackKeyReleased; // while no popup is open: the player wants to leave the place

    // Makes the popup of that name, or finds the open one if it is unique, lets the caller set it up, and shows it. On a failure
    // it logs the reason and returns null. A loaded template replaces the one that ships.
    template<class T, class SetUp = AsItIs> Ref<T> Open(const std::string& popupName, PopupMode mode, const SetUp& setUp = {},
        const Mould& loaded = {});
    // The same for a template. Throws when it fails.
    template<class T, class SetUp> Ref<T> OpenTemplate(const Mould& mould, PopupMode mode, const SetUp& setUp);

    // ---- What is open
    bool HasPopup() const { return bool(GetCurrentPopup()); }
    Ref<PopupController> GetCurrentPopup() const; // the topmost
    Task<> AllClosed(CancelToken token) const; // waits until nothing is open, and nothing has followed at once
    template<class T> Ref<T> FindPopup(const std::string& path = "") const; // the lowest
    template<class T> Ref<T> FindOpen(const std::string& popupName) const { return FindPopup<T>(pathProvider.GetPath(popupName)); }
    std::vector<std::string> AllPopups() const { return pathProvider.AllPaths(); }
    XPMode CurrentMode() const { return pathProvider.CurrentMode; }
    void SetCurrentMode(XPMode value) { pathProvider.CurrentMode = value; }

    // ---- Hiding
    void HidePopup(Ref<PopupController> popup, bool animate); // one that still waits never appears
    void HideAllPopups(bool animate); // popups that still wait, in the queue or for the loading screen, appear later

    // ---- The queue. A popup waits there until the one before it has closed. While the queue is held, a popup appears only if it
    // follows another one from the queue. PopupsQueueHold below holds and releases it.
    void HoldPopupsQueue() { ++queueHolders; }
    void ReleasePopupsQueue();

    // ---- The scene behind a full-screen popup
    void RegisterCamera(CameraController* camera) { cameras.push_back(camera); }
    void UnRegisterCamera(CameraController* camera) { std::erase(cameras, camera); }
    void EnableCameras(bool isEnable);

    void OnPopupShow(PopupController* popup) { PopupShown(popup); }

    // ---- Notices. The same trouble is reported only now and then, unless the player has to know at once
    bool MayTellOf(const std::string& trouble, bool immediately); // true: report it

protected:
    void UniqueAwake() override;
    void OnFirstFrame() override;

private:
    Ref<PopupController> Make(const Mould& mould);
    void Report(const std::string& popupName);
    void OnBackKey();
    void Join(Ref<PopupController> popup, PopupMode mode);
    void ShowOnTop(Ref<PopupController> popup);
    void ShowNextWaiting();
    void OnLoadingScreenHidden();
    void OnHidden(PopupController* popup);

    Ref<SceneObject> popupsParent;
    int startPopupDepth = 100;
    PopupPathProvider pathProvider;
    std::vector<Ref<PopupController>> popupsStack;
    std::deque<Ref<PopupController>> waitingPopups;
    Ref<PopupController> shownFromQueue;
    std::vector<Ref<PopupController>> coveredPopups; // on the stack, asleep until the game has loaded
    std::vector<CameraController*> cameras;
    int lastPopupDepth = 0;
    int queueHolders = 0;
    std::map<std::string, double> lastNotices; // by the trouble, in game time

    BOOST_DESCRIBE_CLASS(PopupsManager, (Component), (), (), (popupsParent, startPopupDepth))
};

// Holds the popups' queue as long as this object exists.
class PopupsQueueHold {
public:
    PopupsQueueHold() : popups(PopupsManager::Instance()) { if(popups) popups->HoldPopupsQueue(); }
    ~PopupsQueueHold() { if(popups) popups->ReleasePopupsQueue(); }
    PopupsQueueHold(const PopupsQueueHold&) = delete;
    PopupsQueueHold& operator=(const PopupsQueueHold&) = delete;

private:
    Ref<PopupsManager> popups;
};

// ---------------------------------------------------------------------------------------------

template<class T> Ref<T> PopupsManager::FindPopup(const std::string& path) const
{
    for(auto& popup : popupsStack)
        if(auto found = dynamic_cast<T*>(popup.Get()); found && (path.empty() || found->Path() == path)) return found;
    return {};
}

template<class T, class SetUp> Ref<T> PopupsManager::Open(const std::string& popupName, PopupMode mode, const SetUp& setUp, const Mould& loaded)
{
    try { return OpenTemplate<T>(loaded ? loaded : Mould(pathProvider.GetPath(popupName)), mode, setUp); }
    catch(...) { Report(popupName); }
    return {};
}

template<class T, class SetUp> Ref<T> PopupsManager::OpenTemplate(const Mould& mould, PopupMode mode, const SetUp& setUp)
{
    if(auto open = mode == PopupMode::Unique ? FindPopup<T>(mould.Path()) : nullptr) {
        setUp(*open);
        return open;
    }
    auto made = Make(mould);
    try {
        auto popup = As<T>(made);
        if(!popup) throw std::runtime_error("its template has another controller");
        setUp(*popup);
        Join(made, mode);
        return popup;
    }
    catch(...) {
        made->Destroy();
        throw;
    }
}

}
