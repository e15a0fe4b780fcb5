#include "content/ScenesManager.h"
#include "core/PersistenceManager.h"
#include "engine/Json.h"
#include "monetization/OffersManager.h"
#include "monetization/TimerView.h"

// Offers that run for a time. One that the player closes early waits behind an icon in lobbies and rooms, even after a restart.
namespace bingo {

namespace { constexpr auto TimeOfferKey = "TimeOffer"; }

void OffersManager::LoadCurrentTimeOffer()
{
    auto text = PersistenceManager::GetString(TimeOfferKey, "");
    if(text.empty()) return;
    try { currentTimeOffer = FromJson<TimeOffer>(text); }
    catch(const std::exception&) {}
    if(currentTimeOffer && !currentTimeOffer->TimeLeft()) currentTimeOffer.reset();
    TryToShowTimerIcon();
}

void OffersManager::SaveCurrentTimeOffer() const
{
    PersistenceManager::SetString(TimeOfferKey, HasValidTimeOffer() ? ToJson(*currentTimeOffer) : "");
    PersistenceManager::Save();
}

// If the same offer is shown again, its time runs on while there is any left.
const TimeOffer& OffersManager::StartTimeOffer(const OfferItem& offer)
{
    if(!currentTimeOffer || currentTimeOffer->Offer.Id != offer.Id || !currentTimeOffer->TimeLeft()) currentTimeOffer = TimeOffer();
    currentTimeOffer->Offer = offer;
    if(!currentTimeOffer->StartTime) currentTimeOffer->StartTime = DateTime::UtcNow();
    SaveCurrentTimeOffer();
    return *currentTimeOffer;
}

void OffersManager::CheckCurrentTimeOfferClosing(const OfferItem& offer, const OfferActionEventArgs& result)
{
    if(!currentTimeOffer || !(currentTimeOffer->Offer == offer)) return;
    if(result.Successful() || !currentTimeOffer->IsValid()) OnTimerFinished();
}

// ---- The icon

void OffersManager::TryToShowTimerIcon()
{
    auto scenes = ScenesManager::Instance();
    if(timerIcon && HasValidTimeOffer() && !IsOfferShowing() && scenes && (scenes->IsLobby() || scenes->IsGame()))
        timerIcon->Show(*currentTimeOffer, scenes->IsGame());
}

void OffersManager::HideTimerIcon() { if(timerIcon) timerIcon->Hide(); }

void OffersManager::OnTimerClick()
{
    if(IsOfferShowing() || !HasValidTimeOffer()) return;
    currentLocation = ScenarioLocation::Tray;
    Begin(currentTimeOffer->Offer, {});
}

void OffersManager::OnTimerFinished()
{
    currentTimeOffer.reset();
    SaveCurrentTimeOffer();
}

}
