#include "round_ui/TopUsersScroll.h"
#include "content/AvatarView.h"
#include "core/FormatUtility.h"
#include "engine/Class.h"
#include "round/Card.h"

namespace bingo {

REGISTER(TopUsersScroll);

void TopUsersScroll::Initialize(const std::vector<std::shared_ptr<UserData>>& users)
{
    for(std::size_t i = 0; i < users.size(); ++i) {
        auto item = AddChild(itemPrefab, &grid->Owner());
        item->Find("person")->Get<AvatarView>()->Show(users[i]->AvatarUrl, users[i]->FrameUrl, users[i]->Country, users[i]->HasDefaultAvatar);
        item->Find("place")->Get<Label>()->SetText(FormatUtility::PlaceNumber(int(i) + 1));
        item->Find("name")->Get<Label>()->SetText(users[i]->IsPlayer ? "You" : users[i]->Name);
        item->Find("own")->SetActive(users[i]->IsPlayer);
    }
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
