/*
 * Reads the places, offers and price policy once, and then fills a queue of offers whenever a
 * place asks. GetLocationScenario draws a scenario at random, brings the price step up to date and
 * goes through the scenario's categories, which all add to the same queue. An offer gets in only
 * if its conditions are met and the checker accepts it. OnOfferDisplay closes the circle: it
 * records the times, the database entry and the price step on which later choices depend.
 */
#include "monetization/OffersProvider.h"
#include "analytics/Analytic.h"
#include "core/ITimeProvider.h"
#include "core/MathUtility.h"
#include "core/PersistenceManager.h"
#include "model/Player.h"

namespace bingo {

namespace {

constexpr auto Source = "OFFERS_PROVIDER";
constexpr std::int64_t LoudSubscriptionOfferCooldown = 3600, SilentSubscriptionOfferCooldown = 900;

// AddOffers throws it after its own report, so that GetLocationScenario gives up without reporting
// a second time.
struct Told {}; // a failure that has been reported

// The enumerator's name is part of the stored key, so renaming one makes the place forget when it
// was last shown.
std::string LastTimeKey(ScenarioLocation location) { return "last_time_location_shown_" + EnumName(location); }

bool HasAlias(const OfferData& offer, std::string_view part)
{
    // The part may stand anywhere in the alias: "loud_cooldown" has both "loud" and "cooldown".
    return std::ranges::any_of(offer.conditions_aliases, [&](auto& alias) { return alias.find(part) != std::string::npos; });
}

}

OffersProvider::OffersProvider(const ITagConfigProvider& tags, OffersMode mode, Ref<Database> database, std::string locale,
    const IOffersChecker& checker, const ITimeProvider& time, Ref<Player> player)
    : mode(mode), database(database), locale(std::move(locale)), checker(checker), time(time), player(player)
{
    // A failure doesn't leave the constructor. The provider then works with what was read before
    // it: without a list of offers the places are known, but no key finds its first offer and
    // every queue stays empty.
    try { InitOffersConfig(OffersConfigurationProvider(tags, mode)); }
    catch(...) { Analytic::ReportError("offers_error_InitOffersConfig", "FAILURE InitOffersConfig error:", Source); }
}

// ---- Reading

void OffersProvider::InitOffersConfig(const OffersConfigurationProvider& configuration)
{
    for(auto& known : TypeOf<ScenarioLocation>().enumerators)
        if(auto place = configuration.GetOdLc(known.name)) places.emplace(ScenarioLocation(known.value), std::move(*place));

    std::map<std::string, ConditionItem> pool; // without a pool, offers without conditions are still there
    try { pool = configuration.GetConditionsPool().value_or(pool); }
    catch(...) {
        Analytic::ReportError("offers_error_InitConditionsPool - Invalid Conditions Pool",
            "FAILURE InitConditionsPool error -  Invalid Conditions Pool:", Source);
    }
    std::optional<std::vector<std::string>> ids;
    try { ids = configuration.GetOffersPool(); }
    catch(...) {
        Analytic::ReportError("offers_error_InitProdOffers - Invalid Offers Pool", "FAILURE InitProdOffers error - - Invalid Offers Pool:", Source);
    }
    if(!ids) throw std::runtime_error("there is no list of offers");
    for(auto& id : *ids) {
        auto offer = configuration.GetOfferData(id);
        // In the other modes IsConditionMet doesn't look at the conditions, so the pool isn't
        // needed there.
        if(offer && mode == OffersMode::Full) SetOfferConditions(*offer, pool);
        if(offer) offers.Items[id] = std::move(*offer);
        else if(mode == OffersMode::Full)
            Analytic::ReportError("offers_error_InitOffersConfig - Invalid Offer ID " + id, "FAILURE InitOffersConfig  - Invalid Offer ID "
                + id, Source);
    }
    pricePolicy = configuration.GetPricePolicy().value_or(std::map<std::string, PriceState>());
}

void OffersProvider::SetOfferConditions(OfferData& offer, const std::map<std::string, ConditionItem>& pool)
{
    auto all = offer.conditions;
    try {
        for(auto& alias : offer.conditions_aliases) all.push_back(pool.at(alias));
        // Reached only if the pool has each alias. With one condition of its own and two aliases
        // the offer ends with three; if an alias is unknown, it keeps its own one.
        offer.conditions = std::move(all);
    }
    catch(...) { Report("SetOfferConditions"); }
}

// ---- Choosing

OffersProvider::Queue OffersProvider::GetLocationScenario(ScenarioLocation location)
{
    auto found = places.find(location);
    if(found == places.end() || !HasRested(location, found->second.cooldown)) return {};
    auto& place = found->second;
    if(place.scenarios.empty() || place.scenarios.front().second.empty()) return {};
    auto& scenario = MathUtility::SelectRandomValue(place.scenarios.front().second);
    // Has to come before the categories: they read the present step, both to decide whether a key
    // is allowed and to fill in the products.
    ActualizeDynamicPricingData();
    Queue queue;
    // A failure in one category also drops the offers that earlier categories have added.
    try { for(auto category : scenario) ParseOfferCategory(place, category, queue); }
    catch(const Told&) { return {}; }
    catch(...) {
        Report("ParseOfferCategory");
        return {};
    }
    return queue;
}

bool OffersProvider::HasRested(ScenarioLocation location, int cooldown) const
{
    return !cooldown || time.GetUtcTime() - time.Past(PersistenceManager::GetLong(LastTimeKey(location), 0)) >= cooldown;
}

void OffersProvider::ParseOfferCategory(const RawLocationConfig& place, OfferCategory category, Queue& queue) const
{
    auto keys = place.offersCategories.Find(category);
    if(!keys) throw std::runtime_error("the place has no offers of the category " + EnumName(category));
    for(auto& [key, sequences] : *keys) {
        // A key that is already in the queue is passed over, so a scenario that names a category
        // twice doesn't get the same key again.
        if(std::ranges::any_of(queue, [&](auto& offer) { return SameLetters(offer.Category, key); }) || !IsKeyAllowed(sequences, category)) continue;
        auto others = sequences;
        // Draws until a sequence has added at least one offer. Each drawn sequence is removed from
        // the copy, so none is tried twice and the loop ends; the configuration itself stays
        // whole.
        for(auto before = queue.size(); !others.empty() && queue.size() == before;) {
            auto& drawn = MathUtility::SelectRandomValue(others);
            AddOffers(key, drawn, category, queue);
            // drawn refers into others, so it can be removed only after AddOffers has used it. The
            // difference of the addresses is its index.
            others.erase(others.begin() + (&drawn - others.data()));
        }
        if(!queue.empty()) return;
    }
}

// The first offer decides for all offers under its key.
bool OffersProvider::IsKeyAllowed(const RawLocationConfig::Sequences& sequences, OfferCategory category) const
{
    auto first = sequences.empty() || sequences[0].empty() ? nullptr : offers.Items.Find(sequences[0][0]);
    if(!first) return false;
    if(!first->locale.empty() && first->locale != "*" && !SameLetters(first->locale, locale)) return false;
    // An offer that sells the products of the price step has nothing to sell during a pause, so
    // its key is left out while the state is Delayed. Offers with their own products, and other
    // categories, don't depend on the step.
    bool hasOwnPrice = category != OfferCategory::Monetization || !first->products.empty();
    return (hasOwnPrice || GetCurrentProductState() != ProductStates::Delayed) && IsConditionMet(*first, category);
}

void OffersProvider::AddOffers(const std::string& key, const std::vector<std::string>& sequence, OfferCategory category, Queue& queue) const
{
    try {
        for(auto& id : sequence) {
            auto data = offers.Items.Find(id);
            if(!data || !IsConditionMet(*data, category)) continue;
            OfferItem offer{.Id = id, .Category = key, .CategoryType = category, .Sequence = fmt::format("{}", fmt::join(sequence, " + ")),
                .Data = *data};
            // Comes before the checker, which has to judge the offer with the products it will
            // really sell.
            if(category == OfferCategory::Monetization) InitializeMonetizationOffer(offer);
            if(checker.IsOfferValidToShow(offer)) queue.push_back(std::move(offer));
        }
    }
    catch(...) {
        Report("AddOfferToResultQueue");
        throw Told();
    }
}

bool OffersProvider::IsConditionMet(const OfferData& offer, OfferCategory category) const
{
    // In the full mode nothing is offered without a database, not even an offer without
    // conditions. The other modes know only advertisements, and subscriptions for players outside
    // the club.
    if(mode == OffersMode::Full) return database && (offer.conditions.empty() || database->IsQueriesListAllowed(offer.conditions, time.GetTimeMD()));
    if(category == OfferCategory::Ad) return offer.ad_data.has_value();
    return category == OfferCategory::Monetization && !offer.products.empty() && checker.IsSubscription(offer.products[0].Price)
        && !player->Purchases().InVIPClub && IsSubscriptionAllowed(offer);
}

bool OffersProvider::IsSubscriptionAllowed(const OfferData& offer) const
{
    if(!HasAlias(offer, "cooldown")) return true;
    auto now = time.GetUtcTime();
    // A loud offer waits for both times. After a loud one at 10000 and a silent one at 13000 it
    // would be free at 13600 and at 13900, so it comes back at 13900.
    return HasAlias(offer, "loud") && now - lastSilentSubscriptionOfferTime >= SilentSubscriptionOfferCooldown
        && now - lastLoudSubscriptionOfferTime >= LoudSubscriptionOfferCooldown;
}

// ---- What was shown

void OffersProvider::OnOfferDisplay(const OfferItem& offer, ScenarioLocation location, const OfferProduct* product,
    std::int64_t gameBalance, int userAction, int converted)
{
    auto now = time.GetUtcTime();
    if(auto place = places.find(location); place != places.end() && place->second.cooldown > 0) {
        PersistenceManager::SetLong(LastTimeKey(location), now);
        PersistenceManager::Save();
    }
    bool isSale = offer.CategoryType == OfferCategory::Monetization;
    if(mode == OffersMode::Full) {
        // Only a purchase of the step's own products moves the player up; an offer with its own
        // products leaves the step alone, and so does the tray.
        if(isSale && product && product->IsSmartOffer && converted == 1 && location != ScenarioLocation::Tray) UpdateOfferProductState(*product);
        if(database) database->RecordOfferShow(offer, location, product, gameBalance, userAction, converted);
    }
    else if(isSale) (HasAlias(offer.Data, "loud") ? lastLoudSubscriptionOfferTime : lastSilentSubscriptionOfferTime) = now;
}

std::map<std::string, std::vector<PlacementData>> OffersProvider::GetAdPlacementsByProviders() const
{
    std::map<std::string, std::vector<PlacementData>> providers;
    for(auto& [id, offer] : offers.Items) {
        if(!offer.ad_data) continue;
        for(auto& data : offer.ad_data->adProviders) {
            PlacementData placement{GetPlacementByData(data), data.tag, offer.ad_data->adType};
            auto& known = providers[data.provider];
            // Several offers can share a placement. It is listed once for its provider, with the
            // ad type of the offer that comes last.
            auto same = std::ranges::find(known, placement);
            if(same == known.end()) known.push_back(placement);
            else same->AdType = placement.AdType;
        }
    }
    return providers;
}

}
