#pragma once
#include "engine/DateTime.h"
#include "engine/Event.h"
#include "engine/Task.h"

namespace engine {

// Where products are paid for with real money. What was paid for stands among the orders until the game has handed it
// over, even when the game ends in between.
class Store : public Object {
public:
    enum class ProductType { Consumable, NonConsumable, Subscription };
    struct Product {
        std::string id;
        ProductType type = ProductType::Consumable;
        double price = 0;
        std::string currency;  // "EUR"
        std::string priceText; // as the player reads it
    };
    struct Order {
        std::string id, product;
        DateTime time;       // of the payment, in UTC
        std::string receipt; // proves it to a server that asks the store
        bool isFreeTrial = false;
    };

    // ---- It connects, then learns what the game sells, then what was paid for meanwhile. Each can fail, and be tried again.
    struct Definition {
        std::string id, storeId; // as the game and the store call it
        ProductType type = ProductType::Consumable;
    };
    virtual std::string Name() const = 0;
    virtual Task<> Connect() = 0;
    virtual Task<> FetchProducts(std::vector<Definition> definitions) = 0;
    virtual Task<> FetchOrders() = 0;
    Event<std::string> Disconnected; // says why

    // ---- Buying
    enum class Answer { Paid, Deferred, Declined }; // deferred: the player pays later, or never; declined: he doesn't want to
    virtual std::optional<Product> Find(const std::string& product) const = 0; // none: it isn't sold here
    virtual Task<Answer> Buy(std::string product) = 0; // paid: its order is there afterwards. A failure says why it isn't

    // ---- What was paid for
    Event<> OrderArrived; // one that no call of Buy waits for
    virtual Task<> RestoreOrders() = 0; // at the player's wish
    virtual std::vector<Order> Orders() const = 0;
    virtual void Close(const Order& order) = 0; // saved together with what the order brings
    virtual std::vector<std::string> Subscriptions() const = 0; // the products that he holds now
};
BOOST_DESCRIBE_ENUM(Store::ProductType, Consumable, NonConsumable, Subscription)
BOOST_DESCRIBE_STRUCT(Store::Order, (), (id, product, time, receipt, isFreeTrial))

// One product of Configuration/Products, the list of all that the game sells for real money.
struct CatalogueProduct {
    std::string id;
    Store::ProductType type = Store::ProductType::Consumable;
    std::map<std::string, std::string> storeIds; // where a store has another id for it, by the store's name
    double price = 0;
    int days = 0; // of one period of a subscription

    std::string StoreId(const std::string& store) const;
    static std::vector<CatalogueProduct> ReadAll();
};
BOOST_DESCRIBE_STRUCT(CatalogueProduct, (), (id, type, storeIds, price, days))

// The store's stand-in on this machine: it takes no money, and says so. Its orders lie in the preferences. A subscription
// holds for one period and isn't renewed, since nobody could end it here.
class PracticeStore : public Store {
public:
    std::string Name() const override { return "Practice"; }
    Task<> Connect() override { co_await NextFrame(); }
    Task<> FetchProducts(std::vector<Definition>) override { co_await NextFrame(); }
    Task<> FetchOrders() override { co_await NextFrame(); }
    std::optional<Product> Find(const std::string& product) const override;
    Task<Answer> Buy(std::string product) override;
    Task<> RestoreOrders() override { co_await NextFrame(); }
    std::vector<Order> Orders() const override;
    void Close(const Order& order) override;
    std::vector<std::string> Subscriptions() const override;

private:
    const CatalogueProduct* FindProduct(const std::string& id) const;
    const std::vector<CatalogueProduct> products = CatalogueProduct::ReadAll();
};

}
