/*
 * Reads what an item brings and costs, then rates it against the shop's other items. Read takes
 * this from the first action's context and the product. Compare works on that result: it divides
 * the amount of the main reward by the store price, does the same for items of the same kind, and
 * sets the bonus and the best mark.
 */
#include "monetization/ShopOffer.h"
#include "engine/Json.h"
#include "model/RewardUtility.h"
#include "monetization/PaymentManager.h"
#include "monetization/ShopConfig.h"

namespace bingo {

namespace {

// The part of an item's context that the shelf needs.
struct Context {
    std::string Title, Icon;
    int CoinsPrice = 0, StarsPrice = 0;
    RewardDictionary Reward;
};
BOOST_DESCRIBE_STRUCT(Context, (), (Title, Icon, CoinsPrice, StarsPrice, Reward))

// The main kind of a reward, and its amount.
std::pair<int RewardItems::*, int> MainPart(const RewardDictionary& reward)
{
    // The member pointer says which kind it is, so Compare can match like with like. 10 keys
    // beside 500 coins count as 500 coins.
    auto items = RewardUtility::GetItems(reward);
    for(auto part : {&RewardItems::Coins, &RewardItems::Bingos, &RewardItems::Keys, &RewardItems::MagicBalls, &RewardItems::ExtraTime,
            &RewardItems::DaubHints, &RewardItems::AutoDaubs, &RewardItems::X2Xp, &RewardItems::X2Puzzles})
        if(items.*part > 0) return {part, items.*part};
    return {&RewardItems::Powerups, items.Powerups};
}

std::optional<double> PriceOf(const std::string& product)
{
    auto payment = PaymentManager::Instance();
    auto price = payment ? payment->GetPrice(product) : std::nullopt;
    // A price of 0 counts as none, because Compare divides by it.
    return price && *price > 0 ? price : std::nullopt;
}

}

ShopOffer ShopOffer::Read(const ShopItemData& item)
{
    auto& actions = item.uiData.actionsData;
    auto first = actions.empty() ? ActionData() : actions.front();
    bool isExchange = first.name == "Exchange" || first.name == "StarsExchange";
    // An exchange is described by its own context alone; other items also take in that of their
    // product.
    if(!isExchange) first.MergeContext(item.product.Context);
    Context context;
    ReadJson(first.context, context);
    auto view = item.uiData.prefabData.value_or(PrefabData());
    auto picture = view.assetBundleUrl.empty() ? view.prefabName : ""; // in a pack, it names a template instead
    return {
        .product = isExchange ? "" : item.product.Price,
        .title = context.Title,
        .picture = context.Icon.empty() ? picture : context.Icon,
        .coins = context.CoinsPrice,
        .stars = context.StarsPrice,
        .reward = context.Reward,
        .isSale = !item.product.OldPrice.empty(),
    };
}

void ShopOffer::Compare(const ShopConfig& config, int purchases)
{
    auto price = PriceOf(product);
    auto [part, amount] = MainPart(reward);
    if(IsExchange() || !price || amount <= 0) return;
    // 1000 coins for 2.00 are 500 per unit of money. If the worst of the kind gives 400, the bonus
    // is 500 / 400 - 1, or 25 per cent. As least starts at the item's own value, the bonus can't
    // be negative.
    double own = amount / *price, least = own, most = own;
    int kinds = 0;
    auto& items = config.ShopFor(purchases);
    for(auto group : {&items.coins, &items.bingos, &items.powerups, &items.magicBalls, &items.keys, &items.extraTime, &items.daubHints})
        for(auto& item : *group) {
            auto other = Read(item);
            auto otherPrice = PriceOf(other.product);
            auto [otherPart, otherAmount] = MainPart(other.reward);
            if(other.IsExchange() || !otherPrice || otherPart != part) continue;
            most = std::max(most, otherAmount / *otherPrice);
            // An item on sale can raise the best value, but it doesn't lower the worst one that
            // the bonus is measured against.
            if(!other.isSale) least = std::min(least, otherAmount / *otherPrice);
            ++kinds;
        }
    if(least > 0) bonus = int(std::lround((own / least - 1) * 100));
    // An item that is alone in its kind isn't marked as the best. Items that share the top value
    // all are.
    isBest = kinds > 1 && own >= most;
}

}
