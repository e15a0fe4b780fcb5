#include "analytics/FacebookAnalytic.h"
#include "backend/FacebookManager.h"
#include "engine/Json.h"

namespace bingo {

namespace {

void Tell(const std::string& name, std::optional<float> valueToSum = {}, const Dictionary& parameters = {})
{
    if(FacebookManager::IsInitialized()) FacebookManager::LogAppEvent(name, valueToSum, parameters);
}

}

void FacebookAnalytic::SendUniqueEvent(const std::string& id) { Tell(id); }
void FacebookAnalytic::FacebookConnect() { Tell("fb_mobile_complete_registration", 1, {{"fb_registration_method", "Facebook"}}); }

void FacebookAnalytic::InitiatedCheckout(const std::string& itemId, const std::string& itemType, int numItems, const std::string& currency,
    float price)
{
    Tell("fb_mobile_initiated_checkout", price, {{"fb_content_id", itemId}, {"fb_content_type", itemType}, {"fb_num_items", numItems},
        {"fb_payment_info_available", 1}, {"fb_currency", currency}});
}

void FacebookAnalytic::PurchaseCancelled(const std::string& itemId, const std::string& itemType, int numItems, const std::string& currency,
    float price)
{
    Tell("fb_mobile_purchase_cancelled", price, {{"fb_num_items", numItems}, {"fb_content_type", itemType}, {"fb_content_id", itemId},
        {"fb_currency", currency}});
}

void FacebookAnalytic::Purchase(double price, const std::string& itemId, const std::string& itemType, const std::string&,
    const std::string& currency, int numItems)
{
    if(currency.empty() || !FacebookManager::IsInitialized()) return;
    Dictionary parameters{{"fb_num_items", numItems}};
    if(!itemType.empty()) parameters["fb_content_type"] = itemType;
    if(!itemId.empty()) parameters["fb_content_id"] = itemId;
    parameters["fb_currency"] = currency;
    FacebookManager::LogPurchase(price, currency, parameters);
}

void FacebookAnalytic::Subscription(double price, const std::string& itemId, const std::string& itemType, const std::string& currency,
    const std::string&, const std::string&)
{
    Purchase(price, itemId, itemType, "", currency, 1);
}

void FacebookAnalytic::LogAdRevenue(const std::string& monetizationNetwork, Mediation mediationNetwork, double eventRevenue,
    const std::string& revenueCurrency, const std::string&)
{
    auto mediation = EnumName(mediationNetwork);
    FacebookManager::LogAppEvent("ad_revenue", {}, {{"monetization_network", monetizationNetwork}, {"mediation_network", mediation},
        {"event_revenue", eventRevenue}, {"revenue_currency", revenueCurrency}});
    FacebookManager::LogPurchase(eventRevenue, revenueCurrency,
        {{"fb_num_items", 1}, {"fb_content_id", mediation}, {"fb_currency", revenueCurrency}});
}

}
