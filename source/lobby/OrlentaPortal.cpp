/*
 * Adds two things to the common booth: a tooltip while the room is locked, and a download guard on
 * the play button once it is open. UpdateLock switches between them whenever the lock is shown
 * anew.
 */
#include "lobby/OrlentaPortal.h"
#include "content/PackDoor.h"
#include "engine/Class.h"
#include "lobby/UnlockPopups.h"
#include "model/GameFlow.h"

namespace bingo {

REGISTER(TooltipView);
REGISTER(OrlentaPortal);

void TooltipView::Setup(int requiredLevel, int price)
{
    // Further taps neither restart the countdown nor start a second one that would hide the
    // tooltip early.
    if(IsActive()) return;
    SetActive(true);
    tooltipLabel->SetText(fmt::format("Reach Level {}\nto Unlock\nthis Room or", requiredLevel));
    tooltipUnlockKeyLabel->SetText(fmt::format("Unlock with {}x", price));
    StartRoutine(Leave());
}

Routine TooltipView::Leave()
{
    co_await Seconds(duration);
    SetActive(false);
}

// ---- Closed

void OrlentaPortal::Setup(Ref<Game> game, int keysCountToUnlock)
{
    Portal::Setup(game, keysCountToUnlock);
    tooltip->UnlockClick.Add(this, &OrlentaPortal::OnUnlockClick);
    download->Opened.Add(this, &OrlentaPortal::OnPortalClick);
}

void OrlentaPortal::ShowTooltip() { tooltip->Setup(PortalGame()->Level(), KeysCountToUnlock()); }
void OrlentaPortal::OnUnlockClick() { UnlockRoomWithKeys(PortalGame(), KeysCountToUnlock(), DestroyToken()).Forget(); }

// ---- Open

void OrlentaPortal::UpdateLock()
{
    Portal::UpdateLock();
    if(!IsOpened()) return download->Hide();
    // The room may have been unlocked while the tooltip was still up.
    tooltip->SetActive(false);
    download->Guard(&PlayButton()->Owner(), PortalGame());
}

}
