#include "round_ui/TopUsersScroll.h"
#include "engine/Class.h"
#include "round/Card.h"

namespace bingo {

REGISTER(TopUsersScroll);

void TopUsersScroll::Initialize(const std::vector<std::shared_ptr<UserData>>& users)
{
    for(int i = 0; i < int(users.size()); ++i) AddChild(itemPrefab, &grid->Owner())->Initialize(*users[std::size_t(i)], i + 1);
    grid->Reposition();
    bool isLong = int(users.size()) > Seen;
    leftButton->SetActive(isLong);
    rightButton->SetActive(isLong);
    scroll->GetScrollView()->SetEnabled(isLong);
    auto own = std::ranges::find_if(users, [](auto& user) { return user->IsPlayer; });
    if(isLong) CentreOn(own == users.end() ? 0 : int(own - users.begin()), true);
}

void TopUsersScroll::CentreOn(int place, bool instantly)
{
    scroll->CentreOn(grid->GetChildList()[std::size_t(Limited(place))], instantly);
}

// A drag can put somebody from the row's ends into the middle. The row then comes back, so that no place in it stays empty.
void TopUsersScroll::OnCentred(SceneObject* person)
{
    int place = grid->IndexOf(*person);
    if(place != Limited(place)) CentreOn(place, false);
}

int TopUsersScroll::Limited(int place) const { return std::clamp(place, Seen / 2, int(grid->GetChildList().size()) - 1 - Seen / 2); }

}
