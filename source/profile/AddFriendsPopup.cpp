#include "profile/AddFriendsPopup.h"
#include "analytics/Analytic.h"
#include "backend/FacebookManager.h"
#include "backend/FriendsList.h"
#include "backend/PlayFabManager.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "engine/Class.h"
#include "engine/Platform.h"
#include "model/RewardUtility.h"
#include "ui/Awaited.h"
#include "ui/MessagePopup.h"
#include "ui/NotificationMessage.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(AddFriendsPopupController);

namespace {

constexpr auto OwnUserIdError = "Oopsie, looks like you just entered your own User ID. Make sure to ask your friend for their User ID instead.";
constexpr auto EmptyUserIdError = "Find players with their User ID. Once found, you can send them a request and add them as friends.";
constexpr auto WrongUserIdError = "We didn’t find the player with the User ID you entered. Please check the User ID.";
constexpr auto AlreadyFriendsError = "You are already friends.";

}

Ref<AddFriendsPopupController> ShowAddFriendsPopup()
{
    return PopupsManager::Instance()->Open<AddFriendsPopupController>("AddFriends", PopupMode::Unique,
        [](auto&) { Analytic::SendEvent("add_friends_popup"); });
}

void AddFriendsPopupController::OnCreated()
{
    friends = GameContext::FriendsList;
    playfabIdLabel->SetText(PlayFabManager::Instance()->PlayFabId());
    facebookButton->SetActive(FacebookManager::IsAvailable());
    powerupsRewardLabel->SetText(std::to_string(RewardUtility::GetPowerupsCount(GameContext::BingoConfig->SocialConfig.InviteFriendReward)));
    friendPreview->SetActive(false);
    ShowMessage();
}

// ---- What he reads

void AddFriendsPopupController::ShowError(const std::string& text)
{
    newFriendInput->SetText("");
    friendPreview->SetActive(false);
    messageLabel->SetActive(false);
    errorMessageLabel->SetActive(true);
    errorMessageLabel->SetText(text);
}

void AddFriendsPopupController::ShowMessage()
{
    messageLabel->SetActive(!friendPreview->Owner().IsActiveSelf());
    errorMessageLabel->SetActive(false);
}

void AddFriendsPopupController::OnInputChanged() { if(errorMessageLabel->Owner().IsActiveSelf()) ShowMessage(); }

void AddFriendsPopupController::ShowFriendData(const FriendData& someone)
{
    friendPreview->SetActive(true);
    friendPreview->Show(someone);
    ShowMessage();
}

// ---- Finding

Task<> AddFriendsPopupController::Search()
{
    newFriendInput->Leave();
    auto id = FriendsList::NormalizePlayfabId(newFriendInput->Text());
    auto refuse = [&](const char* error, const char* text) {
        Dictionary about{{"error", error}};
        if(std::string_view(error) == "wrong_user_id") about["id"] = id;
        Analytic::SendEvent("search_friend_error", about);
        ShowError(text);
    };
    if(id.empty()) co_return refuse("empty_id", EmptyUserIdError);
    if(id == PlayFabManager::Instance()->PlayFabId()) co_return refuse("own_user_id", OwnUserIdError);
    if(friends->TryGetFriend(id)) co_return refuse("already_friends", AlreadyFriendsError);

    auto answer = co_await Awaited(DestroyToken(), friends->LoadPlayerProfile(id));
    if(answer.Friend) {
        Analytic::SendEvent("search_friend", {{"id", id}});
        co_return ShowFriendData(*answer.Friend);
    }
    if(answer.IsWrongUserId) co_return refuse("wrong_user_id", WrongUserIdError);
    TryShowCheckInternetConnectionPopup(true);
}

Task<> AddFriendsPopupController::Add()
{
    bool hasAsked = friends->TryGetInvitationFriend(friendPreview->Model().PlayFabId); // then this accepts the invitation
    auto answer = co_await Awaited(DestroyToken(), friends->AddFriend(friendPreview->Model()));
    if(answer.IsAdded) {
        friendPreview->SetActive(false);
        newFriendInput->SetText("");
        ShowMessage();
        ShowNotificationMessage("Friend added");
        co_return;
    }
    if(hasAsked) co_return;
    Dictionary about;
    if(answer.ErrorCode) about["error"] = *answer.ErrorCode;
    Analytic::SendEvent("add_friend_error", about);
    if(answer.ErrorCode == int(GameServer::Error::AlreadyFriends)) ShowError(AlreadyFriendsError);
}

// ---- Being found

void AddFriendsPopupController::OnCopyClick()
{
    engine::Platform::CopyText(PlayFabManager::Instance()->PlayFabId());
    ShowNotificationMessage("Copied");
}

void AddFriendsPopupController::OnInviteClick()
{
    Analytic::SendEvent("facebook_invite_button");
    FacebookManager::Invite(GameContext::BingoConfig->SocialConfig.FacebookInviteMessage, {PlayFabManager::Instance()->PlayFabId()});
}

}
