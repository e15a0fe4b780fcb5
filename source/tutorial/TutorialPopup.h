#pragma once
#include "engine/Collider.h"
#include "engine/Label.h"
#include "engine/ScrollView.h"
#include "engine/Screen.h"
#include "tutorial/TutorialStep.h"
#include "ui/PopupController.h"

namespace bingo {

// Darkens the whole screen except for what the owl speaks of. Only one thing in the lit area can be touched.
class TutorialWidgetBlocker : public Widget {
public:
    void SetHole(const Rect& lit, const Rect& open); // in local coordinates: the lit area, and the part of it that can be touched
    void Shut() { SetHole(hole, {}); } // the area stays lit

protected:
    void OnCreated() override;
    void Fill(Mesh& mesh) override;

private:
    std::vector<Ref<Collider>> sides; // around the hole: left, right, above, below
    Rect hole;
    Held<Texture> light;

    BOOST_DESCRIBE_CLASS(TutorialWidgetBlocker, (Widget), (), (), (sides))
};

// The owl's words beside the thing that they are about, and its wing, which points there. Both follow the thing when it moves.
class TutorialPopup : public AnimatedPopupController {
public:
    TutorialPopup() { ignoreEscapeButton = true; }
    // destination: where a drag ends.
    void Setup(const TutorialStep& step, const std::string& words, Ref<SceneObject> target, Ref<SceneObject> destination);
    void Follow() { Close(true); } // the player has done what the step asks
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
    Ref<Widget> alertRootObject; // the words and the portrait
    Ref<SceneObject> portrait;
    Ref<SceneObject> cursor;     // the wing; its position is its tip
    Ref<Label> text;
    Ref<SceneObject> goOnButton; // for steps with nothing else to tap

    Ref<SceneObject> magicBall;  // under the wing while it shows a drag

    Ref<SceneObject> target, destination, lit;
    Ref<ScrollView> street; // around the target: a swipe must not move the target away
    Rect place; // of the target, when last checked
    TutorialStep::Direction side{};
    TutorialStep::Gesture gesture{};
    bool wasFollowed = false;

    BOOST_DESCRIBE_CLASS(TutorialPopup, (AnimatedPopupController), (Follow), (),
        (widgetBlocker, alertRootObject, portrait, cursor, text, goOnButton, magicBall))
};
Ref<TutorialPopup> GetTutorialPopup(const TutorialStep& step, const std::string& words, Ref<SceneObject> target, Ref<SceneObject> destination);

}
