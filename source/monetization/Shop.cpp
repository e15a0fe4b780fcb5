#include "monetization/Shop.h"
#include "analytics/Vocabulary.h"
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

// What the configuration says of an item that matters to the shelf.
struct Action {
    std::string name;
    boost::json::object context;
};
BOOST_DESCRIBE_STRUCT(Action, (), (name, context))
struct Prefab { std::string prefabName; };
BOOST_DESCRIBE_STRUCT(Prefab, (), (prefabName))
struct Look {
    Prefab prefabData;
    std::vector<Action> actionsData;
};
BOOST_DESCRIBE_STRUCT(Look, (), (prefabData, actionsData))
struct Product {
    std::string Price, OldPrice;
    boost::json::object Context;
};
BOOST_DESCRIBE_STRUCT(Product, (), (Price, OldPrice, Context))
struct Context {
    std::string Title, AnalyticItemName;
    int CoinsPrice = 0, StarsPrice = 0;
    RewardDictionary Reward;
};
BOOST_DESCRIBE_STRUCT(Context, (), (Title, AnalyticItemName, CoinsPrice, StarsPrice, Reward))

constexpr auto PowerupsByCoins = "PowerupsByCoins";

// The amount of what a reward mainly is, and the kind of that.
std::pair<int RewardItems::*, int> MainPart(const RewardItems& reward)
{
    for(auto part : {&RewardItems::Coins, &RewardItems::Bingos, &RewardItems::Keys, &RewardItems::MagicBalls, &RewardItems::ExtraTime,
            &RewardItems::DaubHints, &RewardItems::AutoDaubs, &RewardItems::X2Xp, &RewardItems::X2Puzzles})
        if(reward.*part > 0) return {part, reward.*part};
    return {&RewardItems::Powerups, reward.Powerups};
}

}

ShopOffer ShopOffer::Read(const ShopItemData& data)
{
    Look look;
    Product product;
    Context context;
    ReadJson(data.uiData, look);
    ReadJson(data.product, product);
    bool isExchange = !look.actionsData.empty() && (look.actionsData[0].name == "Exchange" || look.actionsData[0].name == "StarsExchange");
    ReadJson(isExchange ? look.actionsData[0].context : product.Context, context);
    auto& reward = context.Reward;
    return {
        .product = isExchange ? context.AnalyticItemName : product.Price,
        .title = context.Title,
        .picture = look.prefabData.prefabName == PowerupsByCoins ? "bundle_1" : look.prefabData.prefabName,
        .coins = context.CoinsPrice,
        .stars = context.StarsPrice,
        .reward = {.Coins = RewardUtility::GetCoins(reward), .Bingos = RewardUtility::GetBingoChips(reward),
            .Powerups = RewardUtility::GetPowerupsCount(reward), .ExtraTime = RewardUtility::GetExtraTime(reward),
            .Keys = RewardUtility::GetKeys(reward), .MagicBalls = RewardUtility::GetMagicBalls(reward),
            .DaubHints = RewardUtility::GetDaubHints(reward), .AutoDaubs = RewardUtility::GetAutoDaubs(reward),
            .X2Xp = RewardUtility::GetX2Xp(reward), .X2Puzzles = RewardUtility::GetX2Puzzles(reward)},
        .stickerPack = RewardUtility::GetStickerPack(reward),
        .vipSeconds = RewardUtility::GetVIP(reward).value_or(VIPReward()).Duration,
        .isSale = !product.OldPrice.empty(),
    };
}

Shop::Shop(const ShopConfig& config, const CardsConfig& cards, Ref<Player> player, Held<Store> store)
    : config(config), cards(cards), player(player), store(std::move(store)) {}

Held<Shop> Shop::Open()
{
    auto& game = *GameContext::BingoConfig;
    return New<Shop>(game.ShopConfig, game.CardsConfig, Player::Instance(), New<PracticeStore>(Configuration::IsServiceOn("STORE")));
}

std::string Shop::PriceText(const std::string& product) const { return store->Find(product).value_or(Store::Product()).priceText; }

const ShopItems& Shop::Items() const { return player->Statistic().PurchaseCount <= 0 ? config.ShopBeforePurchase : config.Shop; }

std::vector<ShopOffer> Shop::Offers(ShopTab tab) const
{
    auto& items = Items();
    switch(tab) {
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
            if(!offer.IsExchange() && !store->Find(offer.product)) continue;
            if(offer.coins > 0 && offer.reward.Powerups > 0 && player->GetLaunchDayTime() > config.PowerupsByCoinsMaxLaunchDay) continue;
            Compare(offer);
            offers.push_back(offer);
        }
    return offers;
}

void Shop::Compare(ShopOffer& offer) const
{
    if(offer.IsExchange()) return;
    auto value = [&](const ShopOffer& each) { return MainPart(each.reward).second / store->Find(each.product)->price; };
    double own = value(offer), least = own, most = own;
    int kinds = 0;
    auto& items = Items();
    for(auto group : {&items.coins, &items.bingos, &items.powerups, &items.magicBalls, &items.keys, &items.extraTime, &items.daubHints})
        for(auto& item : *group) {
            auto other = ShopOffer::Read(item);
            if(other.IsExchange() || other.isSale || !store->Find(other.product) || MainPart(other.reward).first != MainPart(offer.reward).first) continue;
            least = std::min(least, value(other));
            most = std::max(most, value(other));
            ++kinds;
        }
    offer.bonus = int(std::lround((own / least - 1) * 100));
    offer.isBest = !offer.isSale && kinds > 1 && own >= most;
}

std::optional<ShopOffer> Shop::FindProduct(const std::string& id) const
{
    std::vector<const Group*> groups = {&config.BestSellers, &config.YouNeedMoreBingoChips, &config.YouNeedMoreKeys, &config.YouNeedMoreExtraTime};
    for(auto items : {&config.ShopBeforePurchase, &config.Shop})
        for(auto group : {&items->coins, &items->bingos, &items->powerups, &items->magicBalls, &items->keys, &items->extraTime,
                &items->daubHints, &items->autoDaubs, &items->x2Xp, &items->x2Puzzles, &items->subscriptions}) groups.push_back(group);
    for(auto group : groups)
        for(auto& item : *group)
            if(auto offer = ShopOffer::Read(item); !offer.IsExchange() && offer.product == id) return offer;
    return {};
}

Task<> Shop::Buy(std::string product)
{
    Held<Shop> self(this);
    co_await store->Buy(product);
    HandOverOrders();
}

RewardItems Shop::HandOverOrders()
{
    RewardItems all;
    for(auto& order : store->Orders())
        if(auto reward = HandOver(order)) all.Add(*reward);
        else LogWarning("The shop has no product {} for the order {}", order.product, order.id); // it may be sold again: the order stays
    return all;
}

// An order is closed first: the reward's saving holds both.
std::optional<RewardItems> Shop::HandOver(const Store::Order& order)
{
    RewardItems reward;
    if(auto offer = FindProduct(order.product)) {
        store->Close(order);
        if(offer->vipSeconds > 0) VIPManager::Instance()->AddPurchasedSubscription(offer->product, TimeSpan::Seconds(double(offer->vipSeconds)));
        Give(*offer, true, TransactionContext::ShopRealMoney);
        reward = offer->reward;
    } else if(auto power = FindCardPower(order.product); power != CardType::None) {
        store->Close(order);
        player->Purchases().AddCardsPower(power, TransactionContext::ShopRealMoney, true);
    } else return {};
    player->Statistic().AddPurchase();
    return reward;
}

CardType Shop::FindCardPower(const std::string& product) const
{
    for(auto type : AllCardTypes)
        if(auto power = cards.FindCardConfig(type); power && power->ForeverFreePrice == product) return type;
    return CardType::None;
}

bool Shop::Exchange(const ShopOffer& offer)
{
    if(offer.stars > 0) return ExchangeStars(offer);
    Price price{EntityType::money, offer.coins};
    if(price.entityCount <= 0 || !player->CheckUserEntitiesCount(price)) return false;
    player->ConfirmPrice(price, offer.product, 1, offer.product);
    Give(offer, false, TransactionContext::Shop);
    return true;
}

bool Shop::ExchangeStars(const ShopOffer& offer)
{
    auto& inventory = player->StickerInventory();
    if(inventory.Stars < offer.stars) return false;
    inventory.Set(&StickerInventoryFields::Stars, inventory.Stars - offer.stars);
    Give(offer, false, "StarsExchange");
    return true;
}

void Shop::Give(const ShopOffer& offer, bool realMoney, const std::string& context)
{
    player->AddReward(offer.reward, realMoney, context);
    if(!offer.stickerPack.empty()) GameLogicAdapter::StickerPackGranted(offer.stickerPack, context);
}

}
