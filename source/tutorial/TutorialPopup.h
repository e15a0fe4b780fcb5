#pragma once
#include "engine/Collider.h"
#include "engine/Label.h"
#include "engine/ScrollView.h"
#include "engine/Screen.h"
#include "tutorial/TutorialStep.h"
#include "ui/PopupController.h"

namespace bingo {

// Night over the whole screen but for what the owl speaks of. Of that, one thing can be touched.
class TutorialWidgetBlocker : public Widget {
public:
    void SetHole(const Rect& lit, const Rect& open); // in its own space: what shines, and what of it can be touched
    void Shut() { SetHole(hole, {}); }               // it still shines

protected:
    void OnCreated() override;
    void Fill(Mesh& mesh) override;

private:
    std::vector<Ref<Collider>> sides; // around the hole: left, right, above, below
    Rect hole;
    Held<Texture> light;

    BOOST_DESCRIBE_CLASS(TutorialWidgetBlocker, (Widget), (), (), (sides))
};

// The owl's words beside the thing that they are about, and its wing, which points there. Both follow it wherever it goes.
class TutorialPopup : public AnimatedPopupController {
public:
    TutorialPopup() { ignoreEscapeButton = true; }
    void Setup(const TutorialStep& step, const std::string& words, Ref<SceneObject> target, Ref<SceneObject> destination); // of a drag
    void Follow() { Close(true); } // he has dragged it there, or seen it
    bool WasFollowed() const { return wasFollowed; } // else the target has gone
    void OnAppearAnimationFinished() override { engine::screen.Touched.Add(this, &TutorialPopup::OnTouched); }

protected:
    void OnCreated() override;
    void Update() override;
    void OnDestroyed() override { if(street) street->SetHeldStill(false); }

private:
    void Close(bool follows);
    void OnObjectClicked(SceneObject* object);
    void OnTouched();
    Rect SeenRect(const Rect& inWorld) const;
    void Point();
    void ShowTheWay();
    void PlaceWords(const Rect& shown, const Rect& pointedAt);

    Ref<TutorialWidgetBlocker> widgetBlocker;
    Ref<Widget> alertRootObject; // the words, and who says them
    Ref<SceneObject> portrait;
    Ref<SceneObject> cursor;     // its tip is its place
    Ref<Label> text;
    Ref<SceneObject> goOnButton; // where nothing else is to be tapped

    Ref<SceneObject> magicBall;  // in its hand, when it shows a drag

    Ref<SceneObject> target, destination, lit;
    Ref<ScrollView> street; // in which the target lies: a swipe must not carry it away
    Rect place; // of the target, when last looked at
    TutorialStep::Direction side{};
    TutorialStep::Gesture gesture{};
    bool wasFollowed = false;

    BOOST_DESCRIBE_CLASS(TutorialPopup, (AnimatedPopupController), (Follow), (), (widgetBlocker, alertRootObject, portrait, cursor, text, goOnButton, magicBall))
};
Ref<TutorialPopup> GetTutorialPopup(const TutorialStep& step, const std::string& words, Ref<SceneObject> target, Ref<SceneObject> destination);

}
