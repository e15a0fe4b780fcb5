#pragma once
#include "engine/Button.h"
#include "engine/Grid.h"
#include "engine/ProgressBar.h"
#include "engine/ScrollView.h"
#include "engine/Toggle.h"

namespace bingo {

using namespace engine;

// Pages to leaf through: two arrows, and a dot for each page that shows where the player is and takes him there.
class ScrollButtons : public Component {
public:
    void Initialize(Ref<CentreOnChild> newCentring); // once the pages are there; again when they have changed
    int CurrentScrollIndex() const; // 0 before anything is centred; -1 when the centred object is no page
    void CenterImmediately(int index); // at the end of this frame
    void ResetToggle();
    void FixButtons(); // puts the arrows above the pages

protected:
    void OnFirstFrame() override;

private:
    void OnLeftClicked() { CenterOn(CurrentScrollIndex() - 1); }
    void OnRightClicked() { CenterOn(CurrentScrollIndex() + 1); }
    void OnScrollChanged();
    void OnToggleChanged();
    void CenterOn(int pageIndex);
    Routine CenterAtEndOfFrame(int index);
    void MakeToggles();
    void ShowArrows(int index);
    SceneObject& LeftObject() const { return leftButtonObject ? *leftButtonObject : leftButton->Owner(); }
    SceneObject& RightObject() const { return rightButtonObject ? *rightButtonObject : rightButton->Owner(); }

    Ref<Button> leftButton, rightButton;
    Ref<ProgressBar> scrollBar;
    Template<Toggle> toggleTemplate;
    Optional<Grid> togglesParent;
    Optional<SceneObject> leftButtonObject, rightButtonObject; // shown and hidden instead of the buttons themselves
    Optional<CentreOnChild> centring;
    Optional<ScrollView> scrollView; // stands still while there is only one page

    std::vector<Ref<SceneObject>> pages;
    std::vector<Ref<Toggle>> toggles;
    bool ignoresScroll = false, ignoresToggles = false, isInitialised = false;

    BOOST_DESCRIBE_CLASS(ScrollButtons, (Component), (), (), (leftButton, rightButton, scrollBar, toggleTemplate, togglesParent,
        leftButtonObject, rightButtonObject, centring, scrollView))
};

}
