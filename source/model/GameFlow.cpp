/*
 * Keeps the catalogue of rooms and scenes and answers lookups in it. The constructor registers the
 * scenes; SetGames then supplies the rooms, gives each classic and VIP room the config of its
 * position, and makes the first part of both lists visible. Reveal extends that part by one room
 * at a time. Exotic rooms borrow the config of a classic room, so theirs can be set only after
 * SetGames has run.
 */
#include "model/GameFlow.h"
#include "analytics/Analytic.h"

namespace bingo {

using namespace engine;

// ---- Patterns and rooms

std::vector<SpecialPattern::Cell> SpecialPattern::GetValue() const
{
    constexpr int Cells = 25;
    // Unsigned, so that a negative mask also has bits beyond the card and is refused.
    if(unsigned(Mask) >> Cells) {
        Analytic::ReportError("error_special_pattern_value_from_mask", fmt::format("Failed to create array from mask {}", Mask));
        return {};
    }
    std::vector<Cell> cells;
    // A mask of 33 has bits 0 and 5, which gives column 0 of row 0 and column 0 of row 1.
    for(int i = 0; i < Cells; ++i)
        if(Mask >> i & 1) cells.push_back({i % 5, i / 5});
    return cells;
}

void Game::SetServer(const std::string& server)
{
    for(AssetBundleObject* bundle : {&Splash, &Puzzle, &Logo, static_cast<AssetBundleObject*>(&Scene), &Portal, &PortalQuest})
        bundle->SetServer(server);
}

void ExoticGame::SetServer(const std::string& server)
{
    Game::SetServer(server);
    for(auto bundle : {&Portal2, &Portal4, &LobbyPortal}) bundle->SetServer(server);
}

std::vector<std::string> Game::GetAllAssetBundles() const
{
    std::vector<std::string> urls;
    // A bundle shared by two parts is listed once, at its first place, and parts without a URL are
    // left out.
    for(const AssetBundleObject* bundle : {&Puzzle, static_cast<const AssetBundleObject*>(&Scene), &Splash, &Logo})
        if(!bundle->Url.empty() && std::find(urls.begin(), urls.end(), bundle->Url) == urls.end()) urls.push_back(bundle->Url);
    return urls;
}

// ---- The catalogue

GameFlow::GameFlow(std::vector<Scene> givenScenes, std::vector<Lobby> givenLobbies)
    : lobbies(std::move(givenLobbies)), systemScenes(std::move(givenScenes))
{
    // System scenes go first, and the first entry under a key stays: a lobby's scene can't replace
    // a system scene with the same id or name.
    for(auto& scene : systemScenes) AddScene(scene);
    for(auto& lobby : lobbies) AddScene(lobby.Scene);
}

void GameFlow::AddScene(const Scene& scene)
{
    // The map holds separate copies under id and name, so a later change must reach both.
    if(!scene.Id.empty()) scenes.try_emplace(scene.Id, scene);
    if(!scene.Name.empty()) scenes.try_emplace(scene.Name, scene);
}

void GameFlow::SetGames(Games_ allGames, int gamesCount, Games_ allGamesVIP, int gamesCountVIP, ExoticGames_ exotic, const RoomsConfig& roomsConfig)
{
    if(allGames.empty()) return LogError("the list of rooms is empty: the former one stays");
    // Must come before the calls of Set, which read the room configs through this pointer.
    config = &roomsConfig;
    Set(classic, std::move(allGames), gamesCount, XPMode::Classic);
    Set(vip, std::move(allGamesVIP), gamesCountVIP, XPMode::VIP);
    exoticGames = std::move(exotic);
    Changed();
}

void GameFlow::Set(Rooms& rooms, Games_ all, int count, XPMode mode)
{
    // The position in the full list picks the config, so reordering the rooms changes their rules
    // and unlock levels.
    for(std::size_t i = 0; i < all.size(); ++i) all[i]->RoomConfig = std::make_shared<BingoRoomConfig>(config->GetConfigByIndex(mode, int(i)));
    // With 10 rooms, a count of 0 shows 1 and a count of 12 shows 10. An empty list shows none.
    auto shown = std::min(all.size(), std::size_t(std::max(count, 1)));
    rooms.visible.assign(all.begin(), all.begin() + std::ptrdiff_t(shown));
    rooms.all = std::move(all);
}

void GameFlow::Reveal(XPMode mode)
{
    auto& rooms = mode == XPMode::VIP ? vip : classic;
    if(rooms.visible.size() >= rooms.all.size()) return;
    // The visible rooms are the beginning of the full list, so their number is the index of the
    // next one.
    rooms.visible.push_back(rooms.all[rooms.visible.size()]);
    Changed();
}

void GameFlow::SetExoticRoomConfig(int playerLevel)
{
    // All these rooms share one config object. SetGames gives exotic rooms none, and ChangeQuest
    // none to quest rooms, so new ones have to get it afterwards.
    auto roomConfig = GetRoomConfigByLevel(playerLevel);
    for(auto& game : exoticGames) game->RoomConfig = roomConfig;
    SetQuestRoomConfig(roomConfig);
}

void GameFlow::SetQuestRoomConfig(std::shared_ptr<RoomConfig> roomConfig)
{
    for(auto& game : questGames) game->RoomConfig = roomConfig;
}

void GameFlow::RegisterLobby(const std::string& lobbyName, Scene scene)
{
    auto known = std::find_if(lobbies.begin(), lobbies.end(), [&](auto& lobby) { return lobby.Name == lobbyName; });
    if(known != lobbies.end()) {
        // Only the bundle part is assigned: the registered id and name stay, and with them the
        // keys of the map.
        auto renew = [&](Scene& registered) { static_cast<AssetBundleObject&>(registered) = scene; };
        renew(known->Scene);
        for(auto& [key, registered] : scenes) if(registered.Name == known->Scene.Name) renew(registered);
        return;
    }
    // Lets GetScene find the scene by the lobby's name when it brings no id.
    if(scene.Id.empty()) scene.Id = lobbyName;
    lobbies.push_back({lobbyName, scene});
    AddScene(scene);
}

// ---- Looking up

template<class Matches> Ref<Game> GameFlow::Find(const Matches& matches) const
{
    // The order decides between equal names or scenes: a quest's room comes before classic, VIP
    // and exotic ones.
    for(auto& game : questGames) if(matches(*game)) return game.Get();
    for(auto list : {&classic.visible, &vip.visible})
        for(auto& game : *list) if(matches(*game)) return game.Get();
    for(auto& game : exoticGames) if(matches(*game)) return game.Get();
    return {};
}

Ref<Game> GameFlow::GetGameByName(const std::string& name) const
{
    return Find([&](const Game& game) { return game.Name == name; });
}

Ref<Game> GameFlow::GetGameByScene(const std::string& sceneName) const
{
    return Find([&](const Game& game) { return !sceneName.empty() && game.Scene.Name == sceneName; });
}

Ref<Game> GameFlow::GetGameByScene(const std::string& sceneName, const Games_& games)
{
    for(auto& game : games) if(!sceneName.empty() && game->Scene.Name == sceneName) return game.Get();
    return {};
}

bool GameFlow::IsExoticGame(const Game* game) const
{
    return std::any_of(exoticGames.begin(), exoticGames.end(), [game](auto& exotic) { return exotic->Name == game->Name; });
}

int GameFlow::CountUpTo(const Rooms& rooms, int level)
{
    return int(std::count_if(rooms.visible.begin(), rooms.visible.end(), [level](auto& game) { return game->Level() <= level; }));
}

std::vector<Ref<Game>> GameFlow::WithLevel(const Rooms& rooms, int level)
{
    std::vector<Ref<Game>> found;
    for(auto& game : rooms.visible) if(game->Level() == level) found.push_back(game.Get());
    return found;
}

std::shared_ptr<RoomConfig> GameFlow::GetRoomConfigByLevel(int playerLevel) const
{
    int open = GetUnlockedGamesAmount(playerLevel);
    // Takes the count as a position, which relies on rooms ordered by level. With rooms at levels
    // 1, 5 and 10, a player at level 7 has 2 open and gets the config at index 1. A player with
    // none open gets the first room's; without a visible classic room, at() throws.
    return classic.visible.at(std::size_t(std::max(open, 1) - 1))->RoomConfig;
}

// Needs an earlier SetGames with a filled list, since the config pointer is null until then.
int GameFlow::GetGameLevelByIndex(XPMode mode, int index) const { return config->GetConfigByIndex(mode, index).LevelRequiredToUnlockRoom; }

const Scene& GameFlow::GetScene(const std::string& idOrName) const
{
    auto found = scenes.find(idOrName);
    if(found == scenes.end()) throw std::runtime_error("Scene with id " + idOrName + " was not found");
    return found->second;
}

}
