#include "lobby/GameLoadPopup.h"
#include "content/DownloadManager.h"
#include "engine/Class.h"
#include "model/GameFlow.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(RoomLoadingPopupController);

void GameLoadPopupController::Initialize(Ref<Game> newGame) { game = newGame; }

void GameLoadPopupController::ShowPlayButton(bool isShown)
{
    if(playButton) playButton->SetActive(isShown);
}

bool GameLoadPopupController::LetIn()
{
    DownloadManager::Instance()->SetCurrentGame(game);
    ShowPlayButton(true);
    return true;
}

void GameLoadPopupController::StartGameOrPreload() { Play(); }

void GameLoadPopupController::Play()
{
    isPlay = true;
    HideInternal(false);
}

// ---- Nothing but the way

void RoomLoadingPopupController::Initialize(Ref<Game> newGame)
{
    GameLoadPopupController::Initialize(newGame);
    booth->Show(*game);
}

void RoomLoadingPopupController::OnFirstFrame()
{
    GameLoadPopupController::OnFirstFrame();
    if(LetIn()) StartGameOrPreload();
}

Ref<RoomLoadingPopupController> PopupsManager::ShowRoomLoadingPopup(Ref<Game> game, PopupMode mode)
{
    return Open<RoomLoadingPopupController>("RoomLoading", mode, [&](auto& popup) { popup.Initialize(game); });
}

}
