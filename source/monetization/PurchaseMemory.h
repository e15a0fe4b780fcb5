#pragma once
#include "monetization/PaymentManager.h"

// What stands in the preferences of purchases under way. It is saved together with what they bring.
namespace bingo::PurchaseMemory {

// ---- What was asked for, until its order has been handed over
void Remember(const TransactionData& wish); // the one that fell through before it goes
void Defer(const std::string& productId);   // its money comes later
std::optional<TransactionData> Find(const std::string& productId); // a deferred one first: it is the older
void Forget(const TransactionData& wish);

// ---- Orders that were handed over, until the store has closed them. One that it names again brings nothing more.
bool WasDelivered(const Store::Order& order);
void AddDelivered(const Store::Order& order);
void KeepDelivered(const std::vector<Store::Order>& open); // those that the store still names

}
