#pragma once
#include "core/Singleton.h"
#include "services/Store.h"

namespace bingo {

struct TransactionData;

// Reports the steps of a purchase to the analytics. A failure here never stops the purchase. Without a wish, the purchase wasn't
// begun in this run of the game.
namespace PurchaseAnalyticsReporter {
void SendCheckoutEvent(const Store::Product& product, const TransactionData& wish);
void SendPurchaseEvent(const Store::Product& product, const TransactionData* wish, const Store::Order& order);
void SendSubscriptionEvent(const Store::Product& product, const TransactionData* wish, const Store::Order& order);
void SendPurchaseFailedEvent(const Store::Product& product, const std::string& message);
void SendPurchaseCancelledEvent(const Store::Product& product, const TransactionData& wish);
}

}
