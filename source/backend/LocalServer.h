#pragma once
#include "backend/ServerFunctions.h"
#include "core/AtomicFileStorage.h"
#include "services/GameServer.h"

namespace bingo {

using namespace engine;

class SimulatedPlayers;

// What the server on this machine keeps of a player.
struct ServerAccount {
    struct Gift { std::string ItemId, ItemInstanceId, SenderId, SenderName; };
    struct DeviceLock { std::string Token, DeviceID, Platform, Model; }; // the device that uses the account now

    std::map<GameServer::Identity, std::string> Links;
    std::string DisplayName, AvatarUrl;
    std::map<std::string, int> Statistics;
    StoredUserData Data;
    std::map<std::string, std::vector<std::string>> Friends; // their tags, by player id
    std::map<std::string, std::int64_t> GiftDays;            // on which a made-up friend last gave something
    std::vector<Gift> Inventory;
    DeviceLock Lock;
};
BOOST_DESCRIBE_STRUCT(ServerAccount::Gift, (), (ItemId, ItemInstanceId, SenderId, SenderName))
BOOST_DESCRIBE_STRUCT(ServerAccount::DeviceLock, (), (Token, DeviceID, Platform, Model))
BOOST_DESCRIBE_STRUCT(ServerAccount, (), (Links, DisplayName, AvatarUrl, Statistics, Data, Friends, GiftDays, Inventory, Lock))

struct ServerData {
    std::uint64_t Seed = 0; // for the simulated players
    std::int64_t Opening = 0; // Unix seconds
    std::map<std::string, ServerAccount> Accounts; // by player id
};
BOOST_DESCRIBE_STRUCT(ServerData, (), (Seed, Opening, Accounts))

// The game's server as it stands on this machine: accounts, friends and gifts, among people who are mostly made up. Its calls
// take effect at once; LocalBackend is the way to it.
class LocalServer : public Object {
public:
    using Identity = GameServer::Identity;
    using Store = AtomicFileStorage<ServerData>;

    Task<> Open(); // before anything else
    Store& File() const { return *store; }
    ServerData& Data() const { return store->Data(); }

    // The id of the account that a device gets. It stays the same even after the server has lost its data.
    static std::string PlayerIdOf(const std::string& deviceId);

    // ---- Accounts. After the login, the ticket says who calls
    GameServer::LoginResult Login(Identity kind, const std::string& identity, bool createAccount);
    void Link(const std::string& ticket, Identity kind, const std::string& identity);
    void Unlink(const std::string& ticket, Identity kind, const std::string& identity);
    ServerAccount& AccountOf(const std::string& ticket);
    const std::string& PlayerOf(const std::string& ticket) const { return sessions.at(ticket).playerId; }

    // ---- Players
    GameServer::PlayerProfile Profile(const std::string& ticket, const std::string& playerId);
    std::map<std::string, std::string> PublicData(const std::string& ticket, const std::string& playerId, const std::vector<std::string>& keys);
    std::vector<GameServer::PlayerProfile> Leaderboard(const std::string& ticket, const std::string& statistic,
        const std::string& playerId, int maxCount);
    std::vector<GameServer::FriendInfo> Friends(const std::string& ticket);
    std::vector<GameServer::ItemInstance> Inventory(const std::string& ticket, DateTime now); // with what friends have just sent

    // ---- The game's own functions. An unknown or failing one throws and changes nothing.
    Value Execute(const std::string& function, const std::string& parameter);
    static bool MustBeWritten(const std::string& function); // before it is answered

private:
    Task<> ReadFile();
    struct Session { std::string playerId, lock; };
    struct Function;
    static const std::map<std::string, Function>& Functions();

    ResponseDto Holder(const ServerAccount& account) const;
    GetUserDataResponseDto Lock(Session& session, const LockAccountRequestDto& request);
    GetUserDataResponseDto GetUserData(Session& session, const RequestDto& request);
    ResponseDto UpdateUserData(Session& session, const UpdateUserDataRequestDto& request);
    ResponseDto UpdateStatistics(Session& session, const UpdatePlayerStatisticsDto& request);
    AddFriendResponseDto AddFriend(Session& session, const AddFriendDto& request);
    ResponseDto SendGifts(Session& session, const SendGiftsDto& request);
    ResponseDto ClaimGifts(Session& session, const ClaimGiftsDto& request);
    ResponseDto DeleteAccount(Session& session, const RequestDto& request);

    std::string FindLinked(Identity kind, const std::string& identity) const;
    ServerAccount& CreateAccount(const std::string& playerId);
    void Give(const std::string& playerId, const ServerAccount::Gift& gift);
    SimulatedPlayers Others(const ServerAccount& asker) const;

    static constexpr auto FileName = "backend.dat";
    Held<Store> store = New<Store>(FileName);
    std::optional<Task<>> opened;
    std::map<std::string, Session> sessions; // by ticket
};

}
