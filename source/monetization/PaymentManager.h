#pragma once
#include "core/ApplicationModes.h"
#include "core/OfferRecords.h"
#include "core/RewardDictionary.h"
#include "core/Singleton.h"
#include "monetization/PurchaseSource.h"
#include "services/Store.h"

namespace bingo {

// What the player buys, and what he gets for his money. It is written down before the store is asked, and stays until its
// order has been handed over: he may close the game, or pay days later.
struct TransactionData {
    PurchaseSource source = PurchaseSource::Unknown;
    std::string content = {}; // as the analytics call it
    int count = 1;
    std::string offerName = {}, offerState = {};
    RewardDictionary reward = {};
    OfferProduct product = {};        // its Price is the store's product
    boost::json::object context = {}; // for who thanks him
    bool isDeferred = false;      // the store waits for his money

    static TransactionData Of(const std::string& productId, const std::string& content, const RewardDictionary& reward, PurchaseSource source,
        boost::json::object context = {});
};
BOOST_DESCRIBE_STRUCT(TransactionData, (), (source, content, count, offerName, offerState, reward, product, context, isDeferred))

enum class PurchaseOutcome {
    Delivered, // paid, and he has it
    Deferred,  // he pays later, or never; what he pays for then comes by itself
    Declined,  // he has thought better of it
    Failed     // and he has been told
};

struct PurchaseArgs {
    std::string ProductId;
    Store::ProductType Category = Store::ProductType::Consumable;
    RewardDictionary Reward;
};

// The one way of real money into the game: one purchase at a time, and whoever pays gets everything, exactly once. What was
// paid for while nobody waited for it (the game was closed, the screen is gone) reaches him all the same, with a word of thanks.
class PaymentManager : public Singleton<PaymentManager> {
public:
    void Initialize(Held<Store> store, PlayfabMode mode); // without a store, nothing is for sale
    bool IsInitialized() const { return isInitialized; }  // the store knows what we sell, and has named what was paid for
    Event<> Initialized;

    // ---- Buying. The purchase is given in the step that tells of it, so what the buyer adds then is saved with it. He is
    // told while he is there: once he has gone, the wait ends as Cancelled, and the player is thanked without him.
    Task<PurchaseOutcome> Purchase(TransactionData wish, CancelToken buyer);
    Event<const PurchaseArgs&> PurchaseSucceeded; // whoever asked for it
    Event<const std::string&> PurchaseError;      // the product that he didn't get

    Task<> RestorePurchases(); // at the player's wish

    // ---- What the store knows
    std::string GetProductPriceById(const std::string& productId) const; // as he reads it; empty: it isn't sold now
    std::optional<double> GetPrice(const std::string& productId) const;
    std::optional<bool> IsHeld(const std::string& subscription) const; // paid for now; none: it can't say yet
    TimeSpan PeriodOf(const std::string& subscription) const;
    std::string StoreIdOf(const std::string& productId) const; // as the store calls it
    static int GetTierNumber(const std::string& productId); // how large a purchase is

private:
    // ---- The way to the store
    Task<> Connect(); // once; a failure is the caller's
    Task<> KeepConnecting();
    void OnDisconnected(std::string why);

    // ---- Orders. An order is closed when the player has what he paid for.
    struct Sale {
        std::string productId;
        Store::ProductType type = Store::ProductType::Consumable;
        RewardDictionary reward = {};
        std::string transactionContext = {};
        boost::json::object context = {}; // for who thanks him
        bool isNew = true;                // he didn't own it yet
    };
    std::optional<Sale> HandOver(const Store::Order& order, const TransactionData* wish); // none: nobody knows what it is for
    std::optional<Sale> FindSale(const Store::Order& order, const TransactionData* wish) const;
    std::optional<Sale> FindThing(const std::string& productId) const;
    void Give(const Store::Order& order, const Sale& sale, bool wasAskedFor);
    Task<> CloseWhenSaved(Store::Order order);
    static void AddPurchaseStatistic(const std::string& productId);
    Task<> Thank(Sale sale);
    bool HandOverAll();
    void OnOrderArrived() { HandOverAll(); }

    static bool IsDeliverable(const TransactionData& wish, const Store::Product& product);
    PurchaseOutcome Refuse(const std::string& productId, PurchaseOutcome outcome);

    Held<Store> store;
    PlayfabMode mode = PlayfabMode::Disabled;
    std::vector<CatalogueProduct> catalogue;
    bool isInitialized = false, isConnecting = false;
    std::optional<std::string> current; // the product that is being bought

    BOOST_DESCRIBE_CLASS(PaymentManager, (Component), (), (), ())
};

}
