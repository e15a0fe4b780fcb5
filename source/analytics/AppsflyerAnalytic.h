#pragma once
#include "analytics/IBingoAnalytic.h"
#include "services/TellingService.h"

namespace bingo {

using namespace engine;

// Tells the attribution service what came of a player whom an advertisement has brought: what he paid, what he watched, and
// whether he stayed for a round, for ten, for thirty.
class AppsflyerAnalytic : public Object, public IBingoAnalytic {
public:
    explicit AppsflyerAnalytic(Held<TellingService> service) : service(std::move(service)) {}

    void Start(Ref<Player>, const std::string& playfabId, Ref<AnrManager>, ApplicationMode, Ref<FriendsList>) override;
    void Login(const std::string& userId, bool playFabIdChanged, const EventParameters& parameters) override;
    void WithdrawConsent() override { if(isInitialized) service->Tell("anonymise", "on"); }
    void SendUniqueEvent(const std::string& id) override;
    void Purchase(double price, const std::string& itemId, const std::string& itemType, const std::string& transactionId,
        const std::string& currency, int numItems) override;
    void LogAdRevenue(const std::string& monetizationNetwork, Mediation mediationNetwork, double eventRevenue, const std::string& revenueCurrency,
        const std::string& placement) override;

private:
    void Initialize(const std::string& customerId);

    Held<TellingService> service;
    bool isInitialized = false, isStarted = false;
};

}
