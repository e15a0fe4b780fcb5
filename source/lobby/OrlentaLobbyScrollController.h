#pragma once
#include "lobby/LobbyScrollController.h"

namespace bingo {

// An arrow that can be held: it goes on until it is let go.
class PressingScrollButton : public Component, public TouchListener {
public:
    Event<> Clicked;

    void OnPress(bool down) override { isPressed = down, timeGone = 0; }
    void OnClick() override { Clicked(); }

protected:
    void Update() override;

private:
    float pressDelay = 0.1f; // seconds from one time to the next
    float timeGone = 0;
    bool isPressed = false;

    BOOST_DESCRIBE_CLASS(PressingScrollButton, (Component), (), (), (pressDelay))
};

// The fair's street, seen in full booths: three of them, on a wide screen four. It always comes to rest with a booth in the
// middle, or the gap between two, and never shows more of its ends than there is.
class OrlentaLobbyScrollController : public LobbyScrollController {
protected:
    void OnCreated() override;
    void Span() override;
    void CenterOn(const Ref<Portal>& portal) override;
    void ProcessPortalClick(Portal& portal) override;

private:
    static constexpr float FadingWay = 0.6f; // of the way to the next booth's place

    int PortalsInView() const;
    void FadeBooths();
    void OnLeftClicked() { Leaf(-1); }
    void OnRightClicked() { Leaf(1); }
    void Leaf(int direction);
    void OnCentred(SceneObject* place); // an arrow that leads no further is grey
    void RestAt(int place, bool instantly);

    Ref<CentreOnChild> centerOnChild; // of the places where the street may rest
    Ref<PressingScrollButton> leftScrollButton, rightScrollButton;
    Vector2 borderAspectRatio{16, 9}; // a wider screen shows four
    int placesCount = 0;

    BOOST_DESCRIBE_CLASS(OrlentaLobbyScrollController, (LobbyScrollController), (), (), (centerOnChild, leftScrollButton, rightScrollButton, borderAspectRatio))
};

}
