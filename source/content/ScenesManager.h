#pragma once
#include "content/LoadingActions.h"
#include "core/Singleton.h"
#include "model/GameFlow.h"

namespace bingo {

// Takes the player from place to place: the lobbies, the rooms. The loading screen covers the way, on which the content
// packs of the new place are loaded. One journey at a time; whatever goes wrong, it ends somewhere.
class ScenesManager : public Singleton<ScenesManager> {
public:
    Event<> LevelStartLoading, LevelLoaded; // both while IsLoading

    // ---- Where the player is
    const std::string& LoadedScene() const;
    const std::string& PreviousScene() const { return previousScene; } // before the latest journey; none at first
    Ref<Game> GetCurrentGame() const;
    bool IsGame() const { return bool(GetCurrentGame()); }
    bool IsLobby() const;
    bool IsStartScene() const { return LoadedScene() == Scene::Start; }
    bool IsLoading() const { return isLoading; }
    Ref<Game> LastGame() const { return lastGame; }

    // ---- Where he goes. Refused on the way; the place where he is is loaded again only by force.
    void LoadGame(Ref<Game> game);
    void LoadScene(const std::string& idOrName, bool forceReload = false); // an unknown one is a failure
    void LoadLobby(const std::string& idOrName = Scene::Lobby, bool forceReload = false);
    void LoadLastLobby(bool forceReload = false); // from a lobby: the default one

    // ---- Anywhere else, also where he is already. The way back is LoadLastLobby.
    void LoadCustomScene(Scene scene, bool forceLoad = false); // by force: if another scene is loading, this one follows it
    void LoadQuest(Scene scene) { LoadCustomScene(std::move(scene), true); }

    // ---- The gift shop. What a new level has promised stays open until the player has chosen his gifts, also over a restart.
    void OpenKittyGiftShop(int oldPlayerLevel);
    void LoadKittyGiftShop(int oldPlayerLevel); // opens it, and takes him there
    bool IsKittyGiftShopOpen() const;
    int KittyPlayerLevel() const; // before the level that led there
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
    std::optional<Scene> nextScene; // after the journey that he is on
    bool isLoading = false;
    int kittyPlayerLevel = 1;

    BOOST_DESCRIBE_CLASS(ScenesManager, (Component), (), (), ())
};

}
