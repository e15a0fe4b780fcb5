#pragma once
#include "core/CardsConfig.h"
#include "core/ShopConfig.h"
#include "services/Store.h"

namespace bingo {

class Player;

enum class ShopTab { BestSellers, Coins, Bingos, Boosters, Helpers, Keys, Subscriptions }; // helpers work for a time
BOOST_DESCRIBE_ENUM(ShopTab, BestSellers, Coins, Bingos, Boosters, Helpers, Keys, Subscriptions)

// One offer on the shelf. It costs real money, the game's coins, or an album's stars.
struct ShopOffer {
    std::string product, title, picture;
    int coins = 0, stars = 0;
    RewardItems reward;
    std::string stickerPack;
    std::int64_t vipSeconds = 0; // in the club
    bool isSale = false, isBest = false; // the best of its kind for the money
    int bonus = 0;                       // per cent more for the money than the dearest of its kind

    bool IsExchange() const { return coins > 0 || stars > 0; }
    static ShopOffer Read(const ShopItemData& data);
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
    RewardItems HandOverOrders();             // all that was paid for and hasn't reached the player yet

private:
    bool ExchangeStars(const ShopOffer& offer);
    void Give(const ShopOffer& offer, bool realMoney, const std::string& context);
    const ShopItems& Items() const;
    void Compare(ShopOffer& offer) const;
    std::optional<ShopOffer> FindProduct(const std::string& id) const;
    CardType FindCardPower(const std::string& product) const;
    std::optional<RewardItems> HandOver(const engine::Store::Order& order); // none: the shop doesn't know it

    const ShopConfig& config;
    const CardsConfig& cards; // their powers can be bought for good
    engine::Ref<Player> player;
    engine::Held<engine::Store> store;
};

}
