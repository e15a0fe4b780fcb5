#pragma once
#include "analytics/IBingoAnalytic.h"

namespace bingo {

// Tells the social network what its players do here, when there is one.
class FacebookAnalytic : public engine::Object, public IBingoAnalytic {
public:
    void SendUniqueEvent(const std::string& id) override;
    void FacebookConnect() override;
    void InitiatedCheckout(const std::string& itemId, const std::string& itemType, int numItems, const std::string& currency, float price) override;
    void Purchase(double price, const std::string& itemId, const std::string& itemType, const std::string& transactionId,
        const std::string& currency, int numItems) override;
    void Subscription(double price, const std::string& itemId, const std::string& itemType, const std::string& currency, const std::string& product,
        const std::string& order) override;
    void PurchaseCancelled(const std::string& itemId, const std::string& itemType, int numItems, const std::string& currency, float price) override;
    void LogAdRevenue(const std::string& monetizationNetwork, Mediation mediationNetwork, double eventRevenue, const std::string& revenueCurrency,
        const std::string& placement) override;
};

}
