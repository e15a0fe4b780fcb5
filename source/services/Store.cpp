#include "services/Store.h"
#include "engine/Codecs.h"
#include "engine/Json.h"
#include "engine/Preferences.h"

namespace engine {

namespace { constexpr auto OrdersKey = "PracticeStoreOrders"; }

Task<> PracticeStore::Buy(std::string product)
{
    co_await NextFrame(); // an answer never comes inside the call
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
