#include "services/Store.h"
#include "engine/Codecs.h"
#include "engine/Json.h"
#include "engine/Preferences.h"
#include "engine/Resources.h"

namespace engine {

namespace { constexpr auto OrdersKey = "PracticeStoreOrders"; }

PracticeStore::PracticeStore() : prices(FromJson<std::map<std::string, double>>(Resources::Text("Configuration/PracticeStore").value_or("{}"))) {}

double PracticeStore::Price(const std::string& product) const
{
    auto found = prices.find(product);
    return found == prices.end() ? 0 : found->second;
}

Task<> PracticeStore::Buy(std::string product)
{
    co_await NextFrame(); // an answer never comes inside the call
    if(Price(product) <= 0) throw std::runtime_error("the store has no product " + product);
    auto orders = Orders();
    orders.push_back({NewGuid(), product});
    Keep(orders);
    preferences.Save();
}

std::vector<Store::Order> PracticeStore::Orders() const
{
    return FromJson<std::vector<Order>>(preferences.GetString(OrdersKey, "[]"));
}

void PracticeStore::Close(const Order& order)
{
    auto orders = Orders();
    std::erase_if(orders, [&](auto& other) { return other.id == order.id; });
    Keep(orders);
}

void PracticeStore::Keep(const std::vector<Order>& orders) { preferences.SetString(OrdersKey, ToJson(orders)); }

}
