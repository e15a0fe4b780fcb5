#pragma once
#include "core/ApplicationModes.h"
#include "core/OfferRecords.h"
#include "core/RewardDictionary.h"
#include "core/Singleton.h"
#include "monetization/PurchaseSource.h"
#include "services/Store.h"

namespace bingo {

// A purchase: the product, and what the player gets for it. It is stored before the store is asked, and until the order has been
// handed over, since the player may close the game or pay days later.
struct TransactionData {
    PurchaseSource source = PurchaseSource::Unknown;
    std::string content = {}; // as the analytics call it
    int count = 1;
    std::string offerName = {}, offerState = {};
    RewardDictionary reward = {};
    OfferProduct product = {};        // its Price is the store's product
    boost::json::object context = {}; // for the popup that thanks the player
    bool isDeferred = false;      // the store waits for his money

    static TransactionData Of(const std::string& productId, const std::string& content, const RewardDictionary& reward, PurchaseSource source,
        boost::json::object context = {});
};
BOOST_DESCRIBE_STRUCT(TransactionData, (), (source, content, count, offerName, offerState, reward, product, context, isDeferred))

enum class PurchaseOutcome {
    Delivered, // paid, and the player has the reward
    Deferred,  // the player pays later or never; the reward comes with the money
    Declined,  // the player has changed his mind
    Failed     // the player has been told
};

struct PurchaseArgs {
    std::string ProductId;
    Store::ProductType Category = Store::ProductType::Consumable;
    RewardDictionary Reward;
};

// Every purchase for real money comes through here, one at a time. Whoever pays gets everything, exactly once. If the game or the
// screen was closed meanwhile, the reward still reaches the player, with a word of thanks.
class PaymentManager : public Singleton<PaymentManager> {
public:
    void Initialize(Held<Store> store, PlayfabMode mode); // without a store, nothing is for sale
    bool IsInitialized() const { return isInitialized; }  // the store has named its products and the open orders
    Event<> Initialized;

    // ---- Buying. The reward is given in the step in which Purchase returns, so what the caller adds then is saved with it. If
    // the `buyer` token is cancelled, the wait ends as Cancelled, and the manager thanks the player.
    Task<PurchaseOutcome> Purchase(TransactionData wish, CancelToken buyer);
    Event<const PurchaseArgs&> PurchaseSucceeded; // for every purchase
    Event<const std::string&> PurchaseError;      // the product that the player didn't get

    Task<> RestorePurchases(); // when the player asks for it

    // ---- What the store knows
    std::string GetProductPriceById(const std::string& productId) const; // as the player reads it; empty if it isn't for sale now
    std::optional<double> GetPrice(const std::string& productId) const;
    std::optional<bool> IsHeld(const std::string& subscription) const; // is it paid for now? none while the store can't say
    TimeSpan PeriodOf(const std::string& subscription) const;
    std::string StoreIdOf(const std::string& productId) const; // as the store calls it
    static int GetTierNumber(const std::string& productId); // how large a purchase is

private:
    // ---- The way to the store
    Task<> Connect(); // one attempt; throws if it fails
    Task<> KeepConnecting();
    void OnDisconnected(std::string why);

    // ---- Orders. An order is closed when the player has what he paid for.
    struct Sale {
        std::string productId;
        Store::ProductType type = Store::ProductType::Consumable;
        RewardDictionary reward = {};
        std::string transactionContext = {};
        boost::json::object context = {}; // for the popup that thanks the player
        bool isNew = true;                // the player didn't own it yet
    };
    std::optional<Sale> HandOver(const Store::Order& order, const TransactionData* wish); // none: the order's reward is unknown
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
