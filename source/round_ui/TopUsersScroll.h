#pragma once
#include "engine/Grid.h"
#include "engine/ScrollView.h"
#include "round_ui/TopUsers.h"

namespace bingo {

// Everybody who got a bingo in the round, by place, scrolled to the player. Arrows lead to the others if they don't all fit.
class TopUsersScroll : public Component {
public:
    void Initialize(const std::vector<std::shared_ptr<UserData>>& users);
    void OnLeftClick() { Turn(-Step); }
    void OnRightClick() { Turn(Step); }

protected:
    void OnCreated() override { scroll->Centred.Add(this, &TopUsersScroll::OnCentred); }

private:
    static constexpr int Step = 3, Seen = 5;
    void Turn(int step) { CentreOn(grid->IndexOf(*scroll->CentredObject()) + step, false); }
    void CentreOn(int place, bool instantly); // limited to the ends of the row
    void OnCentred(SceneObject* person);
    int Limited(int place) const;

    Ref<Grid> grid;
    Ref<CentreOnChild> scroll;
    Ref<SceneObject> leftButton, rightButton;
    Template<TopUserItemView> itemPrefab;
    BOOST_DESCRIBE_CLASS(TopUsersScroll, (Component), (OnLeftClick, OnRightClick), (), (grid, scroll, leftButton, rightButton, itemPrefab))
};

}
