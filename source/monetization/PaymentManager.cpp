#include "monetization/PaymentManager.h"
#include "engine/Class.h"
#include "monetization/Shop.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(PaymentManager);

void PaymentManager::Initialize()
{
    // What was paid for just before the game ended reaches the player now.
    if(auto restored = Shop::Open()->HandOverOrders(); !restored.IsEmpty()) PopupsManager::Instance()->ShowPurchaseRestoredPopup(restored);
}

void PaymentManager::RestorePurchases()
{
    auto popups = PopupsManager::Instance();
    if(auto restored = Shop::Open()->HandOverOrders(); !restored.IsEmpty()) popups->ShowPurchaseRestoredPopup(restored);
    else popups->ShowErrorMessagePopup("Everything you have bought has reached you already.", "Ok", "All is here");
}

}
