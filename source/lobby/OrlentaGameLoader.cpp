/*
 * Starts a room directly, or first shows the popup with the advertisement if the room is exotic
 * and such an offer can be shown. The result is false if a scene is loading, the room is already
 * there or the player declines.
 */
#include "lobby/OrlentaGameLoader.h"
#include "content/ScenesManager.h"
#include "core/GameContext.h"
#include "lobby/GameLoadPopup.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "monetization/OffersManager.h"
#include "round_ui/ExoticOffers.h"
#include "ui/PopupExtensions.h"

namespace bingo {

Task<bool> OrlentaGameLoader::ShowPlayGamePopup(Held<Game> game, XPMode experienceMode, int)
{
    auto& scenes = *ScenesManager::Instance();
    if(scenes.IsLoading() || scenes.LoadedScene() == game->Scene.Name) co_return false;
    bool isForAd = GameContext::GameFlow->IsExoticGame(game.Get())
        && ExoticBingoUtility::CanShowOffer(*Player::Instance(), *OffersManager::Instance());
    if(!isForAd) co_return co_await StartLoadedGame(game, experienceMode);

    auto popup = co_await Closed(ShowWatchAdToPlayExotic(game, PopupMode::Default));
    // A popup that comes back null counts as a refusal.
    if(!popup || !popup->IsPlay()) co_return false;
    StartGame(game, experienceMode);
    co_return true;
}

}
