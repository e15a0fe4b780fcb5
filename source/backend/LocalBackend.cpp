/*
 * Plays the remote game server with a LocalServer on the same machine, including delays and
 * failures that tests can order through weather. Each call first passes Arrive, which waits and
 * may fail, and then works on the server's data with the ticket that Login has stored. Link,
 * Unlink and SetFriendTags go through Change, which writes to the disk before it answers. The
 * game's own functions go through ExecuteCloudScript, which turns exceptions into an error result.
 */
#include "backend/LocalBackend.h"
#include "engine/Json.h"
#include "engine/Platform.h"

namespace bingo {

// ---- The way there and back

Task<> LocalBackend::Arrive(std::string call)
{
    // The order matters to tests: a call is recorded even if it is then left silent or fails, and
    // silence comes before unreachability. The server's file is open before any call goes on.
    for(int update = 0; update < weather.latency; ++update) co_await NextFrame();
    co_await server->Open();
    weather.calls.push_back(call);
    if(weather.silent.contains(call)) co_await Until([] { return false; });
    if(!weather.isReachable) throw Failure(Error::Unknown, "the server can't be reached");
    auto& failures = weather.failures[call];
    // Each ordered failure is used up by one call: with two in the list, the first two calls of
    // that name fail and the third gets through.
    if(failures.empty()) co_return;
    auto code = failures.front();
    failures.erase(failures.begin());
    throw Failure(code, "failed as it was told to");
}

void LocalBackend::WriteOrUndo(const ServerData& former)
{
    server->File().MarkAsDirty();
    try { server->File().SaveIfDirtySync(); }
    catch(const std::exception& failure) {
        // Memory must not be ahead of the disk, or the caller would be told of a failure while the
        // change stayed visible.
        server->Data() = former;
        throw Failure(Error::Unknown, failure.what());
    }
}

Task<> LocalBackend::Change(std::string call, std::function<void()> change)
{
    co_await Arrive(call);
    auto former = server->Data();
    // If this throws, the copy isn't put back, so a change has to finish its checks before it
    // alters anything.
    change();
    WriteOrUndo(former);
}

// ---- The player's account

std::string LocalBackend::Proven(Identity kind, const std::string& idOrToken) const
{
    // Device and custom ids stand for themselves. A token of Facebook or Apple must be listed in
    // weather.identities, which gives the account behind it.
    if(kind != Identity::Facebook && kind != Identity::Apple) return idOrToken;
    auto identity = weather.identities.find(idOrToken);
    if(identity == weather.identities.end())
        throw Failure(kind == Identity::Facebook ? Error::InvalidFacebookToken : Error::InvalidIdentityToken, "the token proves nobody");
    return identity->second;
}

Task<GameServer::LoginResult> LocalBackend::Login(Identity kind, std::string idOrToken, bool createAccount)
{
    co_await Arrive("Login");
    auto result = server->Login(kind, Proven(kind, idOrToken), createAccount);
    ticket = result.SessionTicket;
    co_return result;
}

Task<> LocalBackend::Link(Identity kind, std::string idOrToken)
{
    // The arguments are copied because the change runs updates later. The ticket is read through
    // this at that time, not when Link is called.
    return Change("Link", [=, this] { server->Link(ticket, kind, Proven(kind, idOrToken)); });
}

Task<> LocalBackend::Unlink(Identity kind, std::string id)
{
    return Change("Unlink", [=, this] { server->Unlink(ticket, kind, id); });
}

Task<std::map<GameServer::Identity, std::string>> LocalBackend::GetAccountInfo()
{
    co_await Arrive("GetAccountInfo");
    co_return server->AccountOf(ticket).Links;
}

// ---- Players

Task<> LocalBackend::UpdateDisplayName(std::string name)
{
    co_await Arrive("UpdateDisplayName");
    server->AccountOf(ticket).DisplayName = name;
    // Only marked: the autosaver that LocalServer registers has to write it later.
    server->File().MarkAsDirty();
}

// Only the player himself is told his location, as far as the machine knows it.
Task<GameServer::PlayerProfile> LocalBackend::GetPlayerProfile(std::string playerId)
{
    co_await Arrive("GetPlayerProfile");
    auto profile = server->Profile(ticket, playerId);
    auto locale = engine::Platform::Locale();
    // "fr_FR" gives "FR", and "en_US.UTF-8" gives "US". A locale without an underscore leaves the
    // locations empty.
    if(auto country = locale.find('_'); country != std::string::npos && playerId == server->PlayerOf(ticket))
        profile.Locations = {locale.substr(country + 1, 2)};
    co_return profile;
}

Task<std::map<std::string, std::string>> LocalBackend::GetUserData(std::string playerId, std::vector<std::string> keys)
{
    co_await Arrive("GetUserData");
    co_return server->PublicData(ticket, playerId, keys);
}

Task<std::vector<GameServer::PlayerProfile>> LocalBackend::GetLeaderboardAroundPlayer(std::string statistic, std::string playerId, int maxCount)
{
    co_await Arrive("GetLeaderboardAroundPlayer");
    co_return server->Leaderboard(ticket, statistic, playerId, maxCount);
}

// ---- Friends and their gifts

Task<std::vector<GameServer::FriendInfo>> LocalBackend::GetFriendsList(bool)
{
    co_await Arrive("GetFriendsList");
    co_return server->Friends(ticket);
}

Task<> LocalBackend::SetFriendTags(std::string friendId, std::vector<std::string> tags)
{
    return Change("SetFriendTags", [=, this] { server->AccountOf(ticket).Friends[friendId] = tags; });
}

Task<std::vector<GameServer::ItemInstance>> LocalBackend::GetUserInventory()
{
    co_await Arrive("GetUserInventory");
    // With the clock offset a test can move to another day, on which simulated friends give again.
    co_return server->Inventory(ticket, DateTime::UtcNow() + weather.clockOffset);
}

Task<DateTime> LocalBackend::GetTime()
{
    co_await Arrive("GetTime");
    co_return DateTime::UtcNow() + weather.clockOffset;
}

// ---- The game's own functions

Task<GameServer::ScriptResult> LocalBackend::ExecuteCloudScript(std::string functionName, std::string parameter)
{
    co_await Arrive(functionName);
    ScriptResult result;
    // Taken before the function runs, so that an exception halfway leaves no partial change. An
    // unknown function name also ends up as a ScriptFailure, since the lookup throws.
    auto former = server->Data();
    try {
        result.FunctionResult = server->Execute(functionName, parameter);
        if(LocalServer::MustBeWritten(functionName)) WriteOrUndo(former);
    }
    catch(const std::exception& failure) {
        server->Data() = former;
        result = {};
        result.Error = "ScriptFailure";
        result.Message = failure.what();
    }
    // The function has already run and its changes stay; only the answer is replaced. So a test
    // can act out an answer that got lost after the work was done.
    if(auto& lies = weather.lies[functionName]; !lies.empty()) {
        result = lies.front();
        lies.erase(lies.begin());
    }
    co_return result;
}

}
