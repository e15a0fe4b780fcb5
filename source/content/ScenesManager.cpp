#include "content/ScenesManager.h"
#include "analytics/Analytic.h"
#include "content/DownloadManager.h"
#include "content/LoadAssetBundlesAction.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "core/PersistenceManager.h"
#include "engine/Class.h"
#include "engine/Screen.h"
#include "engine/World.h"
#include "ui/LoadingScreen.h"
#include "ui/MessagePopup.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(ScenesManager);

namespace {
constexpr auto Source = "SCENE_LOADER";
constexpr auto DownloadKey = "ScenesManager";
constexpr float Settling = 0.15f; // seconds that a new scene stays covered; longer while its pictures are being drawn

// A listener that fails doesn't stop the journey.
void Announce(const Event<>& event)
{
    event.RaiseGuarded([](const std::exception_ptr&) {
        Analytic::ReportError("error_scene_event", "a scene is loaded, and someone fails at it:", "SCENES");
    });
}
}

// Closes a popup when the player leaves its place, such as the menu or a cue of the round. All other popups stay open.
class GoesWithScene : public Component {
    void OnCreated() override
    {
        if(auto scenes = ScenesManager::Instance()) scenes->LevelStartLoading.Add(this, &GoesWithScene::OnLevelStartLoading);
    }
    void OnLevelStartLoading() { Get<PopupController>()->HideInternal(false); }

    BOOST_DESCRIBE_CLASS(GoesWithScene, (Component), (), (), ())
};
REGISTER(GoesWithScene);

// ---- Where the player is

const std::string& ScenesManager::LoadedScene() const { return world.ActiveScene(); }
Ref<Game> ScenesManager::GetCurrentGame() const { return GameContext::GameFlow ? GameContext::GameFlow->GetGameByScene(LoadedScene()) : nullptr; }

bool ScenesManager::IsLobby() const
{
    if(!GameContext::GameFlow) return false;
    auto& lobbies = GameContext::GameFlow->Lobbies();
    return std::any_of(lobbies.begin(), lobbies.end(), [this](auto& lobby) { return lobby.Scene.Name == LoadedScene(); });
}

// ---- Where the player goes

void ScenesManager::LoadGame(Ref<Game> game)
{
    if(!game || isLoading) return;
    auto name = game->Name;
    Held<Game> kept = game;
    StartSceneLoading();
    if(auto renewed = GameContext::GameFlow->GetGameByName(name)) kept = renewed; // a new configuration has come into force
    SetCurrentGame(kept);
    auto packs = New<LoadAssetBundlesAction>(*kept, DownloadKey);
    packs->FailedToLoad.Add(this, &ScenesManager::OnPacksFailedToLoad);
    packs->FailedToLoad.Add(this, &ScenesManager::OnGameFailedToLoad);
    Load(packs, kept->Scene.Name);
}

void ScenesManager::LoadScene(const std::string& idOrName, bool forceReload)
{
    if(isLoading || (LoadedScene() == idOrName && !forceReload)) return;
    LoadCustomScene(GameContext::GameFlow->GetScene(idOrName));
}

void ScenesManager::LoadCustomScene(Scene scene, bool forceLoad)
{
    if(isLoading) {
        if(forceLoad) nextScene = std::move(scene);
        return;
    }
    StartSceneLoading();
    auto packs = New<LoadAssetBundlesAction>(scene, DownloadKey);
    packs->FailedToLoad.Add(this, &ScenesManager::OnPacksFailedToLoad);
    packs->FailedToLoad.Add(this, &ScenesManager::OnSceneFailedToLoad);
    Load(packs, scene.Name);
}

void ScenesManager::LoadLobby(const std::string& idOrName, bool forceReload)
{
    if(isLoading) return;
    lastLobby = idOrName;
    LoadScene(idOrName, forceReload);
}

void ScenesManager::LoadLastLobby(bool forceReload)
{
    LoadLobby(lastLobby.empty() || IsLobby() ? Scene::Lobby : std::string(lastLobby), forceReload);
}

// ---- The gift shop

namespace { constexpr auto KittyLevelKey = "KittyGiftShopPlayerLevel"; }

void ScenesManager::OpenKittyGiftShop(int oldPlayerLevel)
{
    PersistenceManager::SetInt(KittyLevelKey, oldPlayerLevel);
    PersistenceManager::Save();
    kittyPlayerLevel = oldPlayerLevel;
}

void ScenesManager::LoadKittyGiftShop(int oldPlayerLevel)
{
    OpenKittyGiftShop(oldPlayerLevel);
    Scene shipped;
    shipped.Name = Scene::KittyGiftShop;
    LoadCustomScene(GameContext::BingoConfig->GameFlowConfig.KittyGiftShopScene.value_or(shipped));
}

bool ScenesManager::IsKittyGiftShopOpen() const { return PersistenceManager::HasKey(KittyLevelKey); }
int ScenesManager::KittyPlayerLevel() const { return IsKittyGiftShopOpen() ? PersistenceManager::GetInt(KittyLevelKey, 1) : kittyPlayerLevel; }

void ScenesManager::FinishKittyGiftShop()
{
    kittyPlayerLevel = KittyPlayerLevel();
    PersistenceManager::DeleteKey(KittyLevelKey);
    PersistenceManager::Save();
}

// ---- The way

void ScenesManager::StartSceneLoading()
{
    LoadingScreen::Show(Source);
    previousScene = LoadedScene();
    isLoading = true;
    Announce(LevelStartLoading);
}

// Coming back to the same room, the player finds its packs still loaded.
void ScenesManager::SetCurrentGame(Ref<Game> game)
{
    if(lastGame && lastGame->Name != game->Name)
        for(auto& url : lastGame->GetAllAssetBundles()) DownloadManager::Instance()->RemoveReferenceFromAssetBundle(url, DownloadKey);
    lastGame = game;
}

void ScenesManager::Load(Held<ExecutingAction> packs, const std::string& sceneName)
{
    loadingScene = sceneName;
    chain = New<LinearMultyAction>(ExecutingAction::Actions{packs,
        New<CoroutineAction>(this, [this, sceneName] { return LoadSceneCoroutine(sceneName); })});
    Held(chain)->Execute(); // Held, since a failure inside the call replaces the chain
}

Routine ScenesManager::LoadSceneCoroutine(std::string sceneName)
{
    co_await EndOfFrame(); // the loading screen is drawn before the work begins
    try { co_await world.LoadScene(sceneName); }
    catch(...) {
        Analytic::ReportError("error_load_scene", fmt::format("the scene {} can't be entered:", sceneName), "SCENES");
        OnSceneFailedToLoad();
        co_return;
    }
    co_await RealSeconds(Settling);
    if(screen.IsPreparing()) co_await Until([] { return !screen.IsPreparing(); });
    Arrive();
}

void ScenesManager::Arrive()
{
    Announce(LevelLoaded);
    isLoading = false;
    if(auto next = std::exchange(nextScene, {})) LoadCustomScene(std::move(*next));
    else LoadingScreen::Hide(Source);
}

// ---- What went wrong

void ScenesManager::OnPacksFailedToLoad()
{
    if(!FindErrorMessage()) TryShowCheckInternetConnectionPopup(true); // otherwise the player knows already
}

void ScenesManager::OnGameFailedToLoad()
{
    isLoading = false;
    LoadLastLobby(true);
}

// If the player is still in a lobby, he stays there. Otherwise he goes to the default lobby, which ships with the game.
// If that one can't be loaded either, the game ends.
void ScenesManager::OnSceneFailedToLoad()
{
    if(IsLobby()) {
        lastLobby = LoadedScene();
        return Arrive();
    }
    isLoading = false;
    if(loadingScene == Scene::Lobby) world.Quit("The lobby can't be opened; the game's files are damaged, install it again.");
    else LoadLobby(Scene::Lobby, true);
}

}
