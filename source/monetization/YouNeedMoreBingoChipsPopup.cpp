#include "monetization/YouNeedMoreBingoChipsPopup.h"
#include "engine/Class.h"
#include "monetization/Shop.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(YouNeedMoreBingoChipsPopupController);

Ref<YouNeedMoreBingoChipsPopupController> PopupsManager::ShowYouNeedMoreBingoChipsPopup()
{
    return Open<YouNeedMoreBingoChipsPopupController>("YouNeedMoreBingoChips", PopupMode::Unique, [](auto&) {});
}

void YouNeedMoreBingoChipsPopupController::OnPlayFreeClick()
{
    FreeCard = true;
    HideInternal(true);
}

void YouNeedMoreBingoChipsPopupController::OnShopClick()
{
    HideInternal(true);
    PopupsManager::Instance()->ShowShopBestSellersPopup(ShopTab::Bingos);
}

}
