/*
 * Sorts the people a player knows into three lists by their tags and moves them between the lists
 * once the server has confirmed a change. MakeRequest fills the lists from the server's answer.
 * Accepting, declining, removing, restoring and claiming a reward go through Retag, which stores
 * the new tags first and edits the lists afterwards. A new friend takes another way: AddFriend
 * sends its own request and uses the tags in the answer. Where a change has an event of its own,
 * that one is raised before Changed.
 */
#include "backend/FriendsList.h"
#include "analytics/Analytic.h"
#include "backend/PlayFabManager.h"
#include "engine/Format.h"

namespace bingo {

bool HasTag(const FriendData& one, std::string_view tag) { return std::ranges::find(one.Tags, tag) != one.Tags.end(); }

void FriendsList::Start()
{
    isStarted = true;
    server->Connected.Add(this, &FriendsList::OnConnected);
}

// ---- Who they are

const FriendData* FriendsList::Find(const std::vector<FriendData>& list, const std::string& playFabId)
{
    auto found = std::ranges::find(list, playFabId, &FriendData::PlayFabId);
    return found == list.end() ? nullptr : &*found;
}

std::vector<FriendData> FriendsList::GetFriendsWithTag(std::string_view tag) const
{
    std::vector<FriendData> all;
    for(auto list : {&Friends, &Invitations, &RemovedFriends})
        std::ranges::copy_if(*list, std::back_inserter(all), [&](auto& one) { return HasTag(one, tag); });
    return all;
}

std::vector<FriendData>& FriendsList::ListOf(const FriendData& one)
{
    // Removed outweighs Invitation, so somebody with both tags is a former friend. Whoever has
    // neither, even with no tags at all, belongs to Friends.
    return HasTag(one, FriendTag::Removed) ? RemovedFriends : HasTag(one, FriendTag::Invitation) ? Invitations : Friends;
}

Task<bool> FriendsList::MakeRequest()
{
    auto all = co_await server->GetFriendsList();
    if(!all) co_return false;
    // Cleared only when an answer is there: a failed request leaves the former lists as they were.
    for(auto list : {&Friends, &Invitations, &RemovedFriends}) list->clear();
    for(auto& one : *all) ListOf(one).push_back(one);
    co_return true;
}

// ---- Who joins and who leaves

// Returns nothing if the server couldn't store it.
Task<std::optional<FriendData>> FriendsList::Retag(FriendData one, std::vector<std::string> removed, std::string added)
{
    for(auto list : {&Friends, &Invitations, &RemovedFriends})
        if(auto known = Find(*list, one.PlayFabId)) one.Tags = known->Tags; // a screen may have an older copy
    // The list to leave must be found while the tags are still the old ones. Accepting turns
    // {requester} into {accepted}, so former is Invitations and now, further down, is Friends.
    auto& former = ListOf(one);
    for(auto& tag : removed)
        if(auto found = std::ranges::find(one.Tags, tag); found != one.Tags.end()) one.Tags.erase(found);
    // A tag is kept once: a friend who is restored for the second time still has his first
    // restored tag.
    if(!HasTag(one, added)) one.Tags.push_back(added);
    if(!co_await server->SetFriendTags(one.PlayFabId, one.Tags)) co_return std::nullopt;

    auto& now = ListOf(one);
    auto place = std::ranges::find(now, one.PlayFabId, &FriendData::PlayFabId);
    // The place in the new list stays valid here, since this erases from another vector. If the
    // list is the same, the entry is overwritten where it stands.
    if(&now != &former) std::erase_if(former, [&](auto& other) { return other.PlayFabId == one.PlayFabId; });
    if(place == now.end()) now.push_back(one);
    else *place = one;
    co_return one;
}

Task<FriendsList::AddAnswer> FriendsList::AddFriend(FriendData one)
{
    if(auto removed = TryGetRemovedFriend(one.PlayFabId)) {
        auto former = *removed;
        auto restored = co_await Retag(former, {FriendTag::Removed, FriendTag::Invitation}, FriendTag::Restored);
        if(!restored) co_return AddAnswer();
        FriendAdded(*restored, false);
        Changed();
        co_return AddAnswer{true, {}};
    }
    if(auto invitation = TryGetInvitationFriend(one.PlayFabId)) {
        auto asker = *invitation;
        co_return AddAnswer{co_await AcceptInvitation(asker), {}};
    }
    // While a request for this id is under way, a second call ends here with an empty answer: not
    // added and no error code.
    if(!addingFriends.insert(one.PlayFabId).second) co_return AddAnswer();
    auto response = co_await server->AddFriend(one.PlayFabId);
    addingFriends.erase(one.PlayFabId);
    // An answer can have a true Result and still carry an error code, as LocalServer's refusals
    // do, so both are tested.
    if(!response || !response->Result || response->ErrorCode) co_return AddAnswer{false, response ? response->ErrorCode : std::nullopt};

    Analytic::SendEvent("friend_added", {{"id", one.PlayFabId}});
    one.Tags = response->FriendTags;
    // Somebody known from the social network is in Friends already. He is replaced instead of
    // listed twice, and listeners learn of it through wasThere.
    auto place = std::ranges::find(Friends, one.PlayFabId, &FriendData::PlayFabId);
    bool wasThere = place != Friends.end();
    if(wasThere) *place = one;
    else Friends.push_back(one);
    FriendAdded(one, wasThere);
    Changed();
    co_return AddAnswer{true, {}};
}

Task<bool> FriendsList::AcceptInvitation(FriendData one)
{
    auto changed = co_await Retag(one, {FriendTag::Invitation}, FriendTag::Accepted);
    if(!changed) co_return false;
    InvitationAccepted(*changed);
    Changed();
    co_return true;
}

Task<bool> FriendsList::DeclineInvitation(FriendData one)
{
    // Declining keeps the person as a former friend, so AddFriend can restore him later.
    auto changed = co_await Retag(one, {FriendTag::Invitation}, FriendTag::Removed);
    if(!changed) co_return false;
    InvitationDeclined(*changed);
    Changed();
    co_return true;
}

Task<bool> FriendsList::RemoveFriend(FriendData one)
{
    auto changed = co_await Retag(one, {}, FriendTag::Removed);
    if(!changed) co_return false;
    FriendRemoved(*changed);
    Changed();
    co_return true;
}

Task<bool> FriendsList::ClaimReward(FriendData one, std::string tag)
{
    // One write swaps the tags: invite_reward becomes invite_reward_claimed, which
    // GetFriendsWithTag no longer finds as an open reward.
    if(!co_await Retag(one, {tag}, tag + "_claimed")) co_return false;
    Changed();
    co_return true;
}

// ---- Anybody

std::string FriendsList::NormalizePlayfabId(std::string_view text) { return UpperCase(Trimmed(text)); }

Task<FriendsList::ProfileAnswer> FriendsList::LoadPlayerProfile(std::string playFabId)
{
    using Error = GameServer::Error;
    // People in the three lists are answered from memory, without asking the server.
    for(auto list : {&Friends, &Invitations, &RemovedFriends})
        if(auto known = Find(*list, playFabId)) co_return ProfileAnswer{*known, false};
    auto answer = co_await server->GetPlayerProfile(playFabId, {Error::InvalidParameters, Error::PlayerNotInGame, Error::AccountNotFound});
    co_return ProfileAnswer{answer.Friend, answer.IsWrongUserId};
}

}
