/*
 * Turns selected game reports into messages for the attribution service. That service is started
 * only with a customer id: Start does it if the id is known, otherwise the first Login after Start
 * does. Purchases and ad revenue are dropped until then.
 */
#include "analytics/AppsflyerAnalytic.h"
#include "core/Configuration.h"

namespace bingo {

void AppsflyerAnalytic::Start(Ref<Player>, const std::string& playfabId, Ref<AnrManager>, ApplicationMode, Ref<FriendsList>)
{
    if(!playfabId.empty()) Initialize(playfabId);
    isStarted = true;
}

void AppsflyerAnalytic::Login(const std::string& userId, bool, const EventParameters&)
{
    // Once initialized, a login only changes the customer. A login before Start does nothing, as
    // both flags are still false.
    if(isInitialized) service->Tell("customer", userId);
    else if(isStarted) Initialize(userId);
}

void AppsflyerAnalytic::Initialize(const std::string& customerId)
{
    // The customer is told first, so that the service knows the id when it starts.
    service->Tell("customer", customerId);
    service->Tell("start", Configuration::Instance().bundleIdentifier);
    service->Tell("anonymise", "off");
    isInitialized = true;
}

void AppsflyerAnalytic::SendUniqueEvent(const std::string& id)
{
    // Other ids are passed over without an error.
    for(auto known : {"rounds_played_1", "rounds_played_10", "rounds_played_30"}) if(id == known) service->Tell("event", id);
}

void AppsflyerAnalytic::Purchase(double price, const std::string& itemId, const std::string&, const std::string& transactionId,
    const std::string& currency, int)
{
    if(!isInitialized) return;
    service->Tell("event", "af_purchase", {{"af_revenue", fmt::format("{}", price)}, {"af_currency", currency}, {"af_content_id", itemId},
        {"af_receipt_id", transactionId}, {"af_validated", "true"}});
}

void AppsflyerAnalytic::LogAdRevenue(const std::string& monetizationNetwork, Mediation mediationNetwork, double eventRevenue,
    const std::string& revenueCurrency, const std::string&)
{
    // The service's own codes.
    static const std::map<Mediation, int> codes{{Mediation::AdMob, 1}, {Mediation::Chartboost, 10}, {Mediation::AppLovinMax, 3}};
    // Checked before the lookup, so an unknown mediation throws only once the service is
    // initialized.
    if(!isInitialized) return;
    auto code = codes.find(mediationNetwork);
    // Analytic's ForEach catches this and goes on to the next service.
    if(code == codes.end()) throw std::out_of_range("mediationNetwork");
    service->Tell("ad revenue", monetizationNetwork, {{"mediation", code->second}, {"currency", revenueCurrency}, {"revenue", eventRevenue}});
}

}
