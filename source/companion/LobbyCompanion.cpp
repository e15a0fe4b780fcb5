#include "companion/LobbyCompanion.h"
#include "engine/Class.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(LobbyCompanion);

void LobbyCompanion::OnFirstFrame()
{
    owl->OwlClicked.Add(this, &LobbyCompanion::Greet);
    StartRoutine(Welcome());
}

Routine LobbyCompanion::Welcome()
{
    co_await Seconds(1);
    Greet();
}

void LobbyCompanion::Greet()
{
    if(owl->IsSpeaking() || PopupsManager::Instance()->HasPopup()) return;
    if(auto line = dialog.Next(CompanionSituation::Greeting)) owl->Say(*line);
}

}
