#pragma once
#include "core/RewardDictionary.h"
#include "engine/Toggle.h"
#include "model/Gifts.h"
#include "profile/FriendsLists.h"
#include "ui/TimerController.h"

namespace engine { class Table; }

namespace bingo {

class GiftsList;
class RewardView;
BOOST_DESCRIBE_ENUM(GiftMode, Bingos, Powerups)

// The friends' gifts of one kind, up to five, and who has sent them. The player claims them together, and may send one back to
// each friend.
class GiftsView : public Component {
public:
    void Show();
    GiftMode Mode() const { return mode; }
    bool IsActive() const; // something can be claimed
    std::vector<GiftItemDTO> GetGiftsForClaim() const;

private:
    std::string SendersLine() const;

    GiftMode mode = GiftMode::Bingos;
    Ref<Label> textLabel, enabledStateLabel, disabledStateLabel;
    Ref<SceneObject> nothingYet;
    std::vector<Ref<SceneObject>> items;
    Ref<Toggle> sendBackToggle;
    Ref<SceneObject> enabledState, disabledState;
    Held<TimerController> timerController;
    BOOST_DESCRIBE_CLASS(GiftsView, (Component), (), (), (mode, textLabel, nothingYet, enabledStateLabel, disabledStateLabel, items,
        sendBackToggle, enabledState, disabledState))
};

// A gift that comes by itself every few hours, from the game or from the club.
class GiftFromGameView : public Component {
public:
    void Show(bool isThere, const RewardDictionary& reward, const std::string& text);

private:
    Ref<Label> textLabel;
    Ref<RewardView> rewardView;
    BOOST_DESCRIBE_CLASS(GiftFromGameView, (Component), (), (), (textLabel, rewardView))
};

// The reward for an invitation to the game, for both friends.
class InvitationRewardItemView : public FriendItemView {
public:
    void Show(const FriendData& someone) override;
    void OnAcceptClick();

private:
    std::string tag; // a FriendTag: the player has invited, or was invited
    Ref<Label> textLabel;
    BOOST_DESCRIBE_CLASS(InvitationRewardItemView, (FriendItemView), (OnAcceptClick), (), (tag, textLabel))
};

// The first page of the gift centre.
class ClaimingGiftsTabController : public Component {
public:
    void Show();
    void OnClaimBingosClick() { Claim({bingoGiftViews}).Forget(); }
    void OnClaimPowerupsClick() { Claim({powerupsGiftViews}).Forget(); }
    void OnClaimAllClick();
    void OnGiftFromGameClick();
    void OnGiftFromVIPClick();
    void OnSendClick();
    void OnAddFriendsClick();
    void OnRewardAccepted(const FriendData& one, const std::string& tag) { Thank(one, tag).Forget(); }

protected:
    void OnCreated() override;
    void OnEnabled() override { Show(); }
    void OnFirstFrame() override { Load().Forget(); }

private:
    Task<> Load();
    Task<> Claim(std::vector<Ref<GiftsView>> kinds);
    Task<> Thank(FriendData one, std::string tag);
    void ShowPeople(FriendsScrollView& list, const char* tag);
    void OnArranged();

    Ref<GiftsList> gifts;
    bool isClaiming = false;
    Ref<GiftsView> bingoGiftViews, powerupsGiftViews;
    Ref<GiftFromGameView> giftFromGameView, giftFromVIPView;
    Ref<FriendsScrollView> inviteRewardsScrollView, invitedRewardsScrollView;
    Ref<Sprite> claimAllButton;
    Ref<Label> claimAllLabel;
    Ref<Table> table;
    Ref<ScrollView> window;
    BOOST_DESCRIBE_CLASS(ClaimingGiftsTabController, (Component),
        (OnClaimBingosClick, OnClaimPowerupsClick, OnClaimAllClick, OnGiftFromGameClick, OnGiftFromVIPClick, OnSendClick,
        OnAddFriendsClick), (), (bingoGiftViews, powerupsGiftViews, giftFromGameView, giftFromVIPView, inviteRewardsScrollView,
        invitedRewardsScrollView, claimAllButton, claimAllLabel, table, window))
};

}
