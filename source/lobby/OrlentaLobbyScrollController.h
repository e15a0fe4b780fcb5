#pragma once
#include "lobby/LobbyScrollController.h"

namespace bingo {

// An arrow button that repeats its click while it is held.
class PressingScrollButton : public Component, public TouchListener {
public:
    Event<> Clicked;

    void OnPress(bool down) override { isPressed = down, timeGone = 0; }
    void OnClick() override { Clicked(); }

protected:
    void Update() override;

private:
    float pressDelay = 0.1f; // seconds between two clicks
    float timeGone = 0;
    bool isPressed = false;

    BOOST_DESCRIBE_CLASS(PressingScrollButton, (Component), (), (), (pressDelay))
};

// The other edition's street. It only shows whole booths: three, or four on a wide screen. It always stops with
// them centred, and never scrolls beyond its ends.
class OrlentaLobbyScrollController : public LobbyScrollController {
protected:
    void OnCreated() override;
    void Span() override;
    void CenterOn(const Ref<Portal>& portal) override;
    void ProcessPortalClick(Portal& portal) override;

private:
    static constexpr float FadingWay = 0.6f; // a booth fades over this part of the distance between two

    int PortalsInView() const;
    void FadeBooths();
    void OnLeftClicked() { Leaf(-1); }
    void OnRightClicked() { Leaf(1); }
    void Leaf(int direction);
    void OnCentred(SceneObject* place); // disables the arrow at the end of the street
    void RestAt(int place, bool instantly);

    Ref<CentreOnChild> centerOnChild; // of the places where the street can stop
    Ref<PressingScrollButton> leftScrollButton, rightScrollButton;
    Vector2 borderAspectRatio{16, 9}; // a wider screen shows four
    int placesCount = 0;

    BOOST_DESCRIBE_CLASS(OrlentaLobbyScrollController, (LobbyScrollController), (), (),
        (centerOnChild, leftScrollButton, rightScrollButton, borderAspectRatio))
};

}
