#include "profile/FriendsPopup.h"
#include "analytics/Analytic.h"
#include "backend/FriendsList.h"
#include "backend/PlayFabManager.h"
#include "core/GameContext.h"
#include "engine/Class.h"
#include "profile/AddFriendsPopup.h"
#include "profile/FriendInfoPopup.h"
#include "ui/Awaited.h"
#include "ui/MessagePopup.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(FriendView);
REGISTER(InvitationItemView);
REGISTER(FriendsPopupController);

void FriendView::OnFriendClick() { GetAbove<FriendsPopupController>()->OnFriendClick(Model()); }
void InvitationItemView::OnAcceptClick() { GetAbove<FriendsPopupController>()->OnInvitationAnswered(Model(), true); }
void InvitationItemView::OnDeclineClick() { GetAbove<FriendsPopupController>()->OnInvitationAnswered(Model(), false); }

Ref<FriendsPopupController> ShowFriendsPopup()
{
    return PopupsManager::Instance()->Open<FriendsPopupController>("Friends", PopupMode::Unique, [](auto&) { Analytic::SendEvent("friends_popup"); });
}

void FriendsPopupController::OnCreated()
{
    friends = GameContext::FriendsList;
    friends->FriendAdded.Add(this, &FriendsPopupController::OnFriendAdded);
    friends->FriendRemoved.Add(this, &FriendsPopupController::OnFriendRemoved);
    friends->InvitationAccepted.Add(this, &FriendsPopupController::OnInvitationAccepted);
    friends->InvitationDeclined.Add(this, &FriendsPopupController::OnInvitationDeclined);
    friendsCenter->SetActive(false);
    noFriendsView->SetActive(false);
}

void FriendsPopupController::OnFirstFrame()
{
    AnimatedPopupController::OnFirstFrame();
    Load().Forget();
}

Task<> FriendsPopupController::Load()
{
    if(co_await Awaited(DestroyToken(), friends->UpdateFromServer())) co_return CreateFriends();
    TryShowCheckInternetConnectionPopup(true);
    HideInternal(false);
}

// ---- The lists

void FriendsPopupController::CreateFriends()
{
    friendsCenter->SetActive(friends->HasFriends());
    noFriendsView->SetActive(!friends->HasFriends());
    if(!friends->HasFriends()) return;
    friendsScrollView->Clear();
    invitationsScrollView->Clear();
    friendsScrollView->AddItems(friends->Friends);
    invitationsScrollView->AddItems(friends->Invitations);
    RepositionTable();
    friendsScrollView->ResetScrollView();
}

void FriendsPopupController::RepositionTable()
{
    bool hasInvitations = invitationsScrollView->GetActiveItemsCount() > 0, hasFriends = friendsScrollView->GetActiveItemsCount() > 0;
    invitationsTitle->SetActive(hasInvitations);
    friendsTitle->SetActive(hasInvitations && hasFriends);
    nobodyFound->SetActive(!hasInvitations && !hasFriends);
    clearButton->SetActive(!searchInput->Text().empty());
    friendsTable->Reposition();
    bool scrolls = friendsScrollView->IsContentSizeBiggerViewSize();
    friendsScrollView->EnableScroll(scrolls);
    scrolls ? friendsScrollView->BringIntoBounds() : friendsScrollView->ResetScrollView(); // the list may have become short
}

void FriendsPopupController::OnSearchChanged()
{
    invitationsScrollView->ApplyFilter(searchInput->Text());
    friendsScrollView->ApplyFilter(searchInput->Text());
    RepositionTable();
    friendsScrollView->ResetScrollView();
}

void FriendsPopupController::OnClearClick() { searchInput->SetText(""); }

void FriendsPopupController::OnFriendAdded(const FriendData& one, bool wasThere)
{
    if(wasThere) return;
    if(noFriendsView->IsActiveSelf()) return CreateFriends();
    friendsScrollView->AddItem(one);
    RepositionTable();
}

void FriendsPopupController::ShowRest()
{
    if(friends->HasFriends()) RepositionTable();
    else CreateFriends();
}

void FriendsPopupController::OnFriendRemoved(const FriendData& one)
{
    friendsScrollView->RemoveItem(one);
    ShowRest();
}

void FriendsPopupController::OnInvitationAccepted(const FriendData& one)
{
    invitationsScrollView->RemoveItem(one);
    friendsScrollView->AddItem(one);
    RepositionTable();
}

void FriendsPopupController::OnInvitationDeclined(const FriendData& one)
{
    invitationsScrollView->RemoveItem(one);
    ShowRest();
}

// ---- One of them

Task<> FriendsPopupController::ShowCard(FriendData one)
{
    auto info = co_await Awaited(DestroyToken(), PlayFabManager::Instance()->GetFriendInfo(one.PlayFabId));
    if(!info) {
        TryShowCheckInternetConnectionPopup(true);
        co_return;
    }
    auto known = friends->TryGetFriend(one.PlayFabId);
    ShowFriendInfoPopup(*info, one, known && !known->IsOnlyFacebookFriend());
}

Task<> FriendsPopupController::Answer(FriendData one, bool isAccepted)
{
    auto answer = isAccepted ? friends->AcceptInvitation(one) : friends->DeclineInvitation(one);
    if(co_await Awaited(DestroyToken(), answer)) {
        Analytic::SendEvent("invitation_processed", {{"id", one.PlayFabId}, {"status", isAccepted ? "accepted" : "declined"}});
        co_return;
    }
    TryShowCheckInternetConnectionPopup(true);
    HideInternal(true);
}

void FriendsPopupController::OnAddFriendsClick() { ShowAddFriendsPopup(); }

}
