#pragma once
#include "backend/LocalServer.h"

namespace bingo {

// The way to the server on this machine. An answer comes one update later. By then, what the player does with others is on the
// disk. His profile is written a little later, since the device stores it, too.
class LocalBackend : public GameServer {
public:
    LocalBackend() : LocalBackend(New<LocalServer>()) {}
    explicit LocalBackend(Held<LocalServer> server) : server(server) {} // another device that talks to the same one

    // ---- What can happen on the way, for tests
    struct Weather {
        bool isReachable = true;
        int latency = 1; // updates until an answer
        TimeSpan clockOffset;
        std::map<std::string, std::vector<Error>> failures;     // for the next calls of that name, or of that function
        std::map<std::string, std::vector<ScriptResult>> lies;  // they replace the next answers of a function
        std::set<std::string> silent;                           // calls that are never answered
        std::map<std::string, std::string> identities;          // the account that a social network's token stands for
        std::vector<std::string> calls;                         // all that have arrived
    };
    Weather weather;
    Held<LocalServer> Server() const { return server; }

    bool IsReachable() const override { return weather.isReachable; }
    Task<LoginResult> Login(Identity kind, std::string idOrToken, bool createAccount) override;
    Task<> Link(Identity kind, std::string idOrToken) override;
    Task<> Unlink(Identity kind, std::string id) override;
    Task<std::map<Identity, std::string>> GetAccountInfo() override;
    Task<> UpdateDisplayName(std::string name) override;
    Task<PlayerProfile> GetPlayerProfile(std::string playerId) override;
    Task<std::map<std::string, std::string>> GetUserData(std::string playerId, std::vector<std::string> keys) override;
    Task<std::vector<PlayerProfile>> GetLeaderboardAroundPlayer(std::string statistic, std::string playerId, int maxCount) override;
    Task<std::vector<FriendInfo>> GetFriendsList(bool withFacebookFriends) override;
    Task<> SetFriendTags(std::string friendId, std::vector<std::string> tags) override;
    Task<std::vector<ItemInstance>> GetUserInventory() override;
    Task<DateTime> GetTime() override;
    Task<ScriptResult> ExecuteCloudScript(std::string functionName, std::string parameter) override;

private:
    Task<> Arrive(std::string call);
    Task<> Change(std::string call, std::function<void()> change);
    void WriteOrUndo(const ServerData& former);
    std::string Proven(Identity kind, const std::string& idOrToken) const;

    Held<LocalServer> server;
    std::string ticket; // of the signed-in player
};

}
