/*
 * Moves the player between scenes behind the loading screen. LoadGame and LoadLobby start Load
 * without waiting for it, and isLoading turns further requests away until it is done. Load
 * announces the start, covers the screen, enters the scene and announces the end.
 */
#include "core/ScenesManager.h"
#include "analytics/Analytic.h"
#include "core/GameContext.h"
#include "core/Logger.h"
#include "engine/Class.h"
#include "engine/World.h"
#include "ui/LoadingScreen.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(ScenesManager);

namespace {
constexpr auto Source = "SCENE_LOADER";
constexpr float Settling = 0.15f; // seconds in which a new scene draws its pictures behind the cover
}

const std::string& ScenesManager::LoadedScene() const { return world.ActiveScene(); }
// Null before GameFlow is set; IsGame relies on that.
Ref<Game> ScenesManager::GetCurrentGame() const { return GameContext::GameFlow ? GameContext::GameFlow->GetGameByScene(LoadedScene()) : nullptr; }

void ScenesManager::LoadGame(Ref<Game> game) { if(game && !isLoading) Load(game->Scene.Name).Forget(); }

void ScenesManager::LoadLobby(const std::string& name)
{
    if(isLoading) return;
    // Noted before the scene is entered, because Load falls back to this lobby when a scene fails.
    lastLobby = name;
    Load(GameContext::GameFlow->GetScene(name).Name).Forget();
}

// The name is taken by value: the coroutine outlives the call that started it, and a reference
// could dangle.
Task<> ScenesManager::Load(std::string sceneName)
{
    isLoading = true;
    LevelStartLoading();
    LoadingScreen::Show(Source);
    co_await EndOfFrame(); // the cover is drawn before the work begins
    PopupsManager::Instance()->HideAllPopups(false);
    // The fallback is tried once and its result isn't looked at; the cover is lifted in either
    // case.
    if(!co_await Enter(sceneName)) co_await Enter(GameContext::GameFlow->GetScene(lastLobby).Name);
    co_await RealSeconds(Settling);
    LoadingScreen::Hide(Source);
    // Cleared before LevelLoaded, so a listener can start the next journey at once.
    isLoading = false;
    LevelLoaded();
}

Task<bool> ScenesManager::Enter(std::string sceneName)
{
    // A failure becomes false here; if it escaped, Load would stop with the cover up and isLoading
    // set.
    try {
        co_await world.LoadScene(sceneName);
        co_return true;
    }
    catch(...) {
        Logger::LogError(fmt::format("the scene {} can't be entered: {}", sceneName, Describe(std::current_exception())), "SCENES");
        Analytic::SendError("error_load_scene", std::current_exception());
        co_return false;
    }
}

}
