/*
 * Opens the gift popup on a chosen page and runs the lobby button that counts the gifts to claim.
 * The popup only switches pages: its tabs report the index shown, and the page with that index
 * stays active. The button asks the server for gifts when the list connects and redraws when it
 * changes. With nothing to claim it counts down to the next gift, and the end of the countdown
 * redraws it.
 */
#include "profile/GiftsPopup.h"
#include "analytics/Analytic.h"
#include "backend/GiftsList.h"
#include "core/GameContext.h"
#include "core/TimeManager.h"
#include "engine/Class.h"
#include "monetization/VIPManager.h"
#include "ui/MessagePopup.h"
#include "ui/PopupsManager.h"
#include "ui/Tabs.h"

namespace bingo {

REGISTER(GiftsPopupController);
REGISTER(GiftsButton);

Ref<GiftsPopupController> ShowGiftsPopup(GiftPopupMode mode)
{
    return PopupsManager::Instance()->Open<GiftsPopupController>("Gifts", PopupMode::Default, [&](auto& popup) {
        popup.SetMode(mode);
        Analytic::SendEvent("gift_center_popup");
    });
}

void GiftsPopupController::OnCreated() { tabs->Shown.Add(this, &GiftsPopupController::ShowPage); }
// The mode's value is the tab's index and then the page's, so Send, which is 1, opens pages[1].
void GiftsPopupController::SetMode(GiftPopupMode mode) { tabs->Show(int(mode)); }

void GiftsPopupController::ShowPage(int page)
{
    for(int i = 0; i < int(pages.size()); ++i) pages[std::size_t(i)]->SetActive(i == page);
}

void GiftsPopupController::OnError()
{
    TryShowCheckInternetConnectionPopup(true);
    HideInternal(false);
}

// ---- The lobby's button

void GiftsButton::OnCreated()
{
    auto gifts = GameContext::GiftsList;
    bool isOpen = gifts && GameContext::FriendsList->IsStarted();
    SetActive(isOpen);
    if(!isOpen) return;
    gifts->Changed.Add(this, &GiftsButton::Show);
    gifts->Connected.Add(this, &GiftsButton::Load);
    // The connection may be older than this button, so its event alone could come too late.
    if(gifts->IsConnected()) Load();
}

void GiftsButton::Load() { GameContext::GiftsList->UpdateFromServer().Forget(); }

void GiftsButton::Show()
{
    if(!IsActive()) return; // a hidden button can't run its countdown
    auto gifts = GameContext::GiftsList;
    bool isMember = VIPManager::Instance()->InVIPClub();
    int count = gifts && gifts->WasUpdatedFromServer() ? gifts->GetGiftsCount(isMember) : 0;
    badge->SetActive(count > 0);
    badgeLabel->SetText(std::to_string(count));
    timer->SetActive(false);
    nameLabel->SetActive(true);
    // Before the first answer from the server the plain name stays, as there is no time to count
    // to.
    if(count > 0 || !gifts || !gifts->WasUpdatedFromServer()) return;
    // Made once and kept, so that Stopped has one subscription however often the button redraws.
    if(!timerController) {
        timerController = New<TimerController>(&timer->Owner(), nameLabel, timer, this, TimeManager::Instance());
        timerController->Stopped.Add(this, &GiftsButton::Show);
    }
    timerController->SetTime(gifts->GetNextMinGiftTime(isMember) + 1); // gifts come just after their time
}

}
