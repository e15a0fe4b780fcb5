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
    if(isLong) scroll->CentreOn(grid->GetChildList()[Seen / 2], true);
}

void TopUsersScroll::Turn(int step)
{
    auto items = grid->GetChildList();
    auto centred = std::ranges::find(items, scroll->CentredObject());
    int now = centred == items.end() ? Seen / 2 : int(centred - items.begin());
    scroll->CentreOn(items[std::size_t(std::clamp(now + step, Seen / 2, int(items.size()) - 1 - Seen / 2))]);
}

}
