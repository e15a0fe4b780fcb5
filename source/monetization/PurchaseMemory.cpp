/*
 * Keeps two lists as JSON in the preferences: the wishes whose orders are still awaited, and the
 * keys of orders already handed over. Nothing is cached here: a call reads the whole list, changes
 * it and writes it back through Keep, which also saves. Wishes are matched by their product's
 * Price, which holds the product id.
 */
#include "monetization/PurchaseMemory.h"
#include "core/PersistenceManager.h"
#include "engine/Json.h"
#include "engine/Preferences.h"

namespace bingo::PurchaseMemory {

namespace {

constexpr auto WishesKey = "TransactionData";
constexpr auto DeliveredKey = "DeliveredOrders";

template<class T> std::vector<T> Read(const char* key)
{
    // Stays empty when the callback isn't run, so callers need no special case for a first start.
    std::vector<T> all;
    preferences.Read(key, [&](const std::string& text) { all = FromJson<std::vector<T>>(text); }, "BILLING");
    return all;
}
template<class T> void Keep(const char* key, const std::vector<T>& all)
{
    PersistenceManager::SetString(key, ToJson(all));
    PersistenceManager::Save();
}

// Some orders come without a number.
std::string KeyOf(const Store::Order& order) { return order.id.empty() ? fmt::format("{} {}", order.product, order.time.ToString()) : order.id; }

bool IsSame(const TransactionData& one, const TransactionData& other)
{
    return one.product.Price == other.product.Price && one.isDeferred == other.isDeferred && one.reward == other.reward;
}

}

void Remember(const TransactionData& wish)
{
    auto all = Read<TransactionData>(WishesKey);
    // Deferred wishes stay, since their orders can still arrive; one product can therefore have
    // several wishes in the list.
    std::erase_if(all, [&](auto& old) { return old.product.Price == wish.product.Price && !old.isDeferred; });
    all.push_back(wish);
    Keep(WishesKey, all);
}

void Defer(const std::string& productId)
{
    auto all = Read<TransactionData>(WishesKey);
    for(auto& wish : all) if(wish.product.Price == productId) wish.isDeferred = true;
    Keep(WishesKey, all);
}

std::optional<TransactionData> Find(const std::string& productId)
{
    auto all = Read<TransactionData>(WishesKey);
    // Stable, so among several deferred wishes the one stored first is found.
    std::ranges::stable_partition(all, &TransactionData::isDeferred);
    auto found = std::ranges::find(all, productId, [](auto& wish) { return wish.product.Price; });
    return found == all.end() ? std::nullopt : std::optional(*found);
}

void Forget(const TransactionData& wish)
{
    auto all = Read<TransactionData>(WishesKey);
    // Erases one match only: two equal deferred wishes stand for two orders, and the second is
    // still needed.
    auto found = std::ranges::find_if(all, [&](auto& one) { return IsSame(one, wish); });
    if(found == all.end()) return;
    all.erase(found);
    Keep(WishesKey, all);
}

bool WasDelivered(const Store::Order& order)
{
    auto all = Read<std::string>(DeliveredKey);
    return std::ranges::find(all, KeyOf(order)) != all.end();
}

void AddDelivered(const Store::Order& order)
{
    auto all = Read<std::string>(DeliveredKey);
    all.push_back(KeyOf(order));
    Keep(DeliveredKey, all);
}

void KeepDelivered(const std::vector<Store::Order>& open)
{
    auto all = Read<std::string>(DeliveredKey);
    // An empty list of open orders clears all keys. Nothing is written when no key was dropped.
    if(std::erase_if(all, [&](auto& key) { return std::ranges::find(open, key, KeyOf) == open.end(); })) Keep(DeliveredKey, all);
}

}
