/*
 * Brings the player into a room by one of two ways, which meet in StartGame. With a popup, Load
 * waits until it closes and goes on if it reports play; without one, only missing packs are
 * downloaded first. StartGame then notes the visit, tells the listeners and loads the scene. The
 * game is held through the waits, because a new configuration can replace it meanwhile.
 */
#include "lobby/GameLoader.h"
#include "analytics/Analytic.h"
#include "content/DownloadManager.h"
#include "content/ScenesManager.h"
#include "core/AudioManager.h"
#include "core/Configuration.h"
#include "core/GameContext.h"
#include "core/PersistenceManager.h"
#include "engine/Raised.h"
#include "lobby/GameLoadPopup.h"
#include "lobby/OrlentaGameLoader.h"
#include "lobby/PortalInfoPopup.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "progression/QuestManager.h"
#include "progression/QuestPopups.h"
#include "ui/PopupExtensions.h"

namespace bingo {

namespace { std::string EnteredKey(const Game& game) { return "Entered_" + game.Name; } }

Held<GameLoader> GameLoader::Create(GamePreviewMode taskMode, PopupMode popupMode)
{
    // This edition has its own loader, which gets neither of the two arguments.
    if(Configuration::CurrentEdition == "orlenta") return New<OrlentaGameLoader>();
    return New<GameLoader>(taskMode, popupMode);
}

bool GameLoader::WasEntered(const Game& game) { return PersistenceManager::HasKey(EnteredKey(game)); }

Task<bool> GameLoader::Load(Held<Game> game, XPMode experienceMode, int keysCountToUnlock, bool showPopup)
{
    // The flag is static, so a running load holds back the other loaders too.
    if(isLoading) co_return false;
    Failure failure{"error_game_loader_load", "GameLoader.Load failed:"};
    Raised loading(isLoading);
    try {
        GameContext::GameFlow->SetExoticRoomConfig(Player::Instance()->Experience().Level);
        // Awaited inside the try, so that a failure after a wait is still reported here. A
        // cancelled load just returns false.
        if(!showPopup) co_return co_await StartLoadedGame(game, experienceMode);
        failure = PopupFailure();
        co_return co_await ShowPlayGamePopup(game, experienceMode, keysCountToUnlock);
    }
    catch(const Cancelled&) {}
    catch(...) { Analytic::ReportError(failure.key, failure.text); }
    co_return false;
}

Task<bool> GameLoader::ShowPlayGamePopup(Held<Game> game, XPMode experienceMode, int keysCountToUnlock)
{
    auto door = co_await Closed(ShowDoor(game, keysCountToUnlock));
    auto& scenes = *ScenesManager::Instance();
    // Much can change while the popup is open: it can be gone, another scene can have begun to
    // load, or the player can already be in this room.
    if(!door || !door->IsPlay() || scenes.IsLoading() || scenes.LoadedScene() == game->Scene.Name) co_return false;
    GameContext::CurrentGamePlayerCount = door->PlayersCount();
    StartGame(game, experienceMode);
    co_return true;
}

Ref<GameLoadPopupController> GameLoader::ShowDoor(Ref<Game> game, int keysCountToUnlock) const
{
    if(taskMode != GamePreviewMode::QuestTask) return ShowPortalInfoPopup(game, popupMode, keysCountToUnlock);
    auto& quests = *QuestManager::Instance();
    return ShowQuestMissionPopup(game, quests.GetRoomTasks(quests.GetSelectedRoomCoordinates()), popupMode);
}

Task<bool> GameLoader::StartLoadedGame(Held<Game> game, XPMode experienceMode)
{
    if(!DownloadManager::Instance()->IsGameBundlesPreloaded(*game)) {
        auto loading = co_await Closed(ShowRoomLoadingPopup(game, PopupMode::Default));
        // Closing the download before it lets the player in ends the attempt.
        if(!loading || !loading->IsPlay()) co_return false;
    }
    StartGame(game, experienceMode);
    co_return true;
}

void GameLoader::StartGame(Held<Game> game, XPMode experienceMode)
{
    auto& player = *Player::Instance();
    if(GameContext::GameFlow->IsExoticGame(game.Get())) player.Statistic().Set(&PlayerStatistic::LastPlayedExoticGame, game->Name);
    player.SetExperienceMode(experienceMode);
    // WasEntered asks only whether the key exists, so the number itself doesn't matter.
    PersistenceManager::SetInt(EnteredKey(*game), 1);
    StartLoading();
    AudioManager::PlaySound("RoomEnter");
    ScenesManager::Instance()->LoadGame(game);
}

}
