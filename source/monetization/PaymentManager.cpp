#include "monetization/PaymentManager.h"
#include "engine/Class.h"
#include "model/RewardUtility.h"
#include "monetization/PurchaseSuccessfulPopup.h"
#include "monetization/Shop.h"
#include "ui/MessagePopup.h"

namespace bingo {

REGISTER(PaymentManager);

// What was paid for just before the game ended reaches the player now.
void PaymentManager::Initialize()
{
    auto restored = Shop::Open()->HandOverOrders();
    if(!RewardUtility::GetItems(restored).IsEmpty()) ShowPurchaseRestoredPopup(restored);
}

void PaymentManager::RestorePurchases()
{
    auto restored = Shop::Open()->HandOverOrders();
    if(!RewardUtility::GetItems(restored).IsEmpty()) ShowPurchaseRestoredPopup(restored);
    else if(restored.empty()) ShowErrorMessagePopup("Everything you have bought has reached you already.", "Ok", "All is here");
    else ShowErrorMessagePopup("What you had paid for has reached you now.", "Ok", "Here it is!");
}

}
