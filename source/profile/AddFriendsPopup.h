#pragma once
#include "engine/TextInput.h"
#include "profile/FriendsLists.h"
#include "ui/PopupController.h"

namespace bingo {

class FriendsList;

// Finds other players by their user ID, which stands on their cards, and asks them to be friends.
class AddFriendsPopupController : public AnimatedPopupController {
public:
    void OnSearchClick() { Search().Forget(); }
    void OnAddClick() { Add().Forget(); }
    void OnInputChanged();
    void OnCopyClick();
    void OnInviteClick(); // over the social network

protected:
    void OnCreated() override;

private:
    Task<> Search();
    Task<> Add();
    void ShowFriendData(const FriendData& someone);
    void ShowError(const std::string& text);
    void ShowMessage();

    Ref<FriendsList> friends;
    Ref<TextInput> newFriendInput;
    Ref<FriendItemView> friendPreview;
    Ref<Label> playfabIdLabel, messageLabel, errorMessageLabel, powerupsRewardLabel;
    Ref<SceneObject> facebookButton;
    BOOST_DESCRIBE_CLASS(AddFriendsPopupController, (AnimatedPopupController),
        (OnSearchClick, OnAddClick, OnInputChanged, OnCopyClick, OnInviteClick), (),
        (newFriendInput, friendPreview, playfabIdLabel, messageLabel, errorMessageLabel, powerupsRewardLabel, facebookButton))
};
Ref<AddFriendsPopupController> ShowAddFriendsPopup();

}
