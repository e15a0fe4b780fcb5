#pragma once
#include "engine/Sprite.h"
#include "engine/Template.h"
#include "round/Card.h"

namespace bingo {

// A small card that shows which cells win together.
class PatternView : public Component {
public:
    void Show(const std::vector<GridPosition>& cells);

private:
    float distance = 40;
    std::vector<Ref<Sprite>> cells;
    BOOST_DESCRIBE_CLASS(PatternView, (Component), (), (), (distance))
};

}
