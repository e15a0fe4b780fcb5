#include "monetization/PaymentManager.h"
#include "engine/Class.h"
#include "monetization/PurchaseSuccessfulPopup.h"
#include "monetization/Shop.h"
#include "ui/MessagePopup.h"

namespace bingo {

REGISTER(PaymentManager);

void PaymentManager::Initialize()
{
    // What was paid for just before the game ended reaches the player now.
    if(auto restored = Shop::Open()->HandOverOrders(); !restored.IsEmpty()) ShowPurchaseRestoredPopup(restored);
}

void PaymentManager::RestorePurchases()
{
    if(auto restored = Shop::Open()->HandOverOrders(); !restored.IsEmpty()) ShowPurchaseRestoredPopup(restored);
    else ShowErrorMessagePopup("Everything you have bought has reached you already.", "Ok", "All is here");
}

}
