#pragma once
#include "engine/Task.h"

namespace engine {

// Where products are paid for with real money. What was paid for stands among the orders until the game has handed it
// over, even when the game ends in between.
class Store : public Object {
public:
    struct Order { std::string id, product; };

    virtual std::string Notice() const = 0; // what the player must know before he pays
    virtual double Price(const std::string& product) const = 0; // 0: it isn't sold here
    virtual std::string PriceText(const std::string& product) const = 0;
    virtual Task<> Buy(std::string product) = 0; // its order is there afterwards; else a failure
    virtual std::vector<Order> Orders() const = 0;
    virtual void Close(const Order& order) = 0; // saved together with what the order brings
};
BOOST_DESCRIBE_STRUCT(Store::Order, (), (id, product))

// Its stand-in on this machine: it takes no money, and says so. Its prices ship with the game, its orders lie in the
// preferences.
class PracticeStore : public Store {
public:
    PracticeStore();
    std::string Notice() const override { return "This is the practice store: nothing is charged."; }
    double Price(const std::string& product) const override;
    std::string PriceText(const std::string& product) const override { return fmt::format("€ {:.2f}", Price(product)); }
    Task<> Buy(std::string product) override;
    std::vector<Order> Orders() const override;
    void Close(const Order& order) override;

private:
    static void Keep(const std::vector<Order>& orders);
    std::map<std::string, double> prices;
};

}
