#pragma once
#include "model/PlayerStatistic.h"
#include "monetization/Database.h"
#include "monetization/OffersConfigurationProvider.h"
#include <deque>

namespace bingo {

class ITimeProvider;
class Player;

// What the provider has to ask about an offer before it counts on it.
class IOffersChecker {
public:
    virtual ~IOffersChecker() = default;
    // Its views are on the device, and what it sells or shows is available now.
    virtual bool IsOfferValidToShow(const OfferItem& offer) const = 0;
    virtual bool IsSubscription(const std::string& productId) const = 0; // the store sells it as one; false while it isn't ready
};

// Decides which offers a place shows to this player now, by the configuration, by what he has seen and bought so far, and
// by where he stands in the changing prices. Made anew for each configuration.
class OffersProvider : public Object {
public:
    OffersProvider(const ITagConfigProvider& tags, OffersMode mode, Ref<Database> database, std::string locale, const IOffersChecker& checker,
        const ITimeProvider& time, Ref<Player> player);

    // ---- The offers of a place, in their order; none while the place rests. Asking chooses at random and may change the prices.
    using Queue = std::deque<OfferItem>;
    Queue GetLocationScenario(ScenarioLocation location);
    void OnOfferDisplay(const OfferItem& offer, ScenarioLocation location, const OfferProduct* product, std::int64_t gameBalance,
        int userAction, int converted);

    // ---- All there is
    const bingo::OffersConfig& OffersConfig() const { return offers; }
    const std::map<std::string, PriceState>& PricePolicyConfig() const { return pricePolicy; } // empty: no changing prices
    std::map<std::string, std::vector<PlacementData>> GetAdPlacementsByProviders() const;
    const std::string& GetPlacementByData(const AdProviderAndPlacementData& data) const
    {
        return mode == OffersMode::Full ? data.placement : data.placement_light;
    }

    // ---- Changing prices. An offer without products of its own sells those of the player's present step, in the step's layout.
    // A purchase leads to a higher step, no purchase to a lower one, and after both there is a rest.
    enum class ProductStates { NotInitialized, Valid, Delayed, Expired, Error };
    ProductStates GetCurrentProductState() const;
    void InitializeMonetizationOffer(OfferItem& offer) const;
    std::string GetCurrentSmartOffersLayout() const;
    void ForceShortDelayMode(); // for developers: all times are ten seconds

private:
    static void Report(const std::string& step); // that has just failed

    // ---- Reading
    void InitOffersConfig(const OffersConfigurationProvider& configuration);
    static void SetOfferConditions(OfferData& offer, const std::map<std::string, ConditionItem>& pool);

    // ---- Choosing
    bool HasRested(ScenarioLocation location, int cooldown) const;
    void ParseOfferCategory(const RawLocationConfig& place, OfferCategory category, Queue& queue) const;
    bool IsKeyAllowed(const RawLocationConfig::Sequences& sequences, OfferCategory category) const;
    void AddOffers(const std::string& key, const std::vector<std::string>& sequence, OfferCategory category, Queue& queue) const;
    bool IsConditionMet(const OfferData& offer, OfferCategory category) const;
    bool IsSubscriptionAllowed(const OfferData& offer) const;

    // ---- Prices
    SmartOfferState State() const;
    void SetState(const SmartOfferState& state);
    const PriceState& GetPriceState(const std::string& id) const;
    void EnterState(const std::string& id);
    void ActualizeDynamicPricingData();
    void UpdateOfferProductState(const OfferProduct& product);
    std::int64_t Delay(std::int64_t seconds) const;

    OffersMode mode;
    Ref<Database> database;
    std::string locale;
    const IOffersChecker& checker;
    const ITimeProvider& time;
    Ref<Player> player;

    std::map<ScenarioLocation, RawLocationConfig> places;
    bingo::OffersConfig offers;
    std::map<std::string, PriceState> pricePolicy;
    bool isInShortDelayMode = false;
    std::int64_t lastLoudSubscriptionOfferTime = 0, lastSilentSubscriptionOfferTime = 0; // Unix seconds
};

}
