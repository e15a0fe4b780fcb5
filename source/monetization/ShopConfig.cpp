/*
 * Reads the shop's shelves and wheel sectors from the tagged configuration, checks the rewards on
 * the shelves, and lists the shelves' items in one sequence. Both the listing and the draw of a
 * sector hand out pointers or references into the configuration's own vectors, which must
 * therefore stay unchanged while these are in use.
 */
#include "monetization/ShopConfig.h"
#include "core/BingoConfig.h"
#include "core/ITagConfigProvider.h"
#include "core/MathUtility.h"
#include "model/RewardUtility.h"
#include "monetization/ShopOffer.h"

namespace bingo {

REGISTER_SECTION(ShopConfig)

const Sector& Sector::GetSector(const std::vector<Sector>& sectors)
{
    std::vector<float> weights;
    // Pointers, so that the result is the caller's own element, whose index can be worked out. The
    // list must not be empty.
    std::vector<const Sector*> all;
    for(auto& sector : sectors) weights.push_back(sector.Probability), all.push_back(&sector);
    return *MathUtility::SelectRandomValue(all, weights);
}

void ShopConfig::Initialize(const ITagConfigProvider& tags)
{
    tags.Read("powerups_by_coins_max_launch_day", PowerupsByCoinsMaxLaunchDay);
    tags.Read("shop_before_purchase", ShopBeforePurchase);
    tags.Read("shop", Shop);
    tags.Read("vip_powerups_reward", PowerupsVIPRewards);
    tags.Read("purchase_successful_sectors", PurchaseSuccessfulSectors);
    LevelUpVIPSectors = tags.GetObjectByTag<std::vector<Sector>>("level_up_vip_sectors");
    tags.Read("you_need_more_bingo_chips", YouNeedMoreBingoChips);
    tags.Read("ios_promoting_purchases", IOSPromotingPurchases);
    tags.Read("you_need_more_keys", YouNeedMoreKeys);
    tags.Read("you_need_more_extra_time", YouNeedMoreExtraTime);
    tags.Read("best_sellers", BestSellers);
    // Comes last because All walks the shelves filled above. A shelf missing there isn't checked
    // here either.
    for(auto item : All()) RewardUtility::Check(ShopOffer::Read(*item).reward);
}

std::vector<const ShopItemData*> ShopConfig::All(int purchases) const
{
    auto& seen = ShopFor(purchases);
    std::vector<const std::vector<ShopItemData>*> shelves;
    // The addresses tell which set comes second. With 0 purchases ShopBeforePurchase leads, with 3
    // it is Shop; both are listed either way, so a product can occur twice.
    for(auto items : {&seen, &seen == &Shop ? &ShopBeforePurchase : &Shop})
        for(auto shelf : {&items->coins, &items->bingos, &items->powerups, &items->daubHints, &items->autoDaubs, &items->keys, &items->extraTime,
                &items->magicBalls, &items->x2Puzzles, &items->x2Xp, &items->subscriptions}) shelves.push_back(shelf);
    for(auto shelf : {&BestSellers, &YouNeedMoreBingoChips, &YouNeedMoreKeys, &YouNeedMoreExtraTime}) shelves.push_back(shelf);
    std::vector<const ShopItemData*> all;
    for(auto shelf : shelves) for(auto& item : *shelf) all.push_back(&item);
    return all;
}

}
