#pragma once
#include "core/CardsConfig.h"
#include "core/RewardDictionary.h"
#include "monetization/ShopConfig.h"
#include "services/Store.h"

namespace bingo {

class Player;

enum class ShopTab { BestSellers, Coins, Bingos, Boosters, Helpers, Keys, Subscriptions }; // helpers work for a time
BOOST_DESCRIBE_ENUM(ShopTab, BestSellers, Coins, Bingos, Boosters, Helpers, Keys, Subscriptions)

// One offer on the shelf. It costs real money, the game's coins, or an album's stars.
struct ShopOffer {
    std::string product, title, picture;
    int coins = 0, stars = 0;
    RewardDictionary reward;
    bool isSale = false, isBest = false; // the best of its kind for the money
    int bonus = 0;                       // per cent more for the money than the dearest of its kind

    bool IsExchange() const { return coins > 0 || stars > 0; }
    static ShopOffer Read(const ShopItemData& item);
};

// What is for sale, and the ways to get it.
class Shop : public engine::Object {
public:
    Shop(const ShopConfig& config, const CardsConfig& cards, engine::Ref<Player> player, engine::Held<engine::Store> store);
    static engine::Held<Shop> Open(); // the player's own

    using Group = std::vector<ShopItemData>;
    std::vector<ShopOffer> Offers(ShopTab tab) const;
    std::vector<ShopOffer> Offers(const std::vector<const Group*>& groups) const;
    std::string PriceText(const std::string& product) const; // empty: it isn't sold
    std::string Notice() const { return store->Notice(); }

    engine::Task<> Buy(std::string product);  // for real money
    bool Exchange(const ShopOffer& offer);    // for coins or stars; false without enough of them
    RewardDictionary HandOverOrders();        // all that was paid for and hasn't reached the player yet

private:
    bool ExchangeStars(const ShopOffer& offer);
    const ShopItems& Items() const;
    void Compare(ShopOffer& offer) const;
    RewardDictionary FindReward(const std::string& product) const;
    RewardDictionary HandOver(const engine::Store::Order& order);

    const ShopConfig& config;
    const CardsConfig& cards; // their powers can be bought for good
    engine::Ref<Player> player;
    engine::Held<engine::Store> store;
};

}
