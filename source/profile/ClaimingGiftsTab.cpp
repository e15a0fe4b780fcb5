#include "profile/ClaimingGiftsTab.h"
#include "analytics/Analytic.h"
#include "backend/GiftsList.h"
#include "core/GameContext.h"
#include "core/SocialConfig.h"
#include "core/TimeManager.h"
#include "engine/Class.h"
#include "engine/Grid.h"
#include "model/Player.h"
#include "model/RewardUtility.h"
#include "monetization/VIPManager.h"
#include "profile/AddFriendsPopup.h"
#include "profile/GiftsPopup.h"
#include "ui/Awaited.h"
#include "ui/RewardPopup.h"
#include "ui/RewardViews.h"

namespace bingo {

REGISTER(GiftsView);
REGISTER(GiftFromGameView);
REGISTER(InvitationRewardItemView);
REGISTER(ClaimingGiftsTabController);

namespace {

std::string Replaced(std::string text, const std::string& place, const std::string& words)
{
    if(auto at = text.find(place); !place.empty() && at != std::string::npos) text.replace(at, place.size(), words);
    return text;
}

}

// ---- Gifts of friends

void GiftsView::Show()
{
    auto& gifts = *GameContext::GiftsList;
    int count = gifts.GiftsOf(mode).GetActiveItemsCount();
    for(int i = 0; i < int(items.size()); ++i) items[std::size_t(i)]->SetActive(i < count);
    textLabel->SetText(SendersLine());
    sendBackToggle->SetActive(count > 0);
    nothingYet->SetActive(!count);

    bool canClaim = gifts.CanClaimGift(mode);
    enabledState->SetActive(canClaim);
    disabledState->SetActive(!canClaim);
    enabledStateLabel->SetText(fmt::format("Claim {}", count));
    disabledStateLabel->SetText("Claim");
    if(canClaim || !count) return;
    if(!timerController) {
        timerController = New<TimerController>(disabledState, enabledState, disabledStateLabel, this, TimeManager::Instance());
        timerController->Stopped.Add(GetAbove<ClaimingGiftsTabController>().Get(), &ClaimingGiftsTabController::Show);
    }
    timerController->SetTime(gifts.GetNextGiftsTime(mode) + 1);
}

std::string GiftsView::SendersLine() const
{
    auto& group = GameContext::GiftsList->GiftsOf(mode);
    auto& words = mode == GiftMode::Bingos ? GiftsList::Config().BingosGiftTextTemplates : GiftsList::Config().PowerupsGiftTextTemplates;
    if(group.MainSenderName.empty()) return "";
    auto& line = group.SendersCount == 1 ? words.MainSenderTemplate : group.SendersCount == 2 ? words.MainSenderAndOtherTemplate
        : words.MainSenderAndOthersTemplate;
    return Replaced(Replaced(line, words.OtherSendersCount, std::to_string(group.SendersCount - 1)), words.MainSender, group.MainSenderName);
}

bool GiftsView::IsActive() const { return enabledState->IsActiveSelf() && GameContext::GiftsList->CanClaimGift(mode); }
std::vector<GiftItemDTO> GiftsView::GetGiftsForClaim() const { return GameContext::GiftsList->GetGiftsForClaim(mode, sendBackToggle->Value()); }

// ---- Gifts that come by themselves

void GiftFromGameView::Show(bool isThere, const RewardDictionary& reward, const std::string& text)
{
    SetActive(isThere);
    if(!isThere) return;
    textLabel->SetText(RewardUtility::ReplaceReward(text, reward));
    rewardView->Initialize(reward);
}

// ---- Thanks

void InvitationRewardItemView::Show(const FriendData& someone)
{
    FriendItemView::Show(someone);
    auto& text = tag == FriendTag::InviteReward ? GiftsList::Config().InviteFriendText : GiftsList::Config().InvitedByFriendText;
    textLabel->SetText(Replaced(RewardUtility::ReplaceReward(text, GameContext::GiftsList->InvitationRewardOf(tag)), "{@Name}", someone.Name));
}

void InvitationRewardItemView::OnAcceptClick() { GetAbove<ClaimingGiftsTabController>()->OnRewardAccepted(Model(), tag); }

// ---- The page

void ClaimingGiftsTabController::OnCreated()
{
    gifts = GameContext::GiftsList;
    gifts->Changed.Add(this, &ClaimingGiftsTabController::Show);
    table->Repositioned.Add(this, &ClaimingGiftsTabController::OnArranged);
}

Task<> ClaimingGiftsTabController::Load()
{
    if(co_await Awaited(DestroyToken(), gifts->UpdateFromServer())) Show();
    else GetAbove<GiftsPopupController>()->OnError();
}

void ClaimingGiftsTabController::Show()
{
    if(!IsActive()) return; // another page is open
    auto& config = GiftsList::Config();
    giftFromGameView->Show(gifts->HasGiftFromGame(), config.GiftFromGameReward, config.GiftFromGameTextTemplate);
    giftFromVIPView->Show(VIPManager::Instance()->InVIPClub() && gifts->HasGiftFromVIP(), config.GiftFromVIPReward, config.GiftFromVIPTextTemplate);
    bingoGiftViews->Show();
    powerupsGiftViews->Show();
    bool canClaim = bingoGiftViews->IsActive() || powerupsGiftViews->IsActive();
    claimAllButton->SetPicture(canClaim ? "btn_primary" : "btn_disabled"); // it stays a button: analytics counts the taps
    claimAllLabel->SetStyle(canClaim ? "button" : "night");
    ShowPeople(*inviteRewardsScrollView, FriendTag::InviteReward);
    ShowPeople(*invitedRewardsScrollView, FriendTag::InvitedReward);
    table->RepositionLater();
}

void ClaimingGiftsTabController::ShowPeople(FriendsScrollView& list, const char* tag)
{
    list.Clear();
    list.AddItems(GameContext::FriendsList->GetFriendsWithTag(tag));
}

// A list that fits into the window stands still, at its beginning.
void ClaimingGiftsTabController::OnArranged()
{
    bool scrolls = UIScrollViewUtilities::IsContentSizeBiggerViewSize(*window, true);
    window->SetEnabled(scrolls);
    if(scrolls) return;
    window->DisableSpring();
    window->SetMomentum({});
    SpringPanel::Move(window->Owner(), {});
}

// ---- Taking

void ClaimingGiftsTabController::OnClaimAllClick()
{
    std::vector<Ref<GiftsView>> kinds;
    for(auto& kind : {bingoGiftViews, powerupsGiftViews}) if(kind->IsActive()) kinds.push_back(kind);
    Analytic::SendEvent(kinds.empty() ? "claim_all_button_no_gifts" : "claim_all_button");
    Claim(kinds).Forget();
}

// The player has the gifts before they are shown, and gets them even if he has left this page meanwhile.
Task<> ClaimingGiftsTabController::Claim(std::vector<Ref<GiftsView>> kinds)
{
    std::map<GiftMode, std::vector<GiftItemDTO>> taken;
    for(auto& kind : kinds) if(kind->IsActive()) taken[kind->Mode()] = kind->GetGiftsForClaim();
    if(taken.empty() || std::exchange(isClaiming, true)) co_return;
    bool isDone = co_await Awaited(DestroyToken(), gifts->ClaimGifts(taken[GiftMode::Bingos], taken[GiftMode::Powerups]));
    isClaiming = false;
    if(!isDone) co_return GetAbove<GiftsPopupController>()->OnError();
    for(auto mode : {GiftMode::Powerups, GiftMode::Bingos})
        if(!taken[mode].empty()) ShowClaimedRewardPopup(gifts->RewardOf(mode), int(taken[mode].size()), PopupMode::Default);
}

void ClaimingGiftsTabController::OnGiftFromGameClick()
{
    if(gifts->ClaimGiftFromGame()) ShowClaimedRewardPopup(GiftsList::Config().GiftFromGameReward, 1, PopupMode::Default);
}

void ClaimingGiftsTabController::OnGiftFromVIPClick()
{
    if(VIPManager::Instance()->InVIPClub() && gifts->ClaimGiftFromVIP())
        ShowClaimedRewardPopup(GiftsList::Config().GiftFromVIPReward, 1, PopupMode::Default);
}

Task<> ClaimingGiftsTabController::Thank(FriendData one, std::string tag)
{
    if(std::exchange(isClaiming, true)) co_return;
    bool isDone = co_await Awaited(DestroyToken(), gifts->ClaimInvitationReward(one, tag));
    isClaiming = false;
    if(isDone) ShowClaimedRewardPopup(gifts->InvitationRewardOf(tag), 1, PopupMode::Default);
    else GetAbove<GiftsPopupController>()->OnError();
}

// ---- From here on

void ClaimingGiftsTabController::OnSendClick() { GetAbove<GiftsPopupController>()->SetMode(GiftPopupMode::Send); }
void ClaimingGiftsTabController::OnAddFriendsClick() { ShowAddFriendsPopup(); }

}
