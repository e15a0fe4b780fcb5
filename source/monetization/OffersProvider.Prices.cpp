/*
 * Moves the player along the steps of the price policy, and gives offers without products those of
 * his present step. The step's name, the end of the pause before its sale and the end of the sale
 * are kept in the player's statistics. GetCurrentProductState compares both times with the clock,
 * and the other methods act on its answer. ActualizeDynamicPricingData has to run before
 * InitializeMonetizationOffer, which throws for a step that the policy doesn't know.
 */
#include "analytics/Analytic.h"
#include "core/ITimeProvider.h"
#include "model/Player.h"
#include "monetization/OffersProvider.h"

namespace bingo {

namespace {

constexpr auto FirstProductStateId = "welcome"; // where every player begins
// LongPast isn't zero, because a StateExpiration of zero means that the player has not begun yet.
constexpr std::int64_t DebugDelay = 10, OneDay = 86400, LongPast = 1;

}

void OffersProvider::Report(const std::string& step) { Analytic::ReportError("offers_error_" + step, fmt::format("FAILURE: {} error:", step), "OFFERS_PROVIDER"); }

// ---- Where the player stands

// A pause or a sale that would last longer than the configuration allows was set by a clock that was ahead, and is over. One more
// day is allowed: until the server has told the time, the clock may be a little ahead.
SmartOfferState OffersProvider::State() const
{
    auto state = player->Statistic().SmartOfferState;
    if(isInShortDelayMode) return state; // a pause that is cut short leaves the end of the sale after it far ahead
    auto now = time.GetUtcTime();
    std::int64_t longestPause = 0;
    // A pause is set by the step that the player left, and that step's name isn't stored. So the
    // longest pause of all steps is the limit: if it is 3600, an end more than 90000 seconds ahead
    // is replaced.
    for(auto& [id, price] : pricePolicy) longestPause = std::max(longestPause, price.ConversionDelay);
    if(state.ConversionDelay > now + longestPause + OneDay) state.ConversionDelay = LongPast;
    auto start = std::max(now, state.ConversionDelay);
    auto sale = pricePolicy.find(state.StateId);
    if(sale != pricePolicy.end() && state.StateExpiration > start + sale->second.Showtime + OneDay) state.StateExpiration = LongPast;
    return state;
}

void OffersProvider::SetState(const SmartOfferState& state) { player->Statistic().Set(&PlayerStatisticFields::SmartOfferState, state); }
std::int64_t OffersProvider::Delay(std::int64_t seconds) const { return isInShortDelayMode ? DebugDelay : seconds; }

const PriceState& OffersProvider::GetPriceState(const std::string& id) const
{
    auto found = pricePolicy.find(id);
    if(found == pricePolicy.end()) throw std::runtime_error("the price policy has no state " + id);
    return found->second;
}

OffersProvider::ProductStates OffersProvider::GetCurrentProductState() const
{
    auto state = State();
    auto now = time.GetUtcTime();
    if(pricePolicy.empty()) return ProductStates::Error;
    if(!state.StateExpiration) return ProductStates::NotInitialized;
    if(state.StateId.empty()) return ProductStates::Error;
    if(now < state.ConversionDelay) return ProductStates::Delayed;
    if(now < state.StateExpiration) return ProductStates::Valid;
    try {
        // The rest after a sale is Delayed too. With a sale that ended at 1000 and an
        // ExpirationDelay of 500, the answer is Delayed at 1200 and Expired from 1500 on.
        return now >= state.StateExpiration + Delay(GetPriceState(state.StateId).ExpirationDelay) ? ProductStates::Expired : ProductStates::Delayed;
    }
    catch(...) { Report("GetCurrentProductState"); }
    return ProductStates::Error;
}

std::string OffersProvider::GetCurrentSmartOffersLayout() const
{
    auto id = State().StateId;
    auto found = pricePolicy.find(id.empty() ? FirstProductStateId : id);
    return found == pricePolicy.end() ? "" : found->second.Layout;
}

// ---- What the player is offered there

void OffersProvider::InitializeMonetizationOffer(OfferItem& offer) const
{
    offer.Products = offer.Data.products;
    if(!offer.Products.empty() || pricePolicy.empty()) return;
    auto state = State();
    auto& price = GetPriceState(state.StateId);
    offer.ProductExpirationTime = state.StateExpiration > 0 ? state.StateExpiration : -1;
    offer.Layout = price.Layout;
    if(GetCurrentProductState() != ProductStates::Valid) return;
    offer.Products = price.Products;
    for(auto& product : offer.Products) {
        product.State = state.StateId;
        product.Layout = price.Layout;
        product.IsSmartOffer = true;
    }
}

// ---- How the player moves

void OffersProvider::EnterState(const std::string& id)
{
    auto state = State();
    state.StateExpiration = time.GetUtcTime() + Delay(GetPriceState(id).Showtime);
    state.StateId = id;
    SetState(state);
}

void OffersProvider::ActualizeDynamicPricingData()
{
    if(pricePolicy.empty()) return;
    auto now = GetCurrentProductState();
    bool isKnown = pricePolicy.contains(State().StateId); // a new policy can lack the former one's steps
    if(isKnown && (now == ProductStates::Valid || now == ProductStates::Delayed)) return;
    try {
        // If LevelDown names a step that the policy lacks, the failure is reported and the player
        // starts again at the first step.
        if(now == ProductStates::Expired) return EnterState(GetPriceState(State().StateId).LevelDown);
    }
    catch(...) { Report("ActualizeDynamicPricingData"); }
    EnterState(FirstProductStateId);
}

void OffersProvider::UpdateOfferProductState(const OfferProduct& product)
{
    if(pricePolicy.empty()) return;
    try {
        auto state = State();
        auto& former = GetPriceState(state.StateId);
        // The pause is that of the step he leaves, the Showtime that of the new one. A purchase at
        // 1000 with a ConversionDelay of 300 and a Showtime of 600 gives a sale from 1300 to 1900.
        // SetState comes last, so a failure leaves the stored step unchanged.
        state.StateId = former.LevelUp.at(product.Price);
        state.ConversionDelay = time.GetUtcTime() + Delay(former.ConversionDelay);
        state.StateExpiration = state.ConversionDelay + Delay(GetPriceState(state.StateId).Showtime);
        SetState(state);
    }
    catch(...) { Report("UpdateTiersState"); }
}

void OffersProvider::ForceShortDelayMode()
{
    isInShortDelayMode = true;
    auto state = State();
    auto now = GetCurrentProductState();
    if(now == ProductStates::Valid) state.StateExpiration = DebugDelay; // long past
    // Only the pause before a sale needs a new end. The rest after a sale is worked out with Delay
    // at each question, and that is short from now on.
    if(now == ProductStates::Delayed && time.GetUtcTime() < state.ConversionDelay) state.ConversionDelay = DebugDelay;
    SetState(state);
}

}
