#include "monetization/PurchaseAnalyticsReporter.h"
#include "analytics/Analytic.h"
#include "content/ScenesManager.h"
#include "engine/Json.h"
#include "engine/Web.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "monetization/PaymentManager.h"

namespace bingo::PurchaseAnalyticsReporter {

namespace {

constexpr auto Unknown = "Unknown";

template<class Send> void Guard(const char* step, const Send& send)
{
    try { send(); }
    catch(...) { LogError("[BILLING] the analytics of a {} failed: {}", step, Describe(std::current_exception())); }
}

std::string CurrentRoom(const Player& player)
{
    auto scenes = ScenesManager::Instance();
    auto room = scenes ? scenes->GetCurrentGame() : nullptr;
    return room && !room->Name.empty() ? room->Name : player.Data().Statistic.LastGame;
}

EventParameters GetRichEventParameters(const Store::Product& product, const TransactionData* wish, double revenue)
{
    EventParameters all{
        {"transaction_context", wish ? EnumName(wish->source) : Unknown},
        {"product_id", product.id},
        {"product_type", wish ? wish->content : Unknown},
        {"revenue", revenue},
        {"localized_price", product.price},
        {"currency_code", product.currency},
        {"transaction_id", ""},
    };
    if(auto player = Player::Instance()) {
        auto& data = player->Data();
        auto& statistic = data.Statistic;
        all["coins"] = player->Coins();
        all["bingo_chips"] = player->Bingo();
        all["power_ups"] = player->PowerupsCount();
        all["level"] = data.Experience.Level;
        all["level_vip"] = data.Experience.LevelVIP;
        all["launch_day"] = statistic.LaunchDay;
        all["purchase_count"] = statistic.PurchaseCount;
        all["prev_date_time_utc"] = statistic.LastPurchaseTime;
        all["game"] = CurrentRoom(*player);
        all["tag_config_description"] = data.PersonalData.TagConfigDescription;
        all["tag_config_url"] = data.PersonalData.TagConfigUrl;
    }
    if(wish && !wish->offerName.empty()) all["offer"] = wish->offerName;
    if(wish && !wish->offerState.empty()) all["offer_state"] = wish->offerState;
    return all;
}

// The store's own number of the order; some write it only into the receipt.
std::string GetOrderId(const Store::Order& order)
{
    if(!order.id.empty() || order.receipt.empty()) return order.id;
    try {
        auto receipt = ParseJson(order.receipt);
        auto id = receipt.is_object() ? FindMember(receipt.get_object(), "orderId") : nullptr;
        return id && id->is_string() ? std::string(id->get_string()) : "";
    }
    catch(const JsonError&) { return ""; }
}

}

void SendCheckoutEvent(const Store::Product& product, const TransactionData& wish)
{
    Guard("checkout", [&] { Analytic::InitiatedCheckout(product.id, wish.content, wish.count, product.currency, float(product.price)); });
}

void SendPurchaseEvent(const Store::Product& product, const TransactionData* wish, const Store::Order& order)
{
    Guard("purchase", [&] {
        Analytic::Purchase(product.price, product.id, wish ? wish->content : Unknown, GetOrderId(order), product.currency);
        Analytic::SendEvent("purchase_rich", GetRichEventParameters(product, wish, product.price));
    });
}

void SendSubscriptionEvent(const Store::Product& product, const TransactionData* wish, const Store::Order& order)
{
    Guard("subscription", [&] {
        double price = order.isFreeTrial ? 0 : product.price;
        Analytic::Subscription(price, product.id, wish ? wish->content : Unknown, product.currency, product.id, GetOrderId(order));
        Analytic::SendEvent("subscription_rich", GetRichEventParameters(product, wish, price));
    });
}

void SendPurchaseFailedEvent(const Store::Product& product, const std::string& message)
{
    Guard("failed purchase", [&] {
        EventParameters parameters{{"id", product.id}, {"error", Unknown}, {"internet", EnumName(Web::GetReachability())}};
        if(!message.empty()) parameters["message"] = message;
        Analytic::SendEvent("purchase_error", parameters);
    });
}

void SendPurchaseCancelledEvent(const Store::Product& product, const TransactionData& wish)
{
    Guard("cancelled purchase", [&] { Analytic::PurchaseCancelled(product.id, wish.content, 1, product.currency, float(product.price)); });
}

}
