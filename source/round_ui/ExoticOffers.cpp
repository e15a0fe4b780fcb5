/*
 * Decides whether a player is offered an advertisement for such a room, and runs the offer. The
 * popup's two buttons share one coroutine, which closes the popup with a result only after the
 * offer has succeeded.
 */
#include "round_ui/ExoticOffers.h"
#include "engine/Class.h"
#include "model/Player.h"
#include "monetization/OffersManager.h"
#include "ui/MessagePopup.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(WatchVideoAdToContinuePopupController);

bool ExoticBingoUtility::CanShowOffer(const Player& player, const OffersManager& offersManager)
{
    return !player.InVIPClub() && offersManager.CanShowOffer(ScenarioLocation::WatchAdToPlayExoticBingo);
}

Task<bool> ExoticBingoUtility::ShowOffer(ScenarioLocation location, CancelToken token)
{
    auto& offers = *OffersManager::Instance();
    if(offers.CanShowOffer(location)) co_return co_await Under(token, offers.ShowOfferAsync(location));
    // Without an offer to show, the player gets the connection popup and the answer is false, as
    // for a failed offer.
    TryShowCheckInternetConnectionPopup(true);
    co_return false;
}

Task<> WatchVideoAdToContinuePopupController::ShowOffer(Result success)
{
    // A second click while an offer is running ends here, so two offers can't overlap.
    if(std::exchange(isShowingOffer, true)) co_return;
    auto location = success == Result::VIP ? ScenarioLocation::VIPExotic : ScenarioLocation::WatchAdToPlayExoticBingo;
    bool isSeen = co_await ExoticBingoUtility::ShowOffer(location, DestroyToken());
    isShowingOffer = false;
    if(!isSeen) co_return; // the popup stays, and the player can choose again
    // Set before hiding, so that whoever waits for the popup to close reads the new result instead
    // of Cancel.
    result = success;
    HideInternal(false);
}

Ref<WatchVideoAdToContinuePopupController> ShowWatchVideoAdToContinuePopup()
{
    return PopupsManager::Instance()->Open<WatchVideoAdToContinuePopupController>("WatchVideoAdToContinue", PopupMode::Unique);
}

}
