/*
 * Builds the rooms from tags and the player's saved counts, then reveals further rooms as their
 * waiting time runs out. Update recomputes the countdowns and, when a room is due, starts a check,
 * which in the modes with a server first asks for a fresh time. Reveal then decides again by the
 * clock, and changes the saved counts before the catalogue. The last reveal times live in the
 * player's data, so the countdown can be derived anew at any moment.
 */
#include "model/GameFlowManager.h"
#include "core/BingoConfig.h"
#include "core/ITagConfigProvider.h"
#include "core/TimeManager.h"
#include "engine/Class.h"
#include "model/GameFlow.h"
#include "model/Player.h"

namespace bingo {

REGISTER(GameFlowManager);

namespace {

constexpr float Early = 60; // seconds that a room may come before its time
constexpr float PauseAfterNoTime = 60;

float SecondsOf(float days) { return days * 86400; }
// A remainder of 59 seconds is due, one of 60 isn't. Without a room in waiting nothing is due,
// however long the time has run out.
bool IsDue(bool isWaiting, double remaining) { return isWaiting && remaining < Early; }

template<class Room> std::vector<Held<Room>> ReadRooms(const ITagConfigProvider& tags, const std::string& tag, const std::string& server)
{
    std::vector<Held<Room>> rooms;
    for(auto& entry : tags.GetObjectByTag<boost::json::array>(tag)) {
        auto room = rooms.emplace_back(New<Room>());
        ReadJson(entry, *room);
        room->SetServer(server);
    }
    return rooms;
}

}

void GameFlowManager::Initialize(Held<GameFlow> newFlow, Ref<BingoConfig> newConfig, Ref<ITagConfigProvider> newTags,
    std::string newBundleIdentifier, Ref<IServerTime> newServer, PlayfabMode newMode)
{
    flow = newFlow;
    config = newConfig;
    player = Player::Instance();
    tags = newTags;
    bundleIdentifier = std::move(newBundleIdentifier);
    server = newServer;
    mode = newMode;
    FillRooms();
    if(mode == PlayfabMode::Disabled) Reveal(); // otherwise once the server is connected
}

void GameFlowManager::UpdateTags()
{
    FillRooms();
    CheckReveals();
}

void GameFlowManager::FillRooms()
{
    auto server = tags->GetObjectByTag<std::string>("games_server");
    auto& games = player->GamesData();
    flow->SetGames(ReadRooms<Game>(*tags, "games_" + bundleIdentifier, server), games.GamesCount,
        ReadRooms<Game>(*tags, "vip_games_" + bundleIdentifier, server), games.GamesCountVIP,
        ReadRooms<ExoticGame>(*tags, "games_exotic_bingo", server), config->RoomsConfig);
    // The exotic rooms were just created without a config, and theirs is taken from the classic
    // rooms, so this has to follow SetGames.
    flow->SetExoticRoomConfig(player->Experience().Level);
    if(auto& lobby = config->GameFlowConfig.VIPLobbyScene) flow->RegisterLobby("LobbyVIP", *lobby);
}

// ---- New rooms

void GameFlowManager::Update()
{
    // There is nothing to count down until Initialize has supplied the catalogue.
    if(!flow) return;
    if(mode == PlayfabMode::Enabled && std::exchange(isConnected, server->IsConnected()) != isConnected && isConnected) OnConnected();
    CountDown();
    if(IsDue(flow->IsNeedToWaitGame(), flow->RemainingSeconds) || IsDue(flow->IsNeedToWaitGameVIP(), flow->RemainingSecondsVIP)) CheckReveals();
}

// Measured by the clock, so the time also passes while the game is closed.
// A last time in the future comes from a wrong clock, and counts as past.
void GameFlowManager::CountDown()
{
    auto& games = player->GamesData();
    auto now = TimeManager::UtcTime();
    // With an interval of 2 days and 1 day elapsed, 86400 seconds are left. A last time up to 60
    // seconds ahead is tolerated and merely lengthens the wait.
    auto left = [now](float days, DateTime last) {
        double elapsed = (now - last).TotalSeconds();
        return elapsed < -Early ? 0 : SecondsOf(days) - elapsed;
    };
    bool hasBegun = games.HasLastTimes();
    // Without stored times the wait is counted from now, so the full interval is left and no room
    // falls due by accident.
    flow->RemainingSeconds = left(config->RoomsConfig.NewGameTimeDays, hasBegun ? games.GetLastGameUtcDateTime() : now);
    flow->RemainingSecondsVIP = left(config->RoomsConfig.NewGameTimeDaysVIP, hasBegun ? games.GetLastGameUtcDateTimeVIP() : now);
}

void GameFlowManager::OnConnected()
{
    auto& games = player->GamesData();
    if(!games.HasLastTimes()) player->CalculateGamesDataFromExperience();
    // Sets the lists again only if the saved counts differ from what is visible. The lists are
    // passed by value, so the copies exist before SetGames overwrites the originals.
    if(games.GamesCount != int(flow->Games().size()) || games.GamesCountVIP != int(flow->GamesVIP().size()))
        flow->SetGames(flow->AllGames(), games.GamesCount, flow->AllGamesVIP(), games.GamesCountVIP, flow->ExoticGames(),
            config->RoomsConfig);
    CheckReveals();
}

void GameFlowManager::CheckReveals()
{
    if(mode == PlayfabMode::Disabled) Reveal();
    else if(!isAskingTime && server->IsConnected()) CheckWithServerTime().Forget();
}

Task<> GameFlowManager::CheckWithServerTime()
{
    isAskingTime = true;
    bool isFresh = co_await TimeManager::Instance()->UpdateTimeAsync(PauseAfterNoTime, DestroyToken());
    // The flag stays set during this pause, so after a failed request the next one waits at least
    // 60 seconds. Nothing is revealed on a time that isn't fresh.
    if(!isFresh) co_await RealSeconds(PauseAfterNoTime);
    isAskingTime = false;
    if(isFresh) Reveal();
}

void GameFlowManager::Reveal()
{
    auto now = TimeManager::UtcTime();
    auto& games = player->GamesData();
    // The first check only starts both waits: it stores now as the last time and reveals nothing.
    if(!games.HasLastTimes()) {
        games.SetLastGameUtcDateTime(now);
        games.SetLastGameUtcDateTimeVIP(now);
        return;
    }
    CountDown();
    // Both answers are taken before the counts change, because the new last times restart the
    // countdowns and the rooms would no longer be due.
    bool isDue = IsDue(flow->IsNeedToWaitGame(), flow->RemainingSeconds), isDueVIP = IsDue(flow->IsNeedToWaitGameVIP(), flow->RemainingSecondsVIP);
    if(isDue) games.AddGamesCount(1, now);
    if(isDueVIP) games.AddGamesVIPCount(1, now);
    // Renewed before the rooms are added, since adding one raises Changed and listeners should
    // find the new waiting time.
    CountDown();
    if(isDue) flow->AddGame();
    if(isDueVIP) flow->AddGameVIP();
}

// ---- Levels

Ref<Game> GameFlowManager::CheckUnlockedGame(int oldLevel) const
{
    bool vip = player->ExperienceMode() == XPMode::VIP;
    // Starts above the old level, whose rooms were open already: from 4 to 6 it looks at levels 5
    // and 6. The inner loop returns at the first room, so the lowest level wins.
    for(int level = oldLevel + 1; level <= player->Level(); ++level)
        for(auto& game : vip ? flow->GetGamesWithLevelVIP(level) : flow->GetGamesWithLevel(level)) return game;
    return {};
}

}
