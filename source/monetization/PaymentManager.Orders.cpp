#include "analytics/Analytic.h"
#include "analytics/Vocabulary.h"
#include "backend/PlayFabManager.h"
#include "core/Application.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "engine/Preferences.h"
#include "model/Player.h"
#include "model/RewardUtility.h"
#include "monetization/GameLogicAdapter.h"
#include "monetization/PaymentManager.h"
#include "monetization/PurchaseAnalyticsReporter.h"
#include "monetization/PurchaseMemory.h"
#include "monetization/PurchaseSuccessfulPopup.h"
#include "monetization/ShopConfig.h"
#include "monetization/VIPManager.h"

// From a paid order to what the player gets for it.
namespace bingo {

namespace {

// A failing step doesn't stop those after it.
template<class Step> void Guard(const char* name, const Step& step)
{
    try { step(); }
    catch(...) { Analytic::ReportError("error_purchase_step", fmt::format("{} error:", name), "BILLING"); }
}

}

// Hands over all orders except for the product that is being bought now. Returns true if the player got something.
bool PaymentManager::HandOverAll()
{
    if(!isInitialized) return false;
    bool isAnyGiven = false;
    for(auto& order : store->Orders()) {
        if(current == order.product) continue;
        try {
            bool isKnown = PurchaseMemory::WasDelivered(order);
            auto sale = HandOver(order, nullptr);
            if(!sale || isKnown || !sale->isNew) continue;
            isAnyGiven = true;
            Thank(*sale).Forget();
        }
        catch(...) { // the other orders go on, and this one is tried again
            Analytic::ReportError("error_hand_over_order", fmt::format("the order {} for {} can't be handed over:", order.id,
                order.product), "BILLING");
        }
    }
    return isAnyGiven;
}

std::optional<PaymentManager::Sale> PaymentManager::HandOver(const Store::Order& order, const TransactionData* wish)
{
    auto sale = FindSale(order, wish);
    if(PurchaseMemory::WasDelivered(order)) { // the store names it again
        CloseWhenSaved(order).Forget();
        return sale;
    }
    if(!sale) {
        Analytic::ReportError("error_unhandled_purchase", fmt::format("nobody knows what the order {} for {} brings", order.id,
            order.product), "BILLING", {});
        return {};
    }
    RewardUtility::Check(sale->reward); // all of it, or nothing yet
    auto remembered = wish ? std::nullopt : PurchaseMemory::Find(order.product);
    auto origin = wish ? wish : remembered ? &*remembered : nullptr;
    bool isSubscription = sale->type == Store::ProductType::Subscription;
    bool isCounted = sale->type == Store::ProductType::Consumable || (wish && !isSubscription);
    if(auto product = store->Find(order.product)) {
        if(isCounted) PurchaseAnalyticsReporter::SendPurchaseEvent(*product, origin, order);
        if(isSubscription && wish) PurchaseAnalyticsReporter::SendSubscriptionEvent(*product, wish, order);
    }

    if(isSubscription) sale->isNew = !VIPManager::Instance()->InVIPClub();
    PurchaseMemory::AddDelivered(order);
    Give(order, *sale, origin);
    if(isCounted) Guard("AddPurchaseStatistic", [&] { AddPurchaseStatistic(order.product); });
    if(origin) PurchaseMemory::Forget(*origin);
    CloseWhenSaved(order).Forget();
    Guard("TrySendChanges", [] { if(auto server = PlayFabManager::Instance()) server->TrySendChanges(); });
    Guard("FirePurchaseEvents", [&] { PurchaseSucceeded({order.product, sale->type, sale->reward}); });
    return sale;
}

// Each part is given by itself: if a listener fails at the coins, the player still gets the keys.
void PaymentManager::Give(const Store::Order& order, const Sale& sale, bool wasAskedFor)
{
    if(sale.type == Store::ProductType::Subscription)
        Guard("AddSubscription",
            [&] { VIPManager::Instance()->AddPurchasedSubscription(order.product, order.time, PeriodOf(order.product), wasAskedFor); });
    auto& context = sale.transactionContext;
    bool isFromShop = context != TransactionContext::FramesTab && context != "frames_manager";
    for(auto& [kind, amount] : sale.reward)
        Guard("AddReward", [&] { GameLogicAdapter::AddReward({{kind, amount}}, context, isFromShop, true); });
}

// The profile is on the disk before the store forgets the order: the game may end at any moment.
Task<> PaymentManager::CloseWhenSaved(Store::Order order)
{
    co_await EndOfFrame();
    try { preferences.Flush(); }
    catch(const std::exception& failure) {
        LogError("[BILLING] the order {} stays open, since nothing can be saved: {}", order.id, failure.what());
        co_return;
    }
    store->Close(order);
    preferences.Save();
}

void PaymentManager::AddPurchaseStatistic(const std::string& productId)
{
    auto player = Player::Instance();
    player->Statistic().AddPurchase();
    int tier = GetTierNumber(productId);
    if(tier > player->Purchases().MaxPurchase.TierNumber)
        player->Purchases().Set(&PurchasesStatisticFields::MaxPurchase, MaxPurchase{productId, tier});
}

// ---- What an order is for

// The stored wish says what the order brings. Without one, the shop's items are searched.
std::optional<PaymentManager::Sale> PaymentManager::FindSale(const Store::Order& order, const TransactionData* wish) const
{
    auto inCatalogue = std::ranges::find(catalogue, order.product, &CatalogueProduct::id);
    Sale sale{.productId = order.product, .type = inCatalogue == catalogue.end() ? Store::ProductType::Consumable : inCatalogue->type};
    auto is = [&](const TransactionData& data, const char* context) {
        sale.reward = data.reward;
        sale.transactionContext = context;
        sale.context = data.context;
        // The time in the club comes with the membership itself.
        if(sale.type == Store::ProductType::Subscription) sale.reward.erase(RewardUtility::VIP);
        return sale;
    };
    if(wish) return is(*wish, wish->source == PurchaseSource::Inventory ? TransactionContext::FramesTab : "Purchase");
    if(auto thing = FindThing(order.product)) return thing;
    if(auto remembered = PurchaseMemory::Find(order.product); remembered && !remembered->reward.empty()) return is(*remembered, "RestoreTransaction");
    if(sale.type == Store::ProductType::Subscription) return sale;
    for(auto item : GameContext::BingoConfig->Get<ShopConfig>().All(Player::Instance()->Statistic().PurchaseCount)) {
        if(item->product.Price != order.product) continue;
        for(auto action : item->uiData.actionsData) {
            if(action.name != "Purchase") continue;
            action.MergeContext(item->product.Context);
            auto reward = action.context.if_contains("Reward");
            if(!reward || !reward->is_object() || reward->get_object().empty()) continue;
            return is({.reward = reward->get_object(), .context = action.context}, "PromotedProduct");
        }
    }
    return {};
}

// Frames and card powers, which the player keeps for good.
std::optional<PaymentManager::Sale> PaymentManager::FindThing(const std::string& productId) const
{
    auto& config = *GameContext::BingoConfig;
    auto& owned = Player::Instance()->Purchases();
    Sale sale{.productId = productId, .type = Store::ProductType::NonConsumable};
    for(auto& frame : config.FramesConfig.Frames) {
        if(frame.Mode != FrameMode::RealMoney || frame.ProductId != productId) continue;
        sale.reward = {{RewardUtility::Frame, frame.FileName}};
        sale.transactionContext = "frames_manager";
        sale.context = {{"FrameLabelText", "FRAME"}};
        sale.isNew = std::ranges::find(owned.Frames, frame.FileName) == owned.Frames.end();
        return sale;
    }
    for(auto type : AllCardTypes) {
        auto power = config.CardsConfig.FindCardConfig(type);
        if(type == CardType::Classic || !power || power->ForeverFreePrice != productId) continue;
        sale.reward = {{RewardUtility::CardPower, int(type)}};
        sale.transactionContext = "manager";
        sale.context = power->Context;
        sale.isNew = std::ranges::find(owned.Cards, type) == owned.Cards.end();
        return sale;
    }
    return {};
}

// ---- Thanks for what came by itself. The club has its own welcome.

Task<> PaymentManager::Thank(Sale sale)
{
    if(sale.type == Store::ProductType::Subscription) co_return;
    bool isThing = sale.type == Store::ProductType::NonConsumable;
    PurchaseBonus bonus(sale.reward, isThing ? "" : sale.productId);
    auto mayShow = [] {
        auto application = Application::Instance();
        return !application || application->CanPauseGame(); // never in the middle of a round
    };
    co_await Delay(Until(mayShow), DestroyToken());
    ShowPurchasePopup(isThing ? "PurchaseRestored" : "PurchaseSuccessful", sale.reward, sale.context, std::move(bonus));
}

}
