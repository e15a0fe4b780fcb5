#pragma once
#include "core/ApplicationModes.h"
#include "core/Singleton.h"

namespace bingo {

class PlayFabManager;
class PopupsManager;

// The way of real money into the game. Its store and its orders are those of the shop.
class PaymentManager : public Singleton<PaymentManager> {
public:
    void Initialize(Ref<PlayFabManager> playFabManager, Ref<PopupsManager> popupsManager, std::vector<std::string> promotedProducts, PlayfabMode mode);
    void RestorePurchases(); // at the player's wish
    float InterruptedTransactionTimeOut = 0; // seconds

    BOOST_DESCRIBE_CLASS(PaymentManager, (Component), (), (), ())
};

}
