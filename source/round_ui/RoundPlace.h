#pragma once
#include "engine/Template.h"

namespace bingo {

using namespace engine;

// The room that there is on the round's screen. It is laid out for a phone, 2560 by 1440 units; a longer phone has more
// beside that, a tablet more above and below.
struct RoundFrame {
    Ref<SceneObject> Origin;
    Vector2 More;          // on each side
    bool IsNarrow = false; // all of many cards stand beside each other
};

// Where a thing stands beside the cards, and where when they are narrow and leave no sides. What stands near an edge keeps
// to it.
class RoundPlace : public Component {
public:
    void Stand(const RoundFrame& frame);

private:
    Vector2 wide, narrow;
    float wideScale = 1, narrowScale = 1;
    Optional<SceneObject> whenWide, whenNarrow; // its looks
    BOOST_DESCRIBE_CLASS(RoundPlace, (Component), (), (), (wide, narrow, wideScale, narrowScale, whenWide, whenNarrow))
};

}
