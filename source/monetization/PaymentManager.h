#pragma once
#include "core/Singleton.h"

namespace bingo {

// The way of real money into the game. Its store and its orders are those of the shop.
class PaymentManager : public Singleton<PaymentManager> {
public:
    void Initialize();
    void RestorePurchases(); // at the player's wish
    float InterruptedTransactionTimeOut = 0; // seconds

    BOOST_DESCRIBE_CLASS(PaymentManager, (Component), (), (), ())
};

}
