#pragma once
#include "backend/FriendData.h"
#include "engine/Label.h"
#include "ui/PopupController.h"

namespace bingo {

class AvatarView;
class ProfileCard;
struct PlayerData;

// Another player's card, as far as it is public.
class FriendInfoPopupController : public AnimatedPopupController {
public:
    void Setup(const PlayerData& info, const FriendData& one, bool canRemoveFriend);
    void OnGiveClick();
    void OnRemoveFriendClick() { Remove().Forget(); }

private:
    Task<> Remove();

    FriendData friendData;
    Ref<AvatarView> avatar;
    Ref<Label> userNameLabel, country;
    Ref<ProfileCard> card;
    Ref<SceneObject> removeFriendButton, giveButton;
    BOOST_DESCRIBE_CLASS(FriendInfoPopupController, (AnimatedPopupController), (OnGiveClick, OnRemoveFriendClick), (),
        (avatar, userNameLabel, country, card, removeFriendButton, giveButton))
};
Ref<FriendInfoPopupController> ShowFriendInfoPopup(const PlayerData& info, const FriendData& one, bool canRemoveFriend);

}
