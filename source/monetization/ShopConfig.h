#pragma once
#include "core/OfferRecords.h"

namespace bingo {

class ITagConfigProvider;

struct ShopItems {
    std::string title;
    std::vector<ShopItemData> coins, bingos, powerups, daubHints, autoDaubs, keys, extraTime, magicBalls, x2Puzzles, x2Xp, subscriptions;
};
BOOST_DESCRIBE_STRUCT(ShopItems, (), (title, coins, bingos, powerups, daubHints, autoDaubs, keys, extraTime, magicBalls, x2Puzzles, x2Xp,
    subscriptions))

// A sector of a wheel that multiplies a reward.
struct Sector {
    std::string AnimationName;
    float Multiplier = 0, Probability = 0;
    static const Sector& GetSector(const std::vector<Sector>& sectors); // drawn by probability
};
BOOST_DESCRIBE_STRUCT(Sector, (), (AnimationName, Multiplier, Probability))

class ShopConfig {
public:
    void Initialize(const ITagConfigProvider& tags);

    std::int64_t PowerupsByCoinsMaxLaunchDay = 0;
    ShopItems ShopBeforePurchase, Shop; // for players who have bought nothing yet, and for the others
    std::map<std::string, int> PowerupsVIPRewards;
    std::vector<Sector> PurchaseSuccessfulSectors, LevelUpVIPSectors;
    std::vector<ShopItemData> YouNeedMoreBingoChips, YouNeedMoreKeys, YouNeedMoreExtraTime, BestSellers;
    boost::json::object IOSPromotingPurchases;

    const ShopItems& ShopFor(int purchases) const { return purchases <= 0 ? ShopBeforePurchase : Shop; }
    std::vector<const ShopItemData*> All(int purchases = 0) const; // of all shelves; those that the player sees come first
};

}
