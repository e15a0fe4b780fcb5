/*
 * Keeps a button in the lobby in step with the offer for one location. OfferDoor runs a loop that
 * asks for an offer and calls Show or Hide; SaleButton answers by loading or removing the offer's
 * icon. Finished offers, new configurations and failed entries are reasons to check again.
 */
#include "lobby/SaleButton.h"
#include "content/AssetBundlesLoadersQueue.h"
#include "core/Application.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "core/TimeManager.h"
#include "engine/Class.h"
#include "monetization/OffersConfiguration.h"
#include "monetization/OffersManager.h"

namespace bingo {

REGISTER(OfferDoor);
REGISTER(SaleButton);

void OfferDoor::OnCreated()
{
    OffersManager::Instance()->OfferFinished.Add(this, &OfferDoor::OnOfferFinished);
    Application::Instance()->ConfigsWasUpdated.Add(this, &OfferDoor::OnConfigsWasUpdated);
}

void OfferDoor::Check()
{
    // The old loop has to end first, or two would run side by side.
    StopAllRoutines();
    if(IsActive()) StartRoutine(KeepChecking());
}

Routine OfferDoor::KeepChecking()
{
    for(;;) {
        OfferItem offer;
        if(!OffersManager::Instance()->CanShowOffer(location, offer)) {
            Hide();
            co_await Seconds(GameContext::BingoConfig->Get<OffersConfiguration>().SaleButtonOfferCheckTimeout);
            continue;
        }
        Show(offer);
        // An offer without an end needs no watching, so the loop stops until the next Check.
        if(offer.ProductExpirationTime <= 0) co_return;
        // When the time is up, the outer loop asks again, and either the next offer or nothing
        // takes its place.
        do co_await RealSeconds(1);
        while(TimeManager::UnixTime() < offer.ProductExpirationTime);
    }
}

// A refused entry means that the button may be out of date.
void OfferDoor::OnOfferClick() { if(!OffersManager::Instance()->EnterToOfferLocation(location)) Check(); }

// ---- The sale's own door

void SaleButton::Show(const OfferItem& offer)
{
    if(!offer.Data.lobby_icon) return Hide();
    // The same icon isn't loaded again at every check.
    if(icon != offer.Data.lobby_icon) ShowIcon(*offer.Data.lobby_icon).Forget();
}

void SaleButton::Hide()
{
    // The address is read from icon, so the pack goes back before the reset.
    if(icon && !icon->assetBundleUrl.empty()) GetAbove<AssetBundlesLoadersQueue>()->RemoveUrl(icon->assetBundleUrl);
    icon.reset();
    if(view) view->Destroy();
    view = {};
}

Task<> SaleButton::ShowIcon(PrefabData wanted)
{
    // Noted before the wait, so that a later Show or Hide can be recognised afterwards.
    icon = wanted;
    Mould mould;
    if(!wanted.assetBundleUrl.empty())
        mould = co_await GetAbove<AssetBundlesLoadersQueue>()->LoadGameObjectAsync(wanted.prefabName, wanted.assetBundleUrl, DestroyToken());
    else if(auto local = OffersManager::Instance()->TryGetLocalPopup(wanted.prefabName)) mould = *local;
    // If the icon was replaced or removed during loading, this result is dropped. Until here, the
    // previous view stays visible.
    if(!mould || icon != wanted) co_return;
    if(view) view->Destroy();
    view = AddChild(mould, &Owner());
    if(auto button = view->GetBelow<Button>()) button->click.Add(this, &SaleButton::OnOfferClick);
}

}
