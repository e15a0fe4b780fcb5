/*
 * Packs the typed arguments of game events into flat JSON objects and passes each with its event
 * name to Log, which the concrete service implements. The keys written here are what such a
 * service receives, so renaming one changes its reported data.
 */
#include "analytics/NamedEvents.h"

namespace bingo {

void NamedEvents::LevelStart(const std::string& levelName, const std::string& type, std::int64_t balanceCoins)
{
    Log("level_start", {{"level_name", levelName}, {"type", type}, {"balance_coins", balanceCoins}});
}

void NamedEvents::LevelQuit(const std::string& levelName, const std::string& type, std::int64_t balanceCoins)
{
    Log("level_quit", {{"level_name", levelName}, {"type", type}, {"balance_coins", balanceCoins}});
}

void NamedEvents::InitiatedCheckout(const std::string& itemId, const std::string& itemType, int numItems, const std::string& currency, float price)
{
    Log("begin_checkout", {{"item_id", itemId}, {"item_name", itemType}, {"num_items", numItems}, {"currency", currency}, {"price", price}});
}

void NamedEvents::PurchaseCancelled(const std::string& itemId, const std::string& itemType, int numItems, const std::string& currency, float price)
{
    Log("purchase_cancelled", {{"item_id", itemId}, {"item_name", itemType}, {"num_items", numItems}, {"currency", currency}, {"price", price}});
}

void NamedEvents::AdTimeOut(bool rewarded, const std::string& advertisingNetwork)
{
    Log("ad_time_out", {{"network", advertisingNetwork}, {"rewarded", rewarded}});
}

// Each currency becomes a key behind the prefix: 50 coins with "spent_" give {"spent_coins": 50},
// and an empty map gives an empty object. Different prefixes keep two sets of amounts apart in one
// event.
EventParameters NamedEvents::Of(const CurrencyAmounts& amounts, const std::string& prefix)
{
    EventParameters values;
    for(auto& [currency, amount] : amounts) values[prefix + currency] = amount;
    return values;
}

}
