#include "lobby/GameLoadPopup.h"
#include "engine/Class.h"

namespace bingo {

void GameLoadPopupController::LetIn()
{
    ShowPlayButton(true);
}

void GameLoadPopupController::StartGameOrPreload()
{
    Play();
}

void GameLoadPopupController::Play()
{
    isPlay = true;
    HideInternal(false);
}

}
