/*
 * Counts the seconds without a touch and then hangs a cursor on the current booth. Until
 * Initialize is called the timeout is 0, which keeps Update idle.
 */
#include "lobby/LobbyInactivityMonitor.h"
#include "engine/Class.h"
#include "engine/Clocks.h"
#include "engine/Screen.h"
#include "lobby/LobbyScrollController.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(LobbyInactivityMonitor);

void LobbyInactivityMonitor::Initialize(Ref<LobbyScrollController> newLobbyScroll, float newInactivityTimeoutSeconds)
{
    lobbyScroll = newLobbyScroll;
    inactivityTimeoutSeconds = newInactivityTimeoutSeconds;
    screen.Touched.Add(this, &LobbyInactivityMonitor::OnTouched);
}

void LobbyInactivityMonitor::OnTouched()
{
    inactiveSeconds = 0;
    if(cursor) cursor->Destroy();
}

void LobbyInactivityMonitor::Update()
{
    if(inactivityTimeoutSeconds <= 0 || cursor) return;
    // An open popup starts the count anew.
    inactiveSeconds = PopupsManager::Instance()->HasPopup() ? 0 : inactiveSeconds + clocks.Delta();
    if(inactiveSeconds < inactivityTimeoutSeconds) return;
    // Without a booth to point to, the next try comes after another full timeout.
    inactiveSeconds = 0;
    if(auto portal = lobbyScroll->CurrentPortal()) cursor = AddChild(Template<>("lobby/inactivity_cursor"), &portal->Owner());
}

}
