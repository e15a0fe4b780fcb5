/*
 * Sells the products of the catalogue without money and keeps its state in the preferences. A
 * purchase appends an order; closing it removes the order and, for a subscription, records an end,
 * from which the held subscriptions are worked out later. Each change reads a whole list, alters
 * it and writes it back, so no orders are held in memory between calls.
 */
#include "services/Store.h"
#include "engine/Codecs.h"
#include "engine/Format.h"
#include "engine/Json.h"
#include "engine/Preferences.h"
#include "engine/Resources.h"

namespace engine {

namespace {

constexpr auto OrdersKey = "PracticeStoreOrders";
[[maybe_unused]] const bool areOrdersGivenOnce = Preferences::NeverComesBack(OrdersKey);
constexpr auto SubscriptionsKey = "PracticeStoreSubscriptions"; // each with its end

template<class T> T Read(const char* key)
{
    T value;
    preferences.Read(key, [&](const std::string& text) { value = FromJson<T>(text); });
    return value;
}
template<class T> void Keep(const char* key, const T& value) { preferences.SetString(key, ToJson(value)); }

}

std::string CatalogueProduct::StoreId(const std::string& store) const
{
    // Case doesn't matter: an entry for "practice" also serves "Practice". An entry with an empty
    // name is passed over, even when the store's name is empty too.
    for(auto& [name, storeId] : storeIds) if(!name.empty() && LowerCase(name) == LowerCase(store)) return storeId;
    return id;
}

std::vector<CatalogueProduct> CatalogueProduct::ReadAll()
{
    return FromJson<std::vector<CatalogueProduct>>(Resources::Text("Configuration/Products").value_or("[]"));
}

const CatalogueProduct* PracticeStore::FindProduct(const std::string& id) const
{
    auto found = std::find_if(products.begin(), products.end(), [&](auto& product) { return product.id == id; });
    return found == products.end() ? nullptr : &*found;
}

std::optional<Store::Product> PracticeStore::Find(const std::string& id) const
{
    auto product = FindProduct(id);
    if(!product) return {};
    return Product{product->id, product->type, product->price, "EUR", fmt::format("€ {:.2f}", product->price)};
}

Task<Store::Answer> PracticeStore::Buy(std::string product)
{
    co_await NextFrame(); // an answer never comes inside the call
    if(!FindProduct(product)) throw std::runtime_error("the store has no product " + product);
    auto orders = Orders();
    orders.push_back({NewGuid(), product, DateTime::UtcNow(), "", false});
    Keep(OrdersKey, orders);
    // Saved at once, so that a paid order is still there if the game ends before it is closed.
    preferences.Save();
    co_return Answer::Paid;
}

std::vector<Store::Order> PracticeStore::Orders() const { return Read<std::vector<Order>>(OrdersKey); }

// Leaves the saving to the caller, unlike Buy, because the removal of the order and what it brings
// have to be stored together.
void PracticeStore::Close(const Order& order)
{
    auto orders = Orders();
    std::erase_if(orders, [&](auto& other) { return other.id == order.id; });
    Keep(OrdersKey, orders);
    auto product = FindProduct(order.product);
    if(!product || product->type != ProductType::Subscription) return;
    auto ends = Read<std::map<std::string, DateTime>>(SubscriptionsKey);
    // Counted from the payment, not from the closing: 7 days paid for on a Monday end on the next
    // Monday, even if the order is closed on Thursday. A further order replaces the end and
    // doesn't add to it.
    ends[product->id] = order.time + TimeSpan::Days(product->days);
    Keep(SubscriptionsKey, ends);
}

std::vector<std::string> PracticeStore::Subscriptions() const
{
    std::vector<std::string> held;
    for(auto& [product, end] : Read<std::map<std::string, DateTime>>(SubscriptionsKey)) if(end > DateTime::UtcNow()) held.push_back(product);
    return held;
}

}
