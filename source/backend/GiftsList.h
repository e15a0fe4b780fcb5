#pragma once
#include "backend/FriendsList.h"
#include "core/RewardDictionary.h"
#include "model/Gifts.h"

namespace bingo {

class SocialConfig;

struct GiftItem {
    std::string ItemInstanceId, SenderId, SenderName; // the giver, as far as the server knows him
};

// The gifts of one kind that friends have sent.
class ReceivedGifts {
public:
    std::vector<GiftItem> GiftItems;
    std::string MainSenderName; // who has sent the most
    int SendersCount = 0;       // counted by name

    static constexpr int MostAtOnce = 5; // shown and taken together
    int GetActiveItemsCount() const { return std::min(int(GiftItems.size()), MostAtOnce); }
    void ProcessSendersNames();
    void RemoveItemsByIds(const std::vector<GiftItemDTO>& taken);
};

// The gifts that wait in the gift centre, and when the next ones come: those of friends, which the server keeps, those of the
// game and of the VIP club, and the rewards for inviting friends. A gift is paid out before it is shown.
class GiftsList : public ServerEntity {
public:
    GiftsList(Ref<FriendsList> friends, Ref<PlayFabManager> server, Ref<ITimeProvider> time);
    void Start();
    static const SocialConfig& Config();

    // ---- What there is
    const ReceivedGifts& GiftsOf(GiftMode mode) const { return mode == GiftMode::Bingos ? BingoGifts : PowerupsGifts; }
    const RewardDictionary& RewardOf(GiftMode mode) const; // for each gift
    bool CanClaimGift(GiftMode mode) const;
    std::int64_t GetNextGiftsTime(GiftMode mode) const;
    bool HasGiftFromGame() const, HasGiftFromVIP() const;
    int GetGiftsCount(bool inVip) const;                // gifts that can be taken now
    std::int64_t GetNextMinGiftTime(bool inVip) const;  // when the next one comes

    // ---- Taking. False: there was nothing to take, or the server didn't answer.
    std::vector<GiftItemDTO> GetGiftsForClaim(GiftMode mode, bool sendBack) const;
    Task<bool> ClaimGifts(std::vector<GiftItemDTO> bingoGifts, std::vector<GiftItemDTO> powerupsGifts);
    bool ClaimGiftFromGame(), ClaimGiftFromVIP();
    const RewardDictionary& InvitationRewardOf(const std::string& tag) const;
    Task<bool> ClaimInvitationReward(FriendData one, std::string tag);

    // ---- Giving
    struct SendingGiftsParams {
        GiftMode mode = GiftMode::Bingos;
        std::vector<std::string> selectedFriends;
        std::string playerName;
    };
    std::int64_t GetNextSendTime(const std::string& friendId, GiftMode mode) const; // 0: nothing was ever sent to this friend
    bool CanSendGift(const std::string& friendId, GiftMode mode) const;
    Event<const SendingGiftsParams&> GiftsSent;
    Task<bool> SendGifts(SendingGiftsParams gifts);

private:
    Task<bool> Refresh() override;
    Task<bool> MakeRequest() override;
    void OnFriendsChanged();
    Task<bool> FinishClaims();
    const std::string& ItemIdOf(GiftMode mode) const;
    std::int64_t LastClaimTimeOf(GiftMode mode) const;
    std::int64_t GetNextGameGiftTime() const, GetNextVIPGiftTime() const;
    ReceivedGifts& Of(GiftMode mode) { return mode == GiftMode::Bingos ? BingoGifts : PowerupsGifts; }

    ReceivedGifts BingoGifts, PowerupsGifts;
    Ref<FriendsList> friends;
    bool isRefreshing = false, haveFriendsChanged = false;
};

}
