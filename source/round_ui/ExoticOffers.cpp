#include "round_ui/ExoticOffers.h"
#include "engine/Class.h"
#include "model/Player.h"
#include "monetization/OffersManager.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(WatchVideoAdToContinuePopupController);

bool ExoticBingoUtility::CanShowOffer(const Player& player, const OffersManager& offersManager)
{
    return !player.InVIPClub() && offersManager.CanShowOffer(ScenarioLocation::WatchAdToPlayExoticBingo);
}

Task<> WatchVideoAdToContinuePopupController::ShowOffer(Result success)
{
    if(std::exchange(isShowingOffer, true)) co_return;
    auto location = success == Result::VIP ? ScenarioLocation::VIPExotic : ScenarioLocation::WatchAdToPlayExoticBingo;
    bool canShow = OffersManager::Instance()->CanShowOffer(location);
    if(!canShow) PopupsManager::Instance()->TryShowCheckInternetConnectionPopup(true);
    bool isSeen = canShow && co_await Under(DestroyToken(), OffersManager::Instance()->ShowOfferAsync(location));
    isShowingOffer = false;
    if(!isSeen) co_return; // he can choose again
    result = success;
    HideInternal(false);
}

Ref<WatchVideoAdToContinuePopupController> PopupsManager::ShowWatchVideoAdToContinuePopup()
{
    return Open<WatchVideoAdToContinuePopupController>("WatchVideoAdToContinue", PopupMode::Unique, [](auto&) {});
}

}
