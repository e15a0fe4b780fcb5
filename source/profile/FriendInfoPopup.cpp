#include "profile/FriendInfoPopup.h"
#include "analytics/Analytic.h"
#include "backend/GiftsList.h"
#include "content/AvatarView.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "engine/Class.h"
#include "model/CountryCodes.h"
#include "model/PlayerData.h"
#include "profile/FriendHelpRequestPopup.h"
#include "profile/ProfileCard.h"
#include "ui/Awaited.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(FriendInfoPopupController);

Ref<FriendInfoPopupController> ShowFriendInfoPopup(const PlayerData& info, const FriendData& one, bool canRemoveFriend)
{
    return PopupsManager::Instance()->Open<FriendInfoPopupController>("FriendInfo", PopupMode::Default,
        [&](auto& popup) { popup.Setup(info, one, canRemoveFriend); });
}

// If a friend's profile is hidden, the card shows what the list of friends knows.
void FriendInfoPopupController::Setup(const PlayerData& info, const FriendData& one, bool canRemoveFriend)
{
    friendData = one;
    auto& personal = info.PersonalData;
    bool isHidden = personal.CurrentName.empty();
    auto data = info;
    if(isHidden) data.Experience.Level = one.Level;
    auto& code = isHidden ? one.Country : personal.CountryCode;
    avatar->Show(isHidden ? one.Avatar : personal.CurrentAvatar,
        isHidden ? one.Frame : GameContext::BingoConfig->FramesConfig.AddressOf(personal.Frame), code);
    userNameLabel->SetText(isHidden ? one.Name : personal.CurrentName);
    country->SetText(CountryCodes::NameOf(code));
    card->Show(data, one.PlayFabId);
    removeFriendButton->SetActive(canRemoveFriend);
    giveButton->SetActive(canRemoveFriend);
    Analytic::SendEvent("friend_info_popup", {{"id", one.PlayFabId}});
}

// Offers the kind of gift that the friend can still get today; chips first.
void FriendInfoPopupController::OnGiveClick()
{
    auto& id = friendData.PlayFabId;
    auto gifts = GameContext::GiftsList;
    bool onlyPowerups = !gifts->CanSendGift(id, GiftMode::Bingos) && gifts->CanSendGift(id, GiftMode::Powerups);
    ShowFriendHelpRequestPopup(friendData, onlyPowerups ? GiftMode::Powerups : GiftMode::Bingos);
}

Task<> FriendInfoPopupController::Remove()
{
    Analytic::SendEvent("unfriend_button", {{"id", friendData.PlayFabId}});
    co_await Awaited(DestroyToken(), GameContext::FriendsList->RemoveFriend(friendData));
    HideInternal(true);
}

}
