/*
 * Lets the player send gifts to chosen friends, or copy a text that asks for some. Load fills the
 * list from the server. The chosen ids live in the tab's set, not in the rows, so they outlast any
 * view. UpdateFriendsView redraws the rows and the send button from that set after a tap, a change
 * of mode or a new friend, and Watch repeats it each second for the countdowns. A failed request
 * ends in the popup's OnError, which closes it.
 */
#include "profile/SendingGiftsTab.h"
#include "analytics/Analytic.h"
#include "backend/PlayFabManager.h"
#include "core/FormatUtility.h"
#include "core/GameContext.h"
#include "core/SocialConfig.h"
#include "core/TimeManager.h"
#include "engine/Class.h"
#include "engine/Platform.h"
#include "model/Player.h"
#include "profile/AddFriendsPopup.h"
#include "profile/GiftsPopup.h"
#include "ui/Awaited.h"
#include "ui/NotificationMessage.h"

namespace bingo {

REGISTER(SendingGiftItemView);
REGISTER(SendingGiftsTabController);
REGISTER(RequestingGiftsTabController);

// ---- A friend

void SendingGiftItemView::Show(const FriendData& someone)
{
    FriendItemView::Show(someone);
    UpdateState();
}

void SendingGiftItemView::UpdateState()
{
    auto tab = GetAbove<SendingGiftsTabController>();
    // The wait depends on the friend and on the kind of gift, so a change of mode can free a row
    // or block it. At exactly 0 the friend is free again.
    auto left = GameContext::GiftsList->GetNextSendTime(Model().PlayFabId, tab->CurrentMode()) - TimeManager::UnixTime();
    bool isCooling = left > 0;
    checkbox->SetActive(!isCooling);
    checkbox->SetPicture(tab->IsSelected(Model().PlayFabId) ? "checkbox_on" : "checkbox_off");
    coolDownTimerLabel->SetActive(isCooling);
    if(isCooling) coolDownTimerLabel->SetText(FormatUtility::FormatToTime(left, FormatUtility::TimeFormat::HMS));
    avatar->SetEffect(isCooling ? Effect::CoolDown : Effect::None);
}

void SendingGiftItemView::OnRowClick()
{
    auto tab = GetAbove<SendingGiftsTabController>();
    // UpdateState hides the checkbox during the wait, and a row without it ignores taps.
    if(!checkbox->Owner().IsActiveSelf()) return;
    tab->Select(Model().PlayFabId, !tab->IsSelected(Model().PlayFabId));
}

// ---- All of them

void SendingGiftsTabController::OnCreated()
{
    friends = GameContext::FriendsList;
    gifts = GameContext::GiftsList;
    friends->FriendAdded.Add(this, &SendingGiftsTabController::OnFriendAdded);
    friends->InvitationAccepted.Add(this, &SendingGiftsTabController::AddFriend);
    gifts->GiftsSent.Add(this, &SendingGiftsTabController::OnGiftsSent);
    noFriendsView->SetActive(false);
}

Task<> SendingGiftsTabController::Load()
{
    if(!co_await Awaited(DestroyToken(), friends->UpdateFromServer())) co_return GetAbove<GiftsPopupController>()->OnError();
    giftsScrollView->AddItems(friends->Friends);
    // From now on an empty list means that there are no friends, not that they are still to come,
    // and AddFriend may add rows.
    isFilled = true;
    UpdateFriendsView();
    giftsScrollView->EnableScroll(giftsScrollView->IsContentSizeBiggerViewSize());
    giftsScrollView->ResetScrollView();
}

Routine SendingGiftsTabController::Watch()
{
    for(;;) {
        co_await Seconds(1);
        UpdateFriendsView();
    }
}

void SendingGiftsTabController::UpdateFriendsView()
{
    // The cast to a reference throws if a view is of another type, so this list's template must be
    // a SendingGiftItemView.
    giftsScrollView->ForEachView([](FriendItemView& view) { dynamic_cast<SendingGiftItemView&>(view).UpdateState(); });
    bool isEmpty = isFilled && giftsScrollView->Items().empty();
    noFriendsView->SetActive(isEmpty);
    choices->SetActive(!isEmpty);
    sendGiftsButton->SetInteractable(!GetSelectedFriends().empty());
}

void SendingGiftsTabController::AddFriend(const FriendData& one)
{
    if(!isFilled) return; // Load adds all friends
    giftsScrollView->AddItem(one);
    UpdateFriendsView();
    bool scrolls = giftsScrollView->IsContentSizeBiggerViewSize();
    giftsScrollView->EnableScroll(scrolls);
    if(!scrolls) giftsScrollView->ResetScrollView(); // otherwise the first friend would lie where the empty list has ended
}

void SendingGiftsTabController::OnAddFriendsClick() { ShowAddFriendsPopup(); }

// ---- Whom, and what

void SendingGiftsTabController::OnModeChanged() { UpdateFriendsView(); }

void SendingGiftsTabController::OnSelectAllChanged()
{
    // Select all also takes friends who are still waiting. GetSelectedFriends leaves them out
    // until a gift can be sent to them.
    selected.clear();
    if(selectAllToggle->Value()) for(auto& item : giftsScrollView->Items()) selected.insert(item->Model().PlayFabId);
    UpdateFriendsView();
}

void SendingGiftsTabController::Select(const std::string& friendId, bool value)
{
    if(value) selected.insert(friendId);
    else selected.erase(friendId);
    // The toggle follows the rows: with 5 friends the fifth tick turns it on and removing one
    // turns it off. This must not run OnSelectAllChanged, which would clear the whole set.
    selectAllToggle->SetValue(selected.size() == giftsScrollView->Items().size(), false);
    UpdateFriendsView();
}

std::vector<std::string> SendingGiftsTabController::GetSelectedFriends() const
{
    std::vector<std::string> chosen;
    // Goes through the list and not the set, so an id without a row is skipped and the result has
    // the order of the rows.
    for(auto& item : giftsScrollView->Items())
        if(auto& id = item->Model().PlayFabId; IsSelected(id) && gifts->CanSendGift(id, CurrentMode())) chosen.push_back(id);
    return chosen;
}

Task<> SendingGiftsTabController::Send()
{
    constexpr std::size_t MostNamed = 24;
    // The recipients are fixed before the wait, so ticks changed meanwhile don't alter the notice
    // or the analytics.
    GiftsList::SendingGiftsParams sent{CurrentMode(), GetSelectedFriends(), Player::Instance()->PersonalData().CurrentName};
    // With nobody selected the second test isn't reached and the flag stays clear. A second tap
    // during sending finds it set and leaves.
    if(sent.selectedFriends.empty() || std::exchange(isSending, true)) co_return;
    bool isDone = co_await Awaited(DestroyToken(), gifts->SendGifts(sent));
    // Cleared before the result is looked at, so a failure doesn't block the next try.
    isSending = false;
    if(!isDone) co_return GetAbove<GiftsPopupController>()->OnError();

    auto count = sent.selectedFriends.size();
    ShowNotificationMessage(count == 1 ? "Gift has been sent" : "Gifts have been sent", "HeartGift");
    Dictionary about{{"friends_count", count}};
    // At most 24 ids are sent, while the count stays whole: 30 friends give friend_id_0 to
    // friend_id_23 and a friends_count of 30.
    for(std::size_t i = 0; i < std::min(count, MostNamed); ++i) about[fmt::format("friend_id_{}", i)] = sent.selectedFriends[i];
    Analytic::SendEvent(sent.mode == GiftMode::Bingos ? "gift_bingos_sent" : "gift_boosters_sent", about);
}

// ---- Asking

void RequestingGiftsTabController::OnRequestBingosClick()
{
    Analytic::SendEvent("ns_request_bingos_button");
    Copy(GiftsList::Config().FriendHelpRequestBingosText);
}

void RequestingGiftsTabController::OnRequestPowerupsClick()
{
    Analytic::SendEvent("ns_request_powerups_button");
    Copy(GiftsList::Config().FriendHelpRequestPowerupsText);
}

void RequestingGiftsTabController::Copy(const std::string& request)
{
    // The name and id follow the request, so the friend can tell whom to send the gift to.
    engine::Platform::CopyText(fmt::format("{} {}, User ID {}", request, Player::Instance()->PersonalData().CurrentName,
        PlayFabManager::Instance()->PlayFabId()));
    ShowNotificationMessage("Copied. Send it to a friend!");
}

}
