/*
 * Turns the configured shelves into offers and brings the player what he pays for. Items are read
 * into ShopOffers, those the store doesn't know are dropped, and the rest are compared by value
 * for money. A purchase goes through the store, whose open orders are then handed over and closed
 * one by one; an order that fails stays open for the next call of HandOverOrders. Exchanges for
 * coins or stars bypass the store and are settled at once with the player.
 */
#include "monetization/Shop.h"
#include "analytics/Analytic.h"
#include "core/BingoConfig.h"
#include "core/Configuration.h"
#include "core/GameContext.h"
#include "core/Price.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "model/Player.h"
#include "model/RewardUtility.h"
#include "monetization/GameLogicAdapter.h"
#include "monetization/VIPManager.h"

namespace bingo {

using namespace engine;

namespace {

// What an item's context says that matters to the shelf.
struct Context {
    std::string Title, AnalyticItemName;
    int CoinsPrice = 0, StarsPrice = 0;
    RewardDictionary Reward;
};
BOOST_DESCRIBE_STRUCT(Context, (), (Title, AnalyticItemName, CoinsPrice, StarsPrice, Reward))

constexpr auto PowerupsByCoins = "PowerupsByCoins";

// The amount of what a reward mainly is, and the kind of that.
std::pair<int RewardItems::*, int> MainPart(const RewardDictionary& reward)
{
    auto items = RewardUtility::GetItems(reward);
    // The order is the ranking: the first kind with an amount wins, however small it is. 500 coins
    // with 3 keys count as 500 coins. Power-ups come last and are also the answer for an empty
    // reward, with 0.
    for(auto part : {&RewardItems::Coins, &RewardItems::Bingos, &RewardItems::Keys, &RewardItems::MagicBalls, &RewardItems::ExtraTime,
            &RewardItems::DaubHints, &RewardItems::AutoDaubs, &RewardItems::X2Xp, &RewardItems::X2Puzzles})
        if(items.*part > 0) return {part, items.*part};
    return {&RewardItems::Powerups, items.Powerups};
}

}

ShopOffer ShopOffer::Read(const ShopItemData& item)
{
    auto& actions = item.uiData.actionsData;
    // Only the first action is looked at. An exchange keeps its price and reward in that action's
    // context and has no store product, so its analytics name serves as the product. Otherwise the
    // product's Price is the id the store knows.
    bool isExchange = !actions.empty() && (actions[0].name == "Exchange" || actions[0].name == "StarsExchange");
    Context context;
    ReadJson(isExchange ? actions[0].context : item.product.Context, context);
    auto picture = item.uiData.prefabData.value_or(PrefabData()).prefabName;
    return {
        .product = isExchange ? context.AnalyticItemName : item.product.Price,
        .title = context.Title,
        .picture = picture == PowerupsByCoins ? "bundle_1" : picture,
        .coins = context.CoinsPrice,
        .stars = context.StarsPrice,
        .reward = context.Reward,
        .isSale = !item.product.OldPrice.empty(),
    };
}

// The configurations are held by reference and must outlive the shop.
Shop::Shop(const ShopConfig& config, const CardsConfig& cards, Ref<Player> player, Held<Store> store)
    : config(config), cards(cards), player(player), store(std::move(store)) {}

Held<Shop> Shop::Open()
{
    auto& game = *GameContext::BingoConfig;
    return New<Shop>(game.Get<ShopConfig>(), game.CardsConfig, Player::Instance(), New<PracticeStore>(Configuration::IsServiceOn("STORE")));
}

std::string Shop::PriceText(const std::string& product) const { return store->Find(product).value_or(Store::Product()).priceText; }

// The count is read at each call, so the shelves can change while the shop is open.
const ShopItems& Shop::Items() const { return player->Statistic().PurchaseCount <= 0 ? config.ShopBeforePurchase : config.Shop; }

std::vector<ShopOffer> Shop::Offers(ShopTab tab) const
{
    auto& items = Items();
    switch(tab) {
        // The best sellers are one shelf for all players, outside the two sets that Items chooses
        // from.
        case ShopTab::BestSellers: return Offers({&config.BestSellers});
        case ShopTab::Coins: return Offers({&items.coins});
        case ShopTab::Bingos: return Offers({&items.bingos});
        case ShopTab::Boosters: return Offers({&items.powerups, &items.magicBalls});
        case ShopTab::Helpers: return Offers({&items.daubHints, &items.autoDaubs, &items.x2Xp, &items.x2Puzzles});
        case ShopTab::Keys: return Offers({&items.keys, &items.extraTime});
        case ShopTab::Subscriptions: return Offers({&items.subscriptions});
    }
    return {};
}

std::vector<ShopOffer> Shop::Offers(const std::vector<const Group*>& groups) const
{
    std::vector<ShopOffer> offers;
    for(auto group : groups)
        for(auto& item : *group) {
            auto offer = ShopOffer::Read(item);
            // Compare relies on this: it uses the store's answer for the offer without checking
            // it. Exchanges have no store product and pass.
            if(!offer.IsExchange() && !store->Find(offer.product)) continue;
            // Concerns only power-ups sold for coins. On the last day itself they are still
            // offered.
            if(offer.coins > 0 && RewardUtility::GetPowerupsCount(offer.reward) > 0 && player->GetLaunchDayTime() > config.PowerupsByCoinsMaxLaunchDay) continue;
            Compare(offer);
            offers.push_back(offer);
        }
    return offers;
}

void Shop::Compare(ShopOffer& offer) const
{
    if(offer.IsExchange()) return;
    // The amount of the main part for one unit of money. What else a bundle contains doesn't
    // count.
    auto value = [&](const ShopOffer& each) { return MainPart(each.reward).second / store->Find(each.product)->price; };
    // Starting from the offer's own value keeps the bonus from going below zero, even when the
    // offer stands on none of the shelves below.
    double own = value(offer), least = own, most = own;
    int kinds = 0;
    auto& items = Items();
    for(auto group : {&items.coins, &items.bingos, &items.powerups, &items.magicBalls, &items.keys, &items.extraTime, &items.daubHints})
        for(auto& item : *group) {
            auto other = ShopOffer::Read(item);
            // Sales would distort the scale, and only things with the same main part can be
            // compared. The offer meets itself here too if it stands on one of these shelves at
            // its normal price.
            if(other.IsExchange() || other.isSale || !store->Find(other.product) || MainPart(other.reward).first != MainPart(offer.reward).first) continue;
            least = std::min(least, value(other));
            most = std::max(most, value(other));
            ++kinds;
        }
    // 5000 coins for 5 are 1000 per unit, 1600 for 2 are 800; 1000 / 800 - 1 makes a bonus of 25.
    offer.bonus = int(std::lround((own / least - 1) * 100));
    // One item alone is not the best of anything, so at least two must have been counted. Offers
    // of equal top value are all marked.
    offer.isBest = !offer.isSale && kinds > 1 && own >= most;
}

// What the product brings, on whichever shelf it stands; nothing when it is on none.
RewardDictionary Shop::FindReward(const std::string& product) const
{
    for(auto item : config.All())
        if(auto offer = ShopOffer::Read(*item); !offer.IsExchange() && offer.product == product && !offer.reward.empty()) return offer.reward;
    // The lasting powers of cards are priced in the cards' configuration, so their products are
    // looked up there when no shelf has them.
    for(auto type : AllCardTypes)
        if(auto power = cards.FindCardConfig(type); power && power->ForeverFreePrice == product) return RewardUtility::GetReward(RewardUtility::CardPower, int(type));
    return {};
}

Task<> Shop::Buy(std::string product)
{
    // Keeps the shop alive while the store works, even if the caller lets go of it. The product is
    // taken by value for the same reason.
    Held<Shop> self(this);
    co_await store->Buy(product);
    HandOverOrders();
    // HandOverOrders reports its errors but doesn't throw them. An order still open for this
    // product is the sign that something hasn't arrived, and the caller must not take that for
    // success.
    if(std::ranges::any_of(store->Orders(), [&](auto& order) { return order.product == product; })) throw std::runtime_error("what " + product + " brings comes later");
}

RewardDictionary Shop::HandOverOrders()
{
    // Holds only what really arrived: when HandOver throws, nothing of that order is added.
    RewardDictionary all;
    for(auto& order : store->Orders()) {
        try { RewardUtility::AddReward(all, HandOver(order)); }
        catch(...) { // the others reach him all the same, and this one is tried again
            Analytic::ReportError("error_hand_over_order", fmt::format("the order {} for {} can't be handed over:", order.id, order.product), "BILLING");
        }
    }
    return all;
}

// An order is closed when the player has what he paid for; one save holds both.
RewardDictionary Shop::HandOver(const Store::Order& order)
{
    auto reward = FindReward(order.product);
    // Thrown before anything is given or closed, so the order stays with the store.
    if(reward.empty()) throw std::runtime_error("no shelf has it"); // it may be sold again
    // The club time is taken out of this copy only, since the VIPManager has already added it. The
    // caller gets the full reward back, with the club time in it.
    auto given = reward;
    auto vip = RewardUtility::GetVIP(reward);
    if(vip) { // a bought time in the club is told from a given one
        VIPManager::Instance()->AddPurchasedSubscription(order.product, TimeSpan::Seconds(double(vip->Duration)));
        given.erase(RewardUtility::VIP);
    }
    GameLogicAdapter::AddReward(given, "Purchase", true, true);
    // Must follow the giving: if that throws, the order is still open and can be tried again.
    store->Close(order);
    if(!vip) player->Statistic().AddPurchase();
    return reward;
}

bool Shop::Exchange(const ShopOffer& offer)
{
    // An offer that names both prices is paid in stars alone.
    if(offer.stars > 0) return ExchangeStars(offer);
    Price price{EntityType::money, offer.coins};
    // Also turns away offers for real money: their coin price is 0, and they would otherwise be
    // given for nothing.
    if(price.entityCount <= 0 || !player->CheckUserEntitiesCount(price)) return false;
    player->ConfirmPrice(price, offer.product, 1, offer.product);
    GameLogicAdapter::AddReward(offer.reward, "Exchange", true, false);
    return true;
}

bool Shop::ExchangeStars(const ShopOffer& offer)
{
    auto& inventory = player->StickerInventory();
    // Tested before anything changes, so a refusal costs nothing. With 50 stars and a price of 30,
    // 20 remain.
    if(inventory.Stars < offer.stars) return false;
    inventory.Set(&StickerInventoryFields::Stars, inventory.Stars - offer.stars);
    GameLogicAdapter::AddReward(offer.reward, "StarsExchange", true, false);
    return true;
}

}
