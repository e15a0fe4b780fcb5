#include "monetization/PaymentManager.h"
#include "engine/Class.h"
#include "monetization/Shop.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(PaymentManager);

void PaymentManager::Initialize(Ref<PlayFabManager>, Ref<PopupsManager> popupsManager, std::vector<std::string>, PlayfabMode)
{
    // What was paid for just before the game ended reaches the player now.
    if(auto restored = Shop::Open()->HandOverOrders(); !restored.IsEmpty()) popupsManager->ShowPurchaseRestoredPopup(restored);
}

void PaymentManager::RestorePurchases()
{
    auto popups = PopupsManager::Instance();
    if(auto restored = Shop::Open()->HandOverOrders(); !restored.IsEmpty()) popups->ShowPurchaseRestoredPopup(restored);
    else popups->ShowErrorMessagePopup("Everything you have bought has reached you already.", "Ok", "All is here");
}

}
