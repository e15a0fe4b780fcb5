#include "profile/FriendsLists.h"
#include "engine/Class.h"

namespace bingo {

REGISTER(FriendItemView);
REGISTER(FriendItem);
REGISTER(FriendsScrollView);

void FriendItemView::Show(const FriendData& someone)
{
    model = someone;
    levelLabel->SetText(std::to_string(model.Level));
    nameLabel->SetText(model.Name);
    avatar->Show(model.Avatar, model.Frame, model.Country);
    if(facebookIcon) facebookIcon->SetActive(!model.FacebookId.empty());
}

void FriendItemView::Free()
{
    avatar->Show("", "", ""); // the picture needn't load any more
    PoolableObject::Free();
}

void FriendsScrollView::ForEachView(const std::function<void(FriendItemView&)>& visit) const
{
    for(auto& item : Items()) if(auto view = item->View()) visit(*view);
}

}
