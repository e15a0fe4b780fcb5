/*
 * Loads the shops, wheels and daily bonuses from the tags, and offers two helpers on the data: a
 * flat list of shop items and a weighted draw. Both helpers hand out pointers or references into
 * the configuration, not copies, so loading it again can leave old results dangling.
 */
#include "core/ShopConfig.h"
#include "core/ITagConfigProvider.h"
#include "core/MathUtility.h"

namespace bingo {

std::vector<const ShopItemData*> ShopItems::All() const
{
    std::vector<const ShopItemData*> all;
    // The order here is the order of the result: coins first, subscriptions last. A new category
    // has to be added by hand.
    for(auto category : {&coins, &bingos, &powerups, &daubHints, &autoDaubs, &keys, &extraTime, &subscriptions})
        for(auto& item : *category) all.push_back(&item);
    return all;
}

const Sector& Sector::GetSector(const std::vector<Sector>& sectors)
{
    std::vector<float> weights;
    std::vector<const Sector*> all;
    // Both lists grow in step, so a weight and its sector share an index. With weights 1 and 3 the
    // second sector should come up three times as often.
    for(auto& sector : sectors) weights.push_back(sector.Probability), all.push_back(&sector);
    // Refers to an element of the caller's vector, which must outlive the result; don't pass a
    // temporary.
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
}

void DailyBonusConfig::Initialize(const ITagConfigProvider& tags)
{
    tags.Read("daily_bonus_wheel", BonusWheel);
    tags.Read("daily_bonus_wheel_vip", BonusWheelVIP);
    tags.Read("daily_bonus_wheel_elite", BonusWheelElite);
    tags.Read("daily_bonus_time_request_timeout", TimeRequestTimeout);
    tags.Read("daily_bonus_sticker_pack_by_day", DailyBonusStickerPackByDay);
    tags.Read("daily_bonuses", DailyBonuses);
    // There must be exactly 28 bonuses, neither fewer nor more. The check comes before the bundle
    // is read, so a failed Initialize leaves Bundle as it was.
    if(DailyBonuses.size() != Days) throw std::runtime_error(fmt::format("DailyBonuses.Length != {}", Days));
    tags.Read("daily_bonus_bundle", Bundle);
}

}
