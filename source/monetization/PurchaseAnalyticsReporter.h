#pragma once
#include "core/Singleton.h"
#include "services/Store.h"

namespace bingo {

struct TransactionData;

// Tells the analytics of the steps of a purchase. Nothing that goes wrong here holds one up. Without the wish that it comes
// from, nobody of this run has asked for it.
namespace PurchaseAnalyticsReporter {
void SendCheckoutEvent(const Store::Product& product, const TransactionData& wish);
void SendPurchaseEvent(const Store::Product& product, const TransactionData* wish, const Store::Order& order);
void SendSubscriptionEvent(const Store::Product& product, const TransactionData* wish, const Store::Order& order);
void SendPurchaseFailedEvent(const Store::Product& product, const std::string& message);
void SendPurchaseCancelledEvent(const Store::Product& product, const TransactionData& wish);
}

}
