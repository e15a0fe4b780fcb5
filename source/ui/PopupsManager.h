#pragma once
#include "core/Singleton.h"
#include "ui/PopupController.h"
#include "ui/PopupPathProvider.h"
#include <deque>

namespace bingo {

class CameraController;

// Opens every popup of the game, over each other or one after the other. It knows none of them: the operation that shows one
// stands beside its class, `ShowSettingsPopup` in `SettingsPopup.h`, and gives its controller, or nothing when it can't be made
// or now is not the time.
class PopupsManager : public Singleton<PopupsManager> {
    struct AsItIs { void operator()(PopupController&) const {} }; // nothing to set up

public:
    Event<PopupController*> PopupShown, PopupHidden;
    Event<> BackKeyReleased; // and no popup is there to be closed by it: the player wants to leave the place

    // Makes the popup of that name, or finds the open one of a unique kind, lets the caller set it up, and shows it. One
    // that can't be made is a line in the log, and nothing comes back. A loaded template takes the place of the one that ships.
    template<class T, class SetUp = AsItIs> Ref<T> Open(const std::string& popupName, PopupMode mode, const SetUp& setUp = {}, const Mould& loaded = {});
    template<class T, class SetUp> Ref<T> OpenTemplate(const Mould& mould, PopupMode mode, const SetUp& setUp); // a failure is the caller's

    // ---- What is open
    bool HasPopup() const { return bool(GetCurrentPopup()); }
    Ref<PopupController> GetCurrentPopup() const; // the topmost
    template<class T> Ref<T> FindPopup(const std::string& path = "") const; // the lowest
    template<class T> Ref<T> FindOpen(const std::string& popupName) const { return FindPopup<T>(pathProvider.GetPath(popupName)); }
    std::vector<std::string> AllPopups() const { return pathProvider.AllPaths(); }
    XPMode CurrentMode() const { return pathProvider.CurrentMode; }
    void SetCurrentMode(XPMode value) { pathProvider.CurrentMode = value; }

    // ---- Hiding
    void HidePopup(Ref<PopupController> popup, bool animate); // before it was shown, it never will be
    void HideAllPopups(bool animate); // who waits, in the queue or for the game to load, still gets his turn

    // ---- The queue. A popup sleeps there until the one before it has gone. While anybody holds the queue, none comes up
    // that isn't already following another. PopupsQueueHold below does both.
    void HoldPopupsQueue() { ++queueHolders; }
    void ReleasePopupsQueue();

    // ---- The scene behind a full-screen popup
    void RegisterCamera(CameraController* camera) { cameras.push_back(camera); }
    void UnRegisterCamera(CameraController* camera) { std::erase(cameras, camera); }
    void EnableCameras(bool isEnable);

    void OnPopupShow(PopupController* popup) { PopupShown(popup); }

    // ---- Notices. Nobody wants to read of the same trouble again and again, unless he has to know now.
    bool MayTellOf(const std::string& trouble, bool immediately); // true: he is told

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

// Holds the popups' queue for as long as it lives.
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
