#pragma once
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "round/Card.h"

namespace bingo {

struct SpecialPattern;

// A small card that shows which cells win together, and how often the player has won with them.
class PatternView : public Component {
public:
    void Initialize(const SpecialPattern& pattern);
    void Show(const std::vector<GridPosition>& pattern);
    void SetProgress(int count, int maxCount);

private:
    float distance = 40;
    Optional<Label> progressLabel;
    Optional<SceneObject> completedCheckmark;
    std::vector<Ref<Sprite>> cells;
    BOOST_DESCRIBE_CLASS(PatternView, (Component), (), (), (distance, progressLabel, completedCheckmark))
};

}
