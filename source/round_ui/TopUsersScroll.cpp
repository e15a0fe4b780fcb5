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
    auto items = grid->GetChildList();
    scroll->CentreOn(items[std::size_t(std::clamp(place, Seen / 2, int(items.size()) - 1 - Seen / 2))], instantly);
}

}
