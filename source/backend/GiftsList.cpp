/*
 * Collects the gifts a player can take, pays them out and sends gifts to friends. A refresh
 * updates the friends first, then settles claims that are still open, and only then reads the
 * inventory into one group for each kind. Taking friends' gifts starts with a record in the
 * player's own data, where the claim times and the times of sent gifts are kept, too; FinishClaims
 * sends that record and pays once the server has answered. The gifts of the game and the VIP club
 * need no server call, just a cooldown that has run out.
 */
#include "backend/GiftsList.h"
#include "analytics/Analytic.h"
#include "backend/PlayFabManager.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "core/ITimeProvider.h"
#include "engine/Preferences.h"
#include "model/Player.h"
#include "monetization/GameLogicAdapter.h"

namespace bingo {

namespace {

Gifts& Times() { return Player::Instance()->Gifts(); }
const auto& SentOf(GiftMode mode) { return mode == GiftMode::Bingos ? Times().SentBingosGifts : Times().SentPowerupsGifts; }

}

// ---- Of one kind

void ReceivedGifts::ProcessSendersNames()
{
    // Gifts without a name don't count. The name that first reaches the highest number stays: for
    // Ann, Bob, Bob, Ann, Bob gets to 2 first and Ann's second gift doesn't exceed that, so the
    // main sender is Bob and SendersCount is 2.
    std::map<std::string, int> counts;
    int most = 0;
    MainSenderName.clear();
    for(auto& gift : GiftItems) {
        if(gift.SenderName.empty()) continue;
        if(int count = ++counts[gift.SenderName]; count > most) {
            most = count;
            MainSenderName = gift.SenderName;
        }
    }
    SendersCount = int(counts.size());
}

void ReceivedGifts::RemoveItemsByIds(const std::vector<GiftItemDTO>& taken)
{
    // Ids that aren't listed are passed over. That happens when a claim from an earlier run is
    // settled before the inventory has been read.
    for(auto& gift : taken)
        if(auto found = std::ranges::find(GiftItems, gift.InstanceId, &GiftItem::ItemInstanceId); found != GiftItems.end()) GiftItems.erase(found);
    ProcessSendersNames();
}

// ---- The server's copy

GiftsList::GiftsList(Ref<FriendsList> friends, Ref<PlayFabManager> server, Ref<ITimeProvider> time)
    : ServerEntity(server, time, Config().GiftsMinUpdateInterval), friends(friends)
{
    friends->Changed.Add(this, &GiftsList::OnFriendsChanged);
}

void GiftsList::Start() { friends->Connected.Add(this, &GiftsList::OnConnected); } // the friends come first
const SocialConfig& GiftsList::Config() { return GameContext::BingoConfig->SocialConfig; }

// Changes in the friends list count here, too. During a refresh, Changed is raised only once, at the end.
void GiftsList::OnFriendsChanged()
{
    haveFriendsChanged = true;
    if(!isRefreshing) Changed();
}

Task<bool> GiftsList::Refresh()
{
    isRefreshing = true;
    haveFriendsChanged = false;
    bool hasAnswer = co_await friends->UpdateFromServer();
    isRefreshing = false;
    if(!hasAnswer) co_return false;
    auto former = std::exchange(haveFriendsChanged, false);
    // Changes among the friends were only noted during the update. They are announced here when
    // the gifts themselves aren't due; otherwise that is left to the refresh below.
    if(former && !IsDue()) Changed();
    co_return co_await ServerEntity::Refresh();
}

Task<bool> GiftsList::MakeRequest()
{
    // Open claims go first, so that the inventory read next doesn't bring back gifts that are
    // already claimed. If they can't be settled, the former groups stay.
    if(!co_await FinishClaims()) co_return false;
    auto inventory = co_await server->GetUserInventory();
    if(!inventory) co_return false;
    auto textOf = [](const std::map<std::string, std::string>& about, const char* key) {
        auto found = about.find(key);
        return found == about.end() ? "" : found->second;
    };
    for(auto mode : {GiftMode::Bingos, GiftMode::Powerups}) {
        // Each group is rebuilt from nothing. Items with other ids are left out, and a gift
        // without sender data gets empty texts.
        auto& group = Of(mode) = {};
        for(auto& item : *inventory)
            if(item.ItemId == ItemIdOf(mode))
                group.GiftItems.push_back({item.ItemInstanceId, textOf(item.CustomData, "SenderId"), textOf(item.CustomData, "SenderName")});
        group.ProcessSendersNames();
    }
    co_return true;
}

// ---- What there is

const std::string& GiftsList::ItemIdOf(GiftMode mode) const
{
    return mode == GiftMode::Bingos ? Config().BingosGiftItemId : Config().PowerupsGiftItemId;
}
const RewardDictionary& GiftsList::RewardOf(GiftMode mode) const
{
    return mode == GiftMode::Bingos ? Config().BingosGiftReward : Config().PowerupsGiftReward;
}
std::int64_t GiftsList::LastClaimTimeOf(GiftMode mode) const
{
    return mode == GiftMode::Bingos ? Times().LastClaimBingosGiftsTime : Times().LastClaimPowerupsGiftsTime;
}
std::int64_t GiftsList::GetNextGiftsTime(GiftMode mode) const { return time->Past(LastClaimTimeOf(mode)) + Config().ClaimGiftCooldown; }
std::int64_t GiftsList::GetNextGameGiftTime() const { return time->Past(Times().LastClaimGameGiftTime) + Config().GiftFromGameCooldown; }
std::int64_t GiftsList::GetNextVIPGiftTime() const { return time->Past(Times().LastClaimVIPGiftTime) + Config().GiftFromVIPCooldown; }
// At exactly the next time the gifts still wait, as the comparison is strict. CanSendGift, in
// contrast, allows sending at that very moment.
bool GiftsList::CanClaimGift(GiftMode mode) const { return GiftsOf(mode).GetActiveItemsCount() > 0 && time->GetUtcTime() > GetNextGiftsTime(mode); }
bool GiftsList::HasGiftFromGame() const { return time->GetUtcTime() > GetNextGameGiftTime(); }
bool GiftsList::HasGiftFromVIP() const { return time->GetUtcTime() > GetNextVIPGiftTime(); }

int GiftsList::GetGiftsCount(bool inVip) const
{
    // Friends' gifts count only up to the number taken together. With the game's gift ready, 7
    // bingo gifts off cooldown, no power-up gifts, one open invitation reward and no VIP, the
    // result is 1 + 5 + 1 = 7.
    int count = int(HasGiftFromGame()) + int(inVip && HasGiftFromVIP());
    for(auto mode : {GiftMode::Bingos, GiftMode::Powerups}) if(CanClaimGift(mode)) count += GiftsOf(mode).GetActiveItemsCount();
    for(auto tag : {FriendTag::InviteReward, FriendTag::InvitedReward}) count += int(friends->GetFriendsWithTag(tag).size());
    return count;
}

std::int64_t GiftsList::GetNextMinGiftTime(bool inVip) const
{
    auto next = GetNextGameGiftTime();
    // A kind with nothing waiting is left out, because the end of its cooldown would bring no
    // gift. The result can lie in the past when something can be taken already.
    for(auto mode : {GiftMode::Bingos, GiftMode::Powerups}) if(!GiftsOf(mode).GiftItems.empty()) next = std::min(next, GetNextGiftsTime(mode));
    if(inVip) next = std::min(next, GetNextVIPGiftTime());
    return next;
}

// ---- Taking

std::vector<GiftItemDTO> GiftsList::GetGiftsForClaim(GiftMode mode, bool sendBack) const
{
    std::vector<GiftItemDTO> gifts;
    auto& group = GiftsOf(mode);
    for(int i = 0; i < group.GetActiveItemsCount(); ++i) {
        auto& item = group.GiftItems[std::size_t(i)];
        // A gift is returned only to a known sender whose send cooldown is over. Otherwise it is
        // still claimed, just without a gift in return.
        gifts.push_back({ItemIdOf(mode), item.SenderId, item.ItemInstanceId, sendBack && !item.SenderId.empty() && CanSendGift(item.SenderId, mode)});
    }
    return gifts;
}

Task<bool> GiftsList::ClaimGifts(std::vector<GiftItemDTO> bingoGifts, std::vector<GiftItemDTO> powerupsGifts)
{
    // Keyed by instance id, so claiming a gift again before it is settled leaves a single entry.
    // When FinishClaims fails, the entry stays and the next MakeRequest tries again.
    for(auto gifts : {&bingoGifts, &powerupsGifts})
        for(auto& gift : *gifts) Times().ClaimedGifts[gift.InstanceId] = gift;
    Times().OnChanged();
    return FinishClaims();
}

// A claim is on the disk before it is sent, and is sent again until there is an answer. So the player gets each gift exactly
// once.
Task<bool> GiftsList::FinishClaims()
{
    std::vector<GiftItemDTO> claimed;
    // A copy, since more claims can be recorded while the server is awaited. This answer doesn't
    // cover those, so they must stay in ClaimedGifts.
    for(auto& [id, gift] : Times().ClaimedGifts) claimed.push_back(gift);
    if(claimed.empty()) co_return true;
    // A claim that couldn't be saved isn't sent: if the game ended after the server took the gift,
    // nothing would remain to pay it from.
    try { preferences.Flush(); }
    catch(const std::exception&) { co_return false; }
    if(!co_await server->ClaimGifts(claimed, Player::Instance()->PersonalData().CurrentName)) co_return false;

    std::map<GiftMode, std::vector<GiftItemDTO>> taken;
    // Two runs can overlap and send the same claim. Only the one that still finds the entry here
    // pays for it, as erase returns 0 for the other.
    for(auto& gift : claimed)
        if(Times().ClaimedGifts.erase(gift.InstanceId))
            taken[gift.Id == Config().BingosGiftItemId ? GiftMode::Bingos : GiftMode::Powerups].push_back(gift);
    auto take = [&](GiftMode mode, const char* event) {
        // A kind that wasn't claimed gets an empty list from the map and ends here, without reward
        // or analytics event.
        auto& gifts = taken[mode];
        if(gifts.empty()) return;
        Of(mode).RemoveItemsByIds(gifts);
        // The reward is meant for one gift, so the number of gifts goes along.
        GameLogicAdapter::AddReward(RewardOf(mode), "Gift", false, false, int(gifts.size()));
        Dictionary about{{"gifts_count", int(gifts.size())}, {"send_back", gifts.front().SendBack}};
        for(std::size_t i = 0; i < gifts.size(); ++i)
            about[fmt::format("sender_id_{}", i)] = gifts[i].SenderId.empty() ? "unknown" : gifts[i].SenderId;
        Analytic::SendEvent(event, about);
    };
    Times().UpdateClaimGiftsTime(taken[GiftMode::Bingos], taken[GiftMode::Powerups], time->GetUtcTime());
    take(GiftMode::Powerups, "gift_boosters_claimed");
    take(GiftMode::Bingos, "gift_bingos_claimed");
    Changed();
    co_return true;
}

bool GiftsList::ClaimGiftFromGame()
{
    if(!HasGiftFromGame()) return false;
    // Set before the reward is given: from here on HasGiftFromGame refuses a second call until the
    // cooldown is over, and listeners to Changed see the new time. The VIP gift below keeps the
    // same order.
    Times().Set(&GiftsFields::LastClaimGameGiftTime, time->GetUtcTime());
    GameLogicAdapter::AddReward(Config().GiftFromGameReward, "GiftFromGame", false, false);
    Analytic::SendEvent("gift_from_game_claimed");
    Changed();
    return true;
}

bool GiftsList::ClaimGiftFromVIP()
{
    if(!HasGiftFromVIP()) return false;
    Times().Set(&GiftsFields::LastClaimVIPGiftTime, time->GetUtcTime());
    GameLogicAdapter::AddReward(Config().GiftFromVIPReward, "GiftFromVIP", false, false);
    Analytic::SendEvent("gift_from_vip_claimed");
    Changed();
    return true;
}

const RewardDictionary& GiftsList::InvitationRewardOf(const std::string& tag) const
{
    // Any tag other than InviteReward gets the reward for having been invited.
    return tag == FriendTag::InviteReward ? Config().InviteFriendReward : Config().InvitedByFriendReward;
}

Task<bool> GiftsList::ClaimInvitationReward(FriendData one, std::string tag)
{
    // The server must have swapped the tag before anything is paid. Without its answer the friend
    // keeps the open tag here, and the player can try again.
    if(!co_await friends->ClaimReward(one, tag)) co_return false;
    GameLogicAdapter::AddReward(InvitationRewardOf(tag), tag == FriendTag::InviteReward ? "InviteFriendReward" : "InvitedByFriendReward",
        false, false);
    co_return true;
}

// ---- Giving

std::int64_t GiftsList::GetNextSendTime(const std::string& friendId, GiftMode mode) const
{
    auto sent = SentOf(mode).find(friendId);
    // A friend without a record gets 0, so he can be sent a gift at once.
    return sent == SentOf(mode).end() ? 0 : time->Past(sent->second) + Config().SendGiftCooldown;
}

bool GiftsList::CanSendGift(const std::string& friendId, GiftMode mode) const { return time->GetUtcTime() >= GetNextSendTime(friendId, mode); }

Task<bool> GiftsList::SendGifts(SendingGiftsParams gifts)
{
    if(!co_await server->SendGifts(gifts.selectedFriends, ItemIdOf(gifts.mode), gifts.playerName)) co_return false;
    // Recorded only after the server has accepted, but before GiftsSent, so that its listeners
    // already find the new cooldown.
    Times().UpdateSendGifts(gifts.selectedFriends, time->GetUtcTime(), gifts.mode);
    GiftsSent(gifts);
    co_return true;
}

}
