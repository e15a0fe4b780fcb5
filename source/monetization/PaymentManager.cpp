#include "monetization/PaymentManager.h"
#include "engine/Class.h"
#include "monetization/Shop.h"

namespace bingo {

REGISTER(PaymentManager);

void PaymentManager::Initialize(Ref<PlayFabManager>, Ref<PopupsManager>, std::vector<std::string>, PlayfabMode)
{
    // What was paid for just before the game ended reaches the player now.
    Shop::Open()->HandOverOrders();
}

}
