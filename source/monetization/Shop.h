#pragma once
#include "core/ShopConfig.h"
#include "services/Store.h"

namespace bingo {

class Player;

enum class ShopTab { BestSellers, Coins, Bingos, Boosters, Keys };
BOOST_DESCRIBE_ENUM(ShopTab, BestSellers, Coins, Bingos, Boosters, Keys)

// One offer, as the configuration describes it.
struct ShopOffer {
    struct Look { std::string title, icon, tag, bonus; };
    struct Product {
        std::string id, price; // real money
        int coins = 0;         // or the game's own
        RewardItems reward;
    };
    Look look;
    Product product;

    static ShopOffer Read(const ShopItemData& data);
};
BOOST_DESCRIBE_STRUCT(ShopOffer::Look, (), (title, icon, tag, bonus))
BOOST_DESCRIBE_STRUCT(ShopOffer::Product, (), (id, price, coins, reward))

// What is for sale, and the ways to get it.
class Shop : public engine::Object {
public:
    Shop(const ShopConfig& config, engine::Ref<Player> player, engine::Held<engine::Store> store);

    std::vector<ShopOffer> Offers(ShopTab tab) const;
    std::string PriceText(const ShopOffer& offer) const { return store->PriceText(offer.product.price); }
    std::string Notice() const { return store->Notice(); }

    engine::Task<> Buy(std::string product);  // for real money
    bool Exchange(const ShopOffer& offer);    // for coins; false without enough of them
    void HandOverOrders();                    // all that was paid for and hasn't reached the player yet

private:
    const ShopItems& Items() const;
    std::optional<ShopOffer> FindProduct(const std::string& id) const;

    const ShopConfig& config;
    engine::Ref<Player> player;
    engine::Held<engine::Store> store;
};

}
