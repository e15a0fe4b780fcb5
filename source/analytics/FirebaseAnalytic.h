#pragma once
#include "analytics/IBingoAnalytic.h"
#include "analytics/StoredReports.h"
#include "services/ApplicationAnalytics.h"

namespace bingo {

class PlayerCard;

// Tells the application analytics of sign-ins, purchases and advertisements, and who the player is. Other remote services start
// with it: the remote configuration as soon as it knows the player, the owl's hosted model when its project has started.
class FirebaseAnalytic : public engine::Object, public IBingoAnalytic {
public:
    FirebaseAnalytic(Ref<Component> host, Held<ApplicationAnalytics> service);

    // ---- How far it is. Without this service all is true at once, so that nothing waits for it.
    static bool IsDependenciesChecked() { return isDependenciesChecked; }
    static bool IsFirebaseAvailable() { return true; }
    static bool IsFirebaseAppStarted() { return isAppStarted; }
    inline static Event<> FirebaseAppStarted;

    void Start(Ref<Player> newPlayer, const std::string& playfabId, Ref<AnrManager>, ApplicationMode newMode, Ref<FriendsList> friendsList) override;
    void Login(const std::string& newUserId, bool playFabIdChanged, const EventParameters& parameters) override;
    void SendUniqueEvent(const std::string& id) override { Log(id, {}); }
    void InitiatedCheckout(const std::string& itemId, const std::string& itemType, int numItems, const std::string& currency, float price) override;
    void PurchaseCancelled(const std::string& itemId, const std::string& itemType, int numItems, const std::string& currency, float price) override;
    void LogAdRevenue(const std::string& monetizationNetwork, Mediation mediationNetwork, double eventRevenue, const std::string& revenueCurrency,
        const std::string& placement) override;

private:
    bool CreateApp();
    Task<> CheckDependencies();
    void Initialize();
    void SetUserId(bool hasChanged);
    void SetProperty(const std::string& name, const boost::json::value& value);
    void Log(const std::string& name, const EventParameters& parameters);

    inline static bool isDependenciesChecked = true, isAppStarted = true;

    Ref<Component> host;
    Held<ApplicationAnalytics> service;
    StoredReports reports;
    Ref<Player> player;
    Held<PlayerCard> card;
    std::string userId, signUpMethod;
    bool isStarted = false, isInitialized = false;
};

}
