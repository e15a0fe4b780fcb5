#pragma once
#include "engine/Grid.h"
#include "engine/ScrollView.h"
#include "round_ui/TopUsers.h"

namespace bingo {

// All who got a bingo in the round, by place, beginning where the player is. Arrows lead on where they don't fit.
class TopUsersScroll : public Component {
public:
    void Initialize(const std::vector<std::shared_ptr<UserData>>& users);
    void OnLeftClick() { Turn(-Step); }
    void OnRightClick() { Turn(Step); }

private:
    static constexpr int Step = 3, Seen = 5;
    void Turn(int step) { CentreOn(grid->IndexOf(*scroll->CentredObject()) + step, false); }
    void CentreOn(int place, bool instantly); // as far as the row reaches

    Ref<Grid> grid;
    Ref<CentreOnChild> scroll;
    Ref<SceneObject> leftButton, rightButton;
    Template<TopUserItemView> itemPrefab;
    BOOST_DESCRIBE_CLASS(TopUsersScroll, (Component), (OnLeftClick, OnRightClick), (), (grid, scroll, leftButton, rightButton, itemPrefab))
};

}
