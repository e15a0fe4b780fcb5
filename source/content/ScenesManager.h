#pragma once
#include "content/LoadingActions.h"
#include "core/Singleton.h"
#include "model/GameFlow.h"

namespace bingo {

// Takes the player from place to place: the lobbies, the rooms. The loading screen covers the way, on which the content
// packs of the new place are loaded. Only one place loads at a time. If it can't be loaded, the player gets back to a lobby.
class ScenesManager : public Singleton<ScenesManager> {
public:
    Event<> LevelStartLoading, LevelLoaded; // both are raised while IsLoading is true

    // ---- Where the player is
    const std::string& LoadedScene() const;
    const std::string& PreviousScene() const { return previousScene; } // before the latest journey; empty at first
    Ref<Game> GetCurrentGame() const;
    bool IsGame() const { return bool(GetCurrentGame()); }
    bool IsLobby() const;
    bool IsStartScene() const { return LoadedScene() == Scene::Start; }
    bool IsLoading() const { return isLoading; }
    Ref<Game> LastGame() const { return lastGame; }

    // ---- Going to a place. Calls during a journey are ignored. The present place is loaded again only by force
    void LoadGame(Ref<Game> game);
    void LoadScene(const std::string& idOrName, bool forceReload = false); // throws for an unknown one
    void LoadLobby(const std::string& idOrName = Scene::Lobby, bool forceReload = false);
    void LoadLastLobby(bool forceReload = false); // in a lobby: the default one

    // ---- Going to any scene, even the present one. LoadLastLobby leads back
    void LoadCustomScene(Scene scene, bool forceLoad = false); // by force: if another scene is loading, this one follows it
    void LoadQuest(Scene scene) { LoadCustomScene(std::move(scene), true); }

    // ---- The gift shop. After a new level it stays open until the player has chosen his gifts, even after a restart
    void OpenKittyGiftShop(int oldPlayerLevel);
    void LoadKittyGiftShop(int oldPlayerLevel); // opens it, and takes the player there
    bool IsKittyGiftShopOpen() const;
    int KittyPlayerLevel() const; // before the new level
    void FinishKittyGiftShop();

private:
    void StartSceneLoading();
    void SetCurrentGame(Ref<Game> game);
    void Load(Held<ExecutingAction> packs, const std::string& sceneName);
    Routine LoadSceneCoroutine(std::string sceneName);
    void Arrive();
    void OnPacksFailedToLoad();
    void OnGameFailedToLoad();
    void OnSceneFailedToLoad();

    Held<ExecutingAction> chain;
    Held<Game> lastGame; // its packs stay loaded until another room is entered
    std::string lastLobby, previousScene, loadingScene;
    std::optional<Scene> nextScene; // loaded after the present journey
    bool isLoading = false;
    int kittyPlayerLevel = 1;

    BOOST_DESCRIBE_CLASS(ScenesManager, (Component), (), (), ())
};

}
