#pragma once
#include "core/Singleton.h"
#include "engine/Class.h"

namespace bingo {

class ApplicationConfig;
struct TimeOutEvents;

// Covers the game as long as any source holds it. Popups wait until it is hidden.
// It also has the login's splash, and the view that blocks all touches during a short request.
class LoadingScreen : public Singleton<LoadingScreen> {
public:
    Event<> Shown, Hidden;

    // The sources are "SCENE_LOADER", "PLAY_FAB", "RECREATE_PORTALS" and "DELETE_ACCOUNT".
    static void Show(const std::string& source);
    static void Hide(const std::string& source);

    void ShowPopupSplash() { popupView->SetActive(true); }
    void HidePopupSplash() { popupView->SetActive(false); }
    void ShowWaitView(); // calls aren't counted
    void HideWaitView();

    void SetConfig(const ApplicationConfig& config);
    bool IsShowing() const { return isShowing; }
    double StartShowingTime() const { return startShowingTime; } // game time

protected:
    void UniqueAwake() override;

private:
    void ShowInternal(const std::string& source);
    void HideInternal(const std::string& source);
    Routine SendTimeOutEvents(std::vector<TimeOutEvents> events);

    Ref<SceneObject> view, waitView, popupView;
    bool isShowing = true; // from the start of the game, until the first source lets go
    double startShowingTime = 0;
    std::vector<std::string> sources;
    std::vector<TimeOutEvents> timeOutEvents;
    RoutineHandle timeOutRoutine;

    BOOST_DESCRIBE_CLASS(LoadingScreen, (Singleton<LoadingScreen>), (), (), (view, waitView, popupView))
};

// Shows the player that he has to wait, as long as this object exists.
class WaitView {
public:
    WaitView() { if(auto loading = LoadingScreen::Instance()) loading->ShowWaitView(); }
    ~WaitView() { if(auto loading = LoadingScreen::Instance()) loading->HideWaitView(); }
    WaitView(const WaitView&) = delete;
    WaitView& operator=(const WaitView&) = delete;
};

}
