#pragma once
#include "engine/Animator.h"
#include "engine/Template.h"

namespace bingo {

using namespace engine;

class PopupView;

// How a popup joins the screen: always a new one; the open one of the same kind again; or a new one that waits its turn in
// the queue. While the game loads, all but those on the layer "LoadingScreen" wait until it has.
enum class PopupMode { Default, Unique, WaitingInQueue };

// Drives one popup, from its template to the answer that its opener reads after Hidden. Features open popups
// through the PopupsManager: it makes them, gives them their depths, shows and hides them.
class PopupController : public Component {
public:
    Event<PopupController*> Hidden; // its object is about to go; its fields stay readable

    bool IgnoreEscapeButton() const { return ignoreEscapeButton; }
    const std::string& Path() const { return path; } // what it was opened as
    int Layer() const { return layer; }
    Ref<PopupView> View() const;

    virtual void Show();
    virtual void Hide(bool animate);
    virtual int SetDepth(int depth); // returns the next free one; a popup with content above its widgets returns more
    void HideInternal(bool animate); // off the popups' stack, too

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

// A popup that comes and goes with its animation controller's "show".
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

    bool fullScreen = false; // the scene behind it isn't drawn once it has appeared
    bool isShowing = false;
    RoutineHandle showRoutine;
    mutable Ref<Animator> animator;

    BOOST_DESCRIBE_CLASS(AnimatedPopupController, (PopupController), (OnAppearAnimationFinished, OnDisappearAnimationFinished), (), (fullScreen))
};

}
