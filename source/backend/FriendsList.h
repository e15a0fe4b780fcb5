#pragma once
#include "backend/FriendData.h"
#include "backend/ServerEntity.h"

namespace bingo {

// What the player and another are to each other, as the server keeps it.
namespace FriendTag {
inline constexpr auto Invitation = "requester"; // the other one asks for the player's friendship
inline constexpr auto Accepted = "accepted", Removed = "removed", Restored = "restored";
// Rewards that wait for the player: for having invited the other one, or for having been invited.
inline constexpr auto InviteReward = "invite_reward", InvitedReward = "invited_reward";
}
bool HasTag(const FriendData& one, std::string_view tag);

// The player's friends, those who would like to be one, and former ones. A change appears here once the server has stored it.
class FriendsList : public ServerEntity {
public:
    using ServerEntity::ServerEntity;
    void Start(); // where there are friends
    bool IsStarted() const { return isStarted; }

    // ---- Who they are
    std::vector<FriendData> Friends, Invitations, RemovedFriends;
    bool HasFriends() const { return !Friends.empty() || !Invitations.empty(); }
    int GetAllFriendsCount() const { return int(Friends.size()); }
    int GetFacebookFriendsCount() const { return int(std::ranges::count_if(Friends, &FriendData::IsOnlyFacebookFriend)); }
    std::vector<FriendData> GetFriendsWithTag(std::string_view tag) const; // of all three lists
    const FriendData* TryGetFriend(const std::string& playFabId) const { return Find(Friends, playFabId); }
    const FriendData* TryGetInvitationFriend(const std::string& playFabId) const { return Find(Invitations, playFabId); }
    const FriendData* TryGetRemovedFriend(const std::string& playFabId) const { return Find(RemovedFriends, playFabId); }

    // ---- Who joins and who leaves
    Event<const FriendData&, bool> FriendAdded; // true: this friend was in the list already, from the social network
    Event<const FriendData&> FriendRemoved, InvitationAccepted, InvitationDeclined;

    struct AddAnswer {
        bool IsAdded = false;
        std::optional<int> ErrorCode; // the server's reason
    };
    Task<AddAnswer> AddFriend(FriendData one); // restores a former friend, accepts an invitation, or sends a request
    Task<bool> AcceptInvitation(FriendData one);
    Task<bool> DeclineInvitation(FriendData one);
    Task<bool> RemoveFriend(FriendData one);
    Task<bool> ClaimReward(FriendData one, std::string tag); // stores on the server that the player has taken this reward

    // ---- Anybody
    static std::string NormalizePlayfabId(std::string_view text);
    struct ProfileAnswer {
        std::optional<FriendData> Friend;
        bool IsWrongUserId = false;
    };
    Task<ProfileAnswer> LoadPlayerProfile(std::string playFabId);

private:
    Task<bool> MakeRequest() override;
    Task<std::optional<FriendData>> Retag(FriendData one, std::vector<std::string> removed, std::string added);
    std::vector<FriendData>& ListOf(const FriendData& one);
    static const FriendData* Find(const std::vector<FriendData>& list, const std::string& playFabId);

    bool isStarted = false;
    std::set<std::string> addingFriends;
};

}
