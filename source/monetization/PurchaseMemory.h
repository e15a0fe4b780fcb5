#pragma once
#include "monetization/PaymentManager.h"

// The purchases under way, as the preferences store them. They are saved together with their rewards.
namespace bingo::PurchaseMemory {

// ---- What was asked for, until its order has been handed over
void Remember(const TransactionData& wish); // replaces an earlier one for the same product that wasn't paid
void Defer(const std::string& productId);   // the money comes later
std::optional<TransactionData> Find(const std::string& productId); // a deferred one first, since it is older
void Forget(const TransactionData& wish);

// ---- Orders that were handed over, until the store has closed them. If the store names one again, it isn't paid out twice.
bool WasDelivered(const Store::Order& order);
void AddDelivered(const Store::Order& order);
void KeepDelivered(const std::vector<Store::Order>& open); // forgets those that the store no longer names

}
