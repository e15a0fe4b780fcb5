#pragma once
#include "core/AssetBundleObject.h"
#include "core/RewardItems.h"

namespace bingo {

class ITagConfigProvider;

// One item of a shop: how it is shown, and the product that it sells with its reward. The offers read both.
struct ShopItemData {
    boost::json::object uiData, product;
};
BOOST_DESCRIBE_STRUCT(ShopItemData, (), (uiData, product))

struct ShopItems {
    std::string title;
    std::vector<ShopItemData> coins, bingos, powerups, daubHints, autoDaubs, keys, extraTime, magicBalls, x2Puzzles, x2Xp, subscriptions;

    std::vector<const ShopItemData*> All() const; // without magic balls and the doublers
};
BOOST_DESCRIBE_STRUCT(ShopItems, (), (title, coins, bingos, powerups, daubHints, autoDaubs, keys, extraTime, magicBalls, x2Puzzles, x2Xp, subscriptions))

// A field of a wheel that multiplies.
struct Sector {
    std::string AnimationName;
    float Multiplier = 0, Probability = 0;
    static const Sector& GetSector(const std::vector<Sector>& sectors); // drawn by weight
};
BOOST_DESCRIBE_STRUCT(Sector, (), (AnimationName, Multiplier, Probability))

class ShopConfig {
public:
    void Initialize(const ITagConfigProvider& tags);

    std::int64_t PowerupsByCoinsMaxLaunchDay = 0;
    ShopItems ShopBeforePurchase, Shop; // of who has bought nothing yet, and of the others
    std::map<std::string, int> PowerupsVIPRewards;
    std::vector<Sector> PurchaseSuccessfulSectors, LevelUpVIPSectors;
    std::vector<ShopItemData> YouNeedMoreBingoChips, YouNeedMoreKeys, YouNeedMoreExtraTime, BestSellers;
    boost::json::object IOSPromotingPurchases;
};

class DailyBonusConfig {
public:
    static constexpr int Days = 28;
    void Initialize(const ITagConfigProvider& tags);
    void SetServer(const std::string& server) { Bundle.SetServer(server); }

    std::vector<RewardItems> BonusWheel, BonusWheelVIP, BonusWheelElite;
    float TimeRequestTimeout = 0;
    std::vector<std::string> DailyBonusStickerPackByDay; // from Sunday on
    std::vector<RewardItems> DailyBonuses;
    AssetBundleObject Bundle;
};

}
