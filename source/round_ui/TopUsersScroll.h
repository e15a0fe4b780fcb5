#pragma once
#include "engine/Label.h"
#include "engine/Grid.h"
#include "engine/ScrollView.h"
#include "engine/Sprite.h"

namespace bingo {

using namespace engine;

struct UserData;

// All who got a bingo in the round, by place. Arrows lead on where they don't fit.
class TopUsersScroll : public Component {
public:
    void Initialize(const std::vector<std::shared_ptr<UserData>>& users);
    void OnLeftClick() { Turn(-Step); }
    void OnRightClick() { Turn(Step); }

private:
    static constexpr int Step = 3, Seen = 5;
    void Turn(int step);

    Ref<Grid> grid;
    Ref<CentreOnChild> scroll;
    Ref<SceneObject> leftButton, rightButton;
    Template<> itemPrefab;
    BOOST_DESCRIBE_CLASS(TopUsersScroll, (Component), (OnLeftClick, OnRightClick), (), (grid, scroll, leftButton, rightButton, itemPrefab))
};

}
