#pragma once
#include "engine/Animator.h"
#include "engine/Template.h"

namespace bingo {

using namespace engine;

class PopupView;

// Default opens a new popup, Unique reuses the open one of the same kind, and WaitingInQueue puts a new one into the queue.
// While the loading screen is up, only popups on the layer "LoadingScreen" appear; the others wait.
enum class PopupMode { Default, Unique, WaitingInQueue };

// Drives one popup, from its template to the answer that its opener reads after Hidden. Features open popups
// through the PopupsManager, which makes them, gives them their depths, shows and hides them.
class PopupController : public Component {
public:
    Event<PopupController*> Hidden; // its object is about to go; its fields stay readable

    bool IgnoreEscapeButton() const { return ignoreEscapeButton; }
    const std::string& Path() const { return path; } // of its template
    int Layer() const { return layer; }
    Ref<PopupView> View() const;

    virtual void Show();
    virtual void Hide(bool animate);
    virtual int SetDepth(int depth); // returns the next free one; a popup with content above its widgets returns more
    void HideInternal(bool animate); // also takes it off the stack of open popups

protected:
    void OnFirstFrame() override;
    virtual void OnCloseClicked();
    virtual void OnHidden();

    bool ignoreEscapeButton = false;
    bool leavesBackKey = false; // to what is below

private:
    friend class PopupsManager;

    std::string path;
    int layer = 0;
    mutable Ref<PopupView> view;

    BOOST_DESCRIBE_CLASS(PopupController, (Component), (), (ignoreEscapeButton), ())
};

// A popup that appears and disappears by the parameter "show" of its animation controller.
class AnimatedPopupController : public PopupController {
public:
    Event<AnimatedPopupController*> StartHiding; // before it disappears

    void Show() override;
    void Hide(bool animate) override;
    bool IsShowing() const { return isShowing; }

    virtual void OnAppearAnimationFinished() {}
    virtual void OnDisappearAnimationFinished();

protected:
    Ref<Animator> GetAnimator() const;

private:
    Routine ShowFullScreen();

    bool fullScreen = false; // the scene behind it isn't drawn once the popup has appeared
    bool isShowing = false;
    RoutineHandle showRoutine;
    mutable Ref<Animator> animator;

    BOOST_DESCRIBE_CLASS(AnimatedPopupController, (PopupController), (OnAppearAnimationFinished, OnDisappearAnimationFinished), (), (fullScreen))
};

}
