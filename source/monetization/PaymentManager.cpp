#include "monetization/PaymentManager.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "engine/Class.h"
#include "model/Player.h"
#include "monetization/Shop.h"

namespace bingo {

REGISTER(PaymentManager);

void PaymentManager::Initialize(Ref<PlayFabManager>, Ref<PopupsManager>, std::vector<std::string>, PlayfabMode)
{
    // What was paid for just before the game ended reaches the player now.
    New<Shop>(GameContext::BingoConfig->ShopConfig, Player::Instance(), New<PracticeStore>())->HandOverOrders();
}

}
