#pragma once
#include "engine/Grid.h"
#include "engine/TextInput.h"
#include "profile/FriendsLists.h"
#include "ui/PopupController.h"

namespace bingo {

class FriendsList;

// A friend in the list. A tap opens the friend's card.
class FriendView : public FriendItemView {
public:
    void OnFriendClick();
    BOOST_DESCRIBE_CLASS(FriendView, (FriendItemView), (OnFriendClick), (), ())
};

// Somebody who would like to be a friend.
class InvitationItemView : public FriendView {
public:
    void OnAcceptClick();
    void OnDeclineClick();
    BOOST_DESCRIBE_CLASS(InvitationItemView, (FriendView), (OnAcceptClick, OnDeclineClick), (), ())
};

// The player's friends, and above them the invitations. If there are neither, the popup says how to find friends.
class FriendsPopupController : public AnimatedPopupController {
public:
    void OnAddFriendsClick();
    void OnSearchChanged();
    void OnClearClick();
    void OnFriendClick(const FriendData& one) { ShowCard(one).Forget(); }
    void OnInvitationAnswered(const FriendData& one, bool isAccepted) { Answer(one, isAccepted).Forget(); }

protected:
    void OnCreated() override;
    void OnFirstFrame() override;

private:
    Task<> Load();
    Task<> ShowCard(FriendData one);
    Task<> Answer(FriendData one, bool isAccepted);
    void CreateFriends();
    void RepositionTable();
    void ShowRest(); // after a friend or an invitation is gone
    void OnFriendAdded(const FriendData& one, bool wasThere);
    void OnFriendRemoved(const FriendData& one);
    void OnInvitationAccepted(const FriendData& one);
    void OnInvitationDeclined(const FriendData& one);

    Ref<FriendsList> friends;
    Ref<FriendsScrollView> friendsScrollView, invitationsScrollView;
    Ref<SceneObject> friendsCenter, noFriendsView, invitationsTitle, friendsTitle, nobodyFound, clearButton;
    Ref<Table> friendsTable;
    Ref<TextInput> searchInput;
    BOOST_DESCRIBE_CLASS(FriendsPopupController, (AnimatedPopupController), (OnAddFriendsClick, OnSearchChanged, OnClearClick), (),
        (friendsScrollView, invitationsScrollView, friendsCenter, noFriendsView, invitationsTitle, friendsTitle, nobodyFound, clearButton,
        friendsTable, searchInput))
};
Ref<FriendsPopupController> ShowFriendsPopup();

}
