#pragma once
#include "engine/Template.h"
#include "engine/Widget.h"

namespace bingo {

using namespace engine;

// The row of buttons at the lobby's lower edge. Each button is a child in the template and switches itself on or off, and the
// others move accordingly. A child that only controls a button below it takes up space while that button is active.
class LobbyAdditionalButtons : public Component {
public:
    void Reposition();

protected:
    void LateUpdate() override;

private:
    bool IsThere(const SceneObject& door) const;

    float width = 1900; // for all of them
    Pivot pivot = Pivot::Right; // the point of the row that is at the object's position
    Optional<Widget> bar; // the background; a little wider than the row
    float additionalBarWidth = 60;
    float apart = 240;  // at most; wider buttons take their own width
    std::vector<const SceneObject*> shown;

    BOOST_DESCRIBE_CLASS(LobbyAdditionalButtons, (Component), (), (), (width, apart, pivot, bar, additionalBarWidth))
};

}
