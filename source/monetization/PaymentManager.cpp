#include "monetization/PaymentManager.h"
#include "analytics/Analytic.h"
#include "backend/PlayFabManager.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "core/PersistenceManager.h"
#include "engine/Class.h"
#include "engine/Json.h"
#include "engine/Web.h"
#include "model/RewardUtility.h"
#include "monetization/PurchaseAnalyticsReporter.h"
#include "monetization/PurchaseMemory.h"
#include "ui/LoadingScreen.h"
#include "ui/MessagePopup.h"
#include <charconv>

namespace bingo {

REGISTER(PaymentManager);

namespace {

std::optional<Store::Order> NewOrder(const std::vector<Store::Order>& orders, const std::string& product, const std::vector<Store::Order>& former)
{
    auto isNew = [&](auto& order) {
        return order.product == product && std::ranges::none_of(former, [&](auto& old) { return old.id == order.id && old.time == order.time; });
    };
    auto found = std::find_if(orders.rbegin(), orders.rend(), isNew);
    return found == orders.rend() ? std::nullopt : std::optional(*found);
}

}

TransactionData TransactionData::Of(const std::string& productId, const std::string& content, const RewardDictionary& reward, PurchaseSource source,
    boost::json::object context)
{
    TransactionData wish{.source = source, .content = content, .reward = reward, .context = std::move(context)};
    wish.product.Price = productId;
    return wish;
}

// ---- The way to the store

void PaymentManager::Initialize(Held<Store> newStore, PlayfabMode newMode)
{
    store = newStore;
    mode = newMode;
    catalogue = CatalogueProduct::ReadAll();
    if(!store || catalogue.empty()) return;
    store->OrderArrived.Add(this, &PaymentManager::OnOrderArrived);
    store->Disconnected.Add(this, &PaymentManager::OnDisconnected);
    try { Analytic::SetStoreController(store); }
    catch(...) { LogError("[BILLING] Analytic.SetStoreController error: {}", Describe(std::current_exception())); }
    KeepConnecting().Forget();
}

void PaymentManager::OnDisconnected(std::string why)
{
    LogInfo("[BILLING] Store disconnected: {}", why);
    KeepConnecting().Forget();
}

// Again and again until the store answers, at longer and longer intervals.
Task<> PaymentManager::KeepConnecting()
{
    constexpr double ShortestWait = 5, LongestWait = 60, WaitForNetwork = 3;
    if(std::exchange(isConnecting, true)) co_return;
    for(double wait = ShortestWait;; wait = std::min(wait * 2, LongestWait)) {
        try {
            co_await Under(DestroyToken(), Connect());
            break;
        }
        catch(const Cancelled&) { co_return; }
        catch(...) {
            auto message = "Payment manager initialization failed:";
            if(wait > ShortestWait) LogInfo("[BILLING] {} {}", message, Describe(std::current_exception()));
            else Analytic::ReportError("error_payment_init", message, "BILLING"); // once for all attempts
        }
        co_await Delay(RealSeconds(wait), DestroyToken());
        while(Web::GetReachability() == Web::Reachability::None) co_await Delay(RealSeconds(WaitForNetwork), DestroyToken());
    }
    isConnecting = false;
}

Task<> PaymentManager::Connect()
{
    co_await store->Connect();
    std::vector<Store::Definition> definitions;
    for(auto& product : catalogue) definitions.push_back({product.id, product.StoreId(store->Name()), product.type});
    co_await store->FetchProducts(definitions);
    bool isAsked = false;
    try { isAsked = co_await Analytic::RestoreSubscriptionHistoryIfNeededAsync(); }
    catch(...) { LogError("[BILLING] Analytic.RestoreSubscriptionHistoryIfNeededAsync error: {}", Describe(std::current_exception())); }
    if(!isAsked) co_await store->FetchOrders();
    if(!std::exchange(isInitialized, true)) {
        PurchaseMemory::KeepDelivered(store->Orders());
        Initialized();
    }
    HandOverAll();
}

// ---- Buying

PurchaseOutcome PaymentManager::Refuse(const std::string& productId, PurchaseOutcome outcome)
{
    PurchaseError(productId);
    return outcome;
}

Task<PurchaseOutcome> PaymentManager::Purchase(TransactionData wish, CancelToken buyer)
{
    auto id = wish.product.Price;
    if(!isInitialized) {
        ShowStoreConnectionErrorPopup();
        co_return Refuse(id, PurchaseOutcome::Failed);
    }
    if(mode == PlayfabMode::Enabled && !PlayFabManager::Instance()->IsConnected()) {
        TryShowCheckInternetConnectionPopup(true);
        co_return Refuse(id, PurchaseOutcome::Failed);
    }
    auto product = store->Find(id);
    if(current || !product || !IsDeliverable(wish, *product)) {
        ShowStorePurchaseErrorPopup();
        co_return Refuse(id, PurchaseOutcome::Failed);
    }

    if(product->type == Store::ProductType::Subscription) wish.content = "Subscription";
    PurchaseMemory::Remember(wish);
    PurchaseAnalyticsReporter::SendCheckoutEvent(*product, wish);
    auto former = store->Orders();
    auto answer = PurchaseOutcome::Failed;
    std::string message;
    current = id;
    {
        WaitView wait;
        try {
            auto said = co_await store->Buy(id);
            answer = said == Store::Answer::Paid ? PurchaseOutcome::Delivered : said == Store::Answer::Deferred ? PurchaseOutcome::Deferred
                : PurchaseOutcome::Declined;
        }
        catch(const std::exception& error) { message = error.what(); }
    }
    current.reset();

    // Only the order counts, whatever the store has answered.
    auto order = NewOrder(store->Orders(), id, former);
    auto sale = order ? HandOver(*order, &wish) : std::nullopt;
    if(sale) {
        if(buyer.IsCancelled()) Thank(*sale).Forget();
        HandOverAll();
        buyer.ThrowIfCancelled();
        co_return PurchaseOutcome::Delivered;
    }
    HandOverAll(); // the orders that came meanwhile
    switch(answer) {
        case PurchaseOutcome::Deferred: PurchaseMemory::Defer(id); break;
        case PurchaseOutcome::Declined: PurchaseAnalyticsReporter::SendPurchaseCancelledEvent(*product, wish); break;
        default:
            answer = PurchaseOutcome::Failed;
            LogInfo("[BILLING] {} wasn't bought: {}", id, message);
            PurchaseAnalyticsReporter::SendPurchaseFailedEvent(*product, message);
            ShowStorePurchaseErrorPopup();
    }
    co_return Refuse(id, answer);
}

// The player pays only for what can be given to him.
bool PaymentManager::IsDeliverable(const TransactionData& wish, const Store::Product& product)
{
    auto refuse = [&](const std::string& why) {
        LogError("[BILLING] {} can't be sold: {}", product.id, why);
        return false;
    };
    try { RewardUtility::Check(wish.reward); }
    catch(const std::exception& error) { return refuse(error.what()); }
    auto pack = RewardUtility::GetStickerPack(wish.reward);
    if(!pack.empty() && !GameContext::BingoConfig->StickersConfig.GetPackByName(pack)) return refuse("there is no sticker pack " + pack);
    return !wish.reward.empty() || product.type == Store::ProductType::Subscription || refuse("it brings nothing");
}

Task<> PaymentManager::RestorePurchases()
{
    if(!isInitialized) {
        TryShowCheckInternetConnectionPopup(true);
        co_return;
    }
    try { co_await Under(DestroyToken(), store->RestoreOrders()); }
    catch(const Cancelled&) { co_return; }
    catch(const std::exception& error) {
        LogInfo("[BILLING] nothing is restored: {}", error.what());
        if(!HandOverAll()) ShowStoreConnectionErrorPopup();
        co_return;
    }
    if(HandOverAll()) co_return;
    auto orders = store->Orders();
    if(std::ranges::all_of(orders, PurchaseMemory::WasDelivered))
        ShowNotificationMessageBox("Everything you have bought has reached you already.", "Ok", "All is here");
    else ShowStorePurchaseErrorPopup();
}

// ---- What the store knows

std::string PaymentManager::GetProductPriceById(const std::string& productId) const
{
    auto product = isInitialized ? store->Find(productId) : std::nullopt;
    if(!product) return "";
    bool hasCode = !product->currency.empty() && product->priceText.find(product->currency) != std::string::npos;
    return hasCode ? fmt::format("{:.2f} {}", product->price, product->currency) : product->priceText;
}

std::optional<double> PaymentManager::GetPrice(const std::string& productId) const
{
    auto product = isInitialized ? store->Find(productId) : std::nullopt;
    return product ? std::optional(product->price) : std::nullopt;
}

std::optional<bool> PaymentManager::IsHeld(const std::string& subscription) const
{
    if(!store) return false;
    if(!isInitialized) return {};
    auto held = store->Subscriptions();
    return std::ranges::find(held, subscription) != held.end();
}

TimeSpan PaymentManager::PeriodOf(const std::string& subscription) const
{
    auto found = std::ranges::find(catalogue, subscription, &CatalogueProduct::id);
    return TimeSpan::Days(found == catalogue.end() ? 0 : found->days);
}

std::string PaymentManager::StoreIdOf(const std::string& productId) const
{
    auto found = std::ranges::find(catalogue, productId, &CatalogueProduct::id);
    return store && found != catalogue.end() ? found->StoreId(store->Name()) : productId;
}

int PaymentManager::GetTierNumber(const std::string& productId)
{
    if(productId.find("frame") != std::string::npos) return 1;
    std::string digits;
    std::ranges::copy_if(productId, std::back_inserter(digits), [](char c) { return c >= '0' && c <= '9'; });
    int number = 0;
    auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number);
    return error == std::errc() ? number : 0;
}

}
