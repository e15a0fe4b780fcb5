#pragma once
#include "engine/Template.h"

namespace bingo {

using namespace engine;

// The available space on the round's screen. The layout is made for 2560 by 1440 units. Longer phones have
// more space at the sides, tablets above and below.
struct RoundFrame {
    Ref<SceneObject> Origin;
    Vector2 More;          // additional space on each side
    bool IsNarrow = false; // all cards are shown at once, so there is less space beside them
};

// The position and size of an object beside the cards, with a second set for narrow cards. Objects
// near an edge of the screen stay near it.
class RoundPlace : public Component {
public:
    void Stand(const RoundFrame& frame);

private:
    Vector2 wide, narrow;
    float wideScale = 1, narrowScale = 1;
    Optional<SceneObject> whenWide, whenNarrow; // parts that are shown in one of the two cases
    BOOST_DESCRIBE_CLASS(RoundPlace, (Component), (), (), (wide, narrow, wideScale, narrowScale, whenWide, whenNarrow))
};

}
