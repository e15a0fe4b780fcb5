#pragma once
#include "engine/DateTime.h"
#include "engine/Task.h"
#include "engine/Type.h"

namespace engine {

// Where players have their accounts, keep a copy of what they own, and find each other. A call ends once, with its
// answer or with a Failure. All but Login need a player who is signed in.
class GameServer : public Object {
public:
    enum class Error { // any other number can come, too
        Unknown = 1, InvalidParameters = 1000, AccountNotFound = 1001, AccountAlreadyLinked = 1011, InvalidFacebookToken = 1013,
        AccountNotLinked = 1014, PlayerNotInGame = 1033, DeviceNotLinked = 1120, FacebookError = 1143, AlreadyFriends = 1183,
        CustomIdNotLinked = 1185, IdentifierNotLinked = 1239, InvalidIdentityToken = 1568
    };
    struct Failure : std::runtime_error {
        Failure(Error code, const std::string& message, std::string details = "") : runtime_error(message), code(code), details(std::move(details)) {}
        Error code;
        std::string details;
    };

    virtual bool IsReachable() const = 0;

    // ---- The player's account. It knows him by one identity of each kind: a device or custom id, or what the token of
    // a social network or platform account proves.
    enum class Identity { AndroidDevice, IOSDevice, Custom, Facebook, Apple };
    struct LoginResult {
        std::string SessionTicket, PlayFabId, DisplayName;
        std::string EntityId, EntityType;
        bool NewlyCreated = false;
    };
    virtual Task<LoginResult> Login(Identity kind, std::string idOrToken, bool createAccount) = 0;
    virtual Task<> Link(Identity kind, std::string idOrToken) = 0; // also when another account had it
    virtual Task<> Unlink(Identity kind, std::string id) = 0;
    virtual Task<std::map<Identity, std::string>> GetAccountInfo() = 0; // the ids of all that are linked

    // ---- What others see of a player
    struct PlayerProfile {
        std::string PlayerId, DisplayName, AvatarUrl;
        std::map<std::string, int> Statistics;
        std::vector<std::string> Locations; // codes of countries; only his own
    };
    virtual Task<> UpdateDisplayName(std::string name) = 0;
    virtual Task<PlayerProfile> GetPlayerProfile(std::string playerId) = 0;
    // Only the keys that exist.
    virtual Task<std::map<std::string, std::string>> GetUserData(std::string playerId, std::vector<std::string> keys) = 0;
    // The players around him in the ranking, with himself.
    virtual Task<std::vector<PlayerProfile>> GetLeaderboardAroundPlayer(std::string statistic, std::string playerId, int maxCount) = 0;

    // ---- His friends, and what he was sent
    struct FriendInfo {
        PlayerProfile Profile;
        std::string FacebookId;
        std::vector<std::string> Tags;
    };
    virtual Task<std::vector<FriendInfo>> GetFriendsList(bool withFacebookFriends) = 0;
    virtual Task<> SetFriendTags(std::string friendId, std::vector<std::string> tags) = 0; // in place of the former ones
    struct ItemInstance {
        std::string ItemId, ItemInstanceId;
        std::map<std::string, std::string> CustomData;
    };
    virtual Task<std::vector<ItemInstance>> GetUserInventory() = 0;

    virtual Task<DateTime> GetTime() = 0; // in UTC

    // ---- The game's own functions that run over there, with a record as JSON
    struct ScriptResult {
        Value FunctionResult;
        bool FunctionResultTooLarge = false;
        std::string Error, Message, StackTrace; // the first is empty when nothing failed
        Value Logs;
    };
    virtual Task<ScriptResult> ExecuteCloudScript(std::string functionName, std::string parameter) = 0;
};

}
