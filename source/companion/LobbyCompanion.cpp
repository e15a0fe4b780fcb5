/*
 * Greets the player in the lobby, one second after the first frame and again when the owl is
 * tapped. Popup events keep a list of popups with an owl of their own; the lobby's owl shows only
 * while that list is empty and the companion popup isn't in front.
 */
#include "companion/LobbyCompanion.h"
#include "companion/CompanionPopup.h"
#include "companion/language/AIService.h"
#include "engine/Class.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(LobbyCompanion);

void LobbyCompanion::OnFirstFrame()
{
    owl->OwlClicked.Add(this, &LobbyCompanion::OnOwlClicked);
    CompanionPopupController::CameForward.Add(this, &LobbyCompanion::OnCameForward);
    PopupsManager::Instance()->PopupShown.Add(this, &LobbyCompanion::OnPopupShown);
    PopupsManager::Instance()->PopupHidden.Add(this, &LobbyCompanion::OnPopupHidden);
    StartRoutine(Welcome());
}

void LobbyCompanion::OnPopupShown(PopupController* popup)
{
    if(!popup->Owner().Find("owl")) return;
    elsewhere.push_back(popup);
    Show();
}

void LobbyCompanion::OnPopupHidden(PopupController* popup)
{
    std::erase(elsewhere, popup);
    Show();
}

Routine LobbyCompanion::Welcome()
{
    co_await Seconds(1);
    Greet().Forget();
}

bool LobbyCompanion::CanSpeak() const { return !isThinking && !owl->IsSpeaking() && !PopupsManager::Instance()->HasPopup(); }

// Without a language model the owl says one of the lines that ship with the game.
Task<> LobbyCompanion::Greet()
{
    if(!CanSpeak()) co_return;
    // Set before the wait, so that another tap can't request a second greeting meanwhile.
    isThinking = true;
    auto line = co_await Under(DestroyToken(), AIService::Instance()->GetPersonalizedGreetingAsync());
    isThinking = false;
    if(!line) line = dialog.Next(CompanionSituation::Greeting);
    // Asked again, since a popup may have opened during the wait; the line is then dropped.
    if(line && CanSpeak()) owl->Say(*line);
}

}
