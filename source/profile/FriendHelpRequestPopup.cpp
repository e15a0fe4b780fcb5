#include "profile/FriendHelpRequestPopup.h"
#include "analytics/Analytic.h"
#include "backend/GiftsList.h"
#include "content/AvatarView.h"
#include "core/GameContext.h"
#include "core/SocialConfig.h"
#include "core/TimeManager.h"
#include "engine/Class.h"
#include "model/Player.h"
#include "model/RewardUtility.h"
#include "ui/Awaited.h"
#include "ui/MessagePopup.h"
#include "ui/NotificationMessage.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(FriendHelpRequestPopupController);

Ref<FriendHelpRequestPopupController> ShowFriendHelpRequestPopup(const FriendData& one, GiftMode mode)
{
    return PopupsManager::Instance()->Open<FriendHelpRequestPopupController>("FriendHelpRequest", PopupMode::Unique, [&](auto& popup) {
        popup.Setup(one, mode);
        Analytic::SendEvent("friend_help_request");
    });
}

void FriendHelpRequestPopupController::Setup(const FriendData& one, GiftMode mode)
{
    friendData = one;
    giftMode = mode;
    avatar->Show(one.Avatar, one.Frame, one.Country);
    if(!one.Name.empty()) userNameLabel->SetText(one.Name);
    auto& config = GiftsList::Config();
    auto& reward = GameContext::GiftsList->RewardOf(mode);
    textLabel->SetText(RewardUtility::ReplaceReward(mode == GiftMode::Bingos ? config.FriendHelpRequestBingosText
        : config.FriendHelpRequestPowerupsText, reward));
    rewardView->Initialize(reward);
}

void FriendHelpRequestPopupController::OnFirstFrame()
{
    AnimatedPopupController::OnFirstFrame();
    timerController = New<TimerController>(buttonDisabledState, buttonEnabledState, timerLabel, this, TimeManager::Instance());
    timerController->SetTime(GameContext::GiftsList->GetNextSendTime(friendData.PlayFabId, giftMode));
}

Task<> FriendHelpRequestPopupController::Send()
{
    if(!GameContext::GiftsList->CanSendGift(friendData.PlayFabId, giftMode) || std::exchange(isSending, true)) co_return;
    GiftsList::SendingGiftsParams gift{giftMode, {friendData.PlayFabId}, Player::Instance()->PersonalData().CurrentName};
    if(co_await Awaited(DestroyToken(), GameContext::GiftsList->SendGifts(gift))) {
        ShowNotificationMessage("Gift has been sent", "HeartGift");
        Analytic::SendEvent(giftMode == GiftMode::Bingos ? "gift_bingos_help" : "gift_boosters_help", {{"friend_id", friendData.PlayFabId}});
    } else TryShowCheckInternetConnectionPopup(true);
    HideInternal(true);
}

}
