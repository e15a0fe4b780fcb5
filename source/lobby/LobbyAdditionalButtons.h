#pragma once
#include "engine/Template.h"
#include "engine/Widget.h"

namespace bingo {

using namespace engine;

// The doors at the lobby's lower edge, side by side. A feature's door stands among them in the template and switches itself
// on or off: the others close the gap, or move together. A door that only looks after a button below it has its place while
// that button is there.
class LobbyAdditionalButtons : public Component {
public:
    void Reposition();

protected:
    void LateUpdate() override;

private:
    bool IsThere(const SceneObject& door) const;

    float width = 1900; // for all of them
    Pivot pivot = Pivot::Right; // which end of the row stands at its object's place, or its middle
    Optional<Widget> bar; // as wide as the row, and a little more
    float additionalBarWidth = 60;
    float apart = 240;  // at most. What is broader takes what it needs
    std::vector<const SceneObject*> shown;

    BOOST_DESCRIBE_CLASS(LobbyAdditionalButtons, (Component), (), (), (width, apart, pivot, bar, additionalBarWidth))
};

}
