#pragma once
#include "core/Singleton.h"
#include "model/GameFlow.h"

namespace bingo {

// Takes the player from place to place: the lobby, the rooms. The loading screen covers the way; one journey at a time.
class ScenesManager : public Singleton<ScenesManager> {
public:
    Event<> LevelStartLoading, LevelLoaded;

    const std::string& LoadedScene() const;
    Ref<Game> GetCurrentGame() const;
    bool IsGame() const { return bool(GetCurrentGame()); }
    bool IsLoading() const { return isLoading; }

    void LoadGame(Ref<Game> game);
    void LoadLobby(const std::string& name = Scene::Lobby);
    void LoadLastLobby() { LoadLobby(lastLobby); }

private:
    Task<> Load(std::string sceneName);
    Task<bool> Enter(std::string sceneName); // false: it can't be entered

    std::string lastLobby = Scene::Lobby;
    bool isLoading = false;

    BOOST_DESCRIBE_CLASS(ScenesManager, (Component), (), (), ())
};

}
