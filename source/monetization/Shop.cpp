#include "monetization/Shop.h"
#include "analytics/Vocabulary.h"
#include "core/Price.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "model/Player.h"

namespace bingo {

using namespace engine;

ShopOffer ShopOffer::Read(const ShopItemData& data)
{
    ShopOffer offer;
    ReadJson(data.uiData, offer.look);
    ReadJson(data.product, offer.product);
    return offer;
}

Shop::Shop(const ShopConfig& config, Ref<Player> player, Held<Store> store) : config(config), player(player), store(std::move(store)) {}

const ShopItems& Shop::Items() const { return player->Statistic().PurchaseCount <= 0 ? config.ShopBeforePurchase : config.Shop; }

std::vector<ShopOffer> Shop::Offers(ShopTab tab) const
{
    auto& items = Items();
    std::vector<const std::vector<ShopItemData>*> groups;
    switch(tab) {
        case ShopTab::BestSellers: groups = {&config.BestSellers}; break;
        case ShopTab::Coins: groups = {&items.coins}; break;
        case ShopTab::Bingos: groups = {&items.bingos}; break;
        case ShopTab::Boosters: groups = {&items.powerups, &items.magicBalls}; break;
        case ShopTab::Keys: groups = {&items.keys, &items.extraTime}; break;
    }
    std::vector<ShopOffer> offers;
    for(auto group : groups)
        for(auto& item : *group) offers.push_back(ShopOffer::Read(item));
    return offers;
}

std::optional<ShopOffer> Shop::FindProduct(const std::string& id) const
{
    std::vector<const std::vector<ShopItemData>*> groups = {&config.BestSellers};
    for(auto items : {&Items(), &config.ShopBeforePurchase, &config.Shop})
        for(auto group : {&items->coins, &items->bingos, &items->powerups, &items->magicBalls, &items->keys, &items->extraTime}) groups.push_back(group);
    for(auto group : groups)
        for(auto& item : *group)
            if(auto offer = ShopOffer::Read(item); offer.product.id == id) return offer;
    return {};
}

Task<> Shop::Buy(std::string product)
{
    Held<Shop> self(this);
    co_await store->Buy(product);
    HandOverOrders();
}

void Shop::HandOverOrders()
{
    for(auto& order : store->Orders()) {
        auto offer = FindProduct(order.product);
        if(!offer) { // it may be sold again one day: the order stays
            LogWarning("The shop has no product {} for the order {}", order.product, order.id);
            continue;
        }
        store->Close(order); // first: the reward's saving holds both
        player->AddReward(offer->product.reward, true, TransactionContext::ShopRealMoney);
        player->Statistic().AddPurchase();
    }
}

bool Shop::Exchange(const ShopOffer& offer)
{
    Price price{EntityType::money, offer.product.coins};
    if(price.entityCount <= 0 || !player->CheckUserEntitiesCount(price)) return false;
    player->ConfirmPrice(price, offer.product.id, 1, offer.product.id);
    player->AddReward(offer.product.reward, false, TransactionContext::Shop);
    return true;
}

}
