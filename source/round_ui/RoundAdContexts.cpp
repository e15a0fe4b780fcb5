/*
 * Loads the scene that the player should return to after an offer.
 */
#include "round_ui/RoundAdContexts.h"
#include "content/ScenesManager.h"
#include "lobby/UnlockPopups.h"
#include "model/Player.h"
#include "progression/QuestManager.h"

namespace bingo {

Task<> FinishRoundAdContext::BringBack()
{
    auto& scenes = *ScenesManager::Instance();
    if(goesToLobby) scenes.LoadLastLobby();
    else scenes.LoadGame(scenes.LastGame());
    // The popup has to wait for the new level, or it would open during the change of scenes. Rooms
    // the player has unlocked by a purchase aren't announced.
    co_await scenes.LevelLoaded.Next(scenes.DestroyToken());
    if(unlockedGame && !Player::Instance()->Purchases().HasUnlockedGame(unlockedGame->Name))
        ShowUnlockedLocationPopup(unlockedGame, PopupMode::Default);
}

void QuestAdContext::Restore()
{
    if(needToLoadQuestLobby) QuestManager::Instance()->LoadQuestLobby();
    else QuestManager::Instance()->PlayRoom(roomCoordinates, false);
}

}
