/*
 * Drives a PaymentManager against a practice store whose answers the test sets, and checks what
 * the player owns in the end. A purchase goes from the wish to the store, leaves an open order
 * there, and the order is closed once its reward has been handed over. Open orders outlive the
 * store object, so a restart builds a new store and a new manager and still finds them. Time moves
 * when a test runs frames, so results are read after enough of them.
 */
#include "monetization/PaymentManager.h"
#include "core/TimeManager.h"
#include "engine/Preferences.h"
#include "model/GameFlow.h"
#include "monetization/ShopConfig.h"
#include "monetization/VIPManager.h"
#include "tests/model/Profile.h"
#include "ui/PopupsManager.h"

using namespace bingo;

namespace {

// A store with answers from the test. It can also forget that an order was closed.
struct MoodyStore : PracticeStore {
    // A refusal returns before the base class is asked, so it leaves no order. With
    // failsAfterwards the order already exists when the exception is thrown, as if the connection
    // broke after paying.
    Task<Answer> Buy(std::string product) override
    {
        ++asked;
        if(hold) co_await hold->Answer();
        if(answer != Answer::Paid) {
            co_await NextFrame();
            co_return answer;
        }
        co_await PracticeStore::Buy(product);
        if(failsAfterwards) throw std::runtime_error("the line was cut");
        co_return answer;
    }
    Task<> Connect() override
    {
        co_await NextFrame();
        // With failures at 2 the first two calls throw and the third succeeds. The count then runs
        // on below zero, which changes nothing.
        if(failures-- > 0) throw std::runtime_error("no store");
    }
    void Close(const Order& order) override { if(!forgetsToClose) PracticeStore::Close(order); }

    Answer answer = Answer::Paid;
    std::optional<Completion<>> hold;
    bool failsAfterwards = false, forgetsToClose = false;
    int asked = 0, failures = 0;
};

class PaymentManagerTest : public Profile {
protected:
    PaymentManagerTest()
    {
        auto& shop = config.Get<ShopConfig>();
        // coins_1 stands here twice. The first item has no action and no reward, so a search for
        // the reward has to go on to the second, worth 1000. The amount for coins_2 is a text that
        // gives no number.
        shop.Shop.coins = {Item(R"({"uiData": {"actionsData": []}, "product": {"Price": "coins_1"}})"),
            Item(R"({"uiData": {"actionsData": [{"name": "Purchase"}]}, "product": {"Price": "coins_1", "Context": {"Reward": {"Coins": 1000}}}})"),
            Item(R"({"uiData": {"actionsData": [{"name": "Purchase"}]}, "product": {"Price": "coins_2", "Context": {"Reward": {"Coins": "a lot"}}}})")};
        shop.BestSellers = {Item(R"({"uiData": {"actionsData": [{"name": "Purchase"}]}, "product": {"Price": "magic_balls_1", "Context": {"Reward": {"MagicBalls": 3}}}})")};
        config.CardsConfig.Initialize(Tags(R"({"cards_config": {"Super": {"ForeverFreePrice": "card_super"}}})"));
        world.Create("Popups")->Add<PopupsManager>();
        Open();
    }
    static ShopItemData Item(std::string_view json) { return FromJson<ShopItemData>(json); }
    void Open()
    {
        payment = world.Create("Payment")->Add<PaymentManager>();
        payment->Initialize(store, PlayfabMode::Disabled);
        Frames(6);
    }
    void Restart()
    {
        KillAndRestart();
        payment->Destroy();
        Frames(1);
        store = New<MoodyStore>();
        Open();
    }
    static TransactionData Wish(const std::string& product, const RewardDictionary& reward)
    {
        return TransactionData::Of(product, "things", reward, PurchaseSource::LobbyShop);
    }
    // This is no coroutine: it starts the purchase, runs four frames and returns the task.
    // Result() can be read at once unless hold keeps the store waiting; then the test must set it
    // and run more frames.
    Task<PurchaseOutcome> Buy(const std::string& product, const RewardDictionary& reward, CancelToken buyer = {})
    {
        auto outcome = payment->Purchase(Wish(product, reward), buyer);
        Frames(4);
        return outcome;
    }

    Held<MoodyStore> store = New<MoodyStore>();
    Ref<PaymentManager> payment;
};

// The profile starts with 500 coins and the shelf offers 1000 for coins_1, so a balance of 1200
// instead of 1500 proves that the reward came from the wish.
const RewardDictionary Coins{{"Coins", 700}};

}

TEST_F(PaymentManagerTest, EverythingThatWasPaidForIsThere)
{
    EXPECT_EQ(Buy("coins_1", {{"Coins", 1000}, {"Keys", 2}, {"EliteSpins", 1}, {"Frame", "gold"}, {"CardPower", int(CardType::Super)},
        {"Powerups", boost::json::array{{{"Type", int(PowerUpType::WildCell)}, {"Count", 3}}}}}).Result(), PurchaseOutcome::Delivered);
    EXPECT_EQ(std::tuple(player->Coins(), player->Keys(), player->DailyBonus().EliteSpins), std::tuple(1500, 4, 1));
    EXPECT_EQ(player->Purchases().Frames, std::vector<std::string>{"gold"});
    EXPECT_EQ(player->Purchases().Cards, std::vector{CardType::Super});
    EXPECT_EQ(player->GetPowerupsCount(PowerUpType::WildCell), 4);
    EXPECT_EQ(player->Statistic().PurchaseCount, 1);
    EXPECT_EQ(player->Purchases().MaxPurchase.ProductID, "coins_1");
    EXPECT_TRUE(store->Orders().empty());
    Restart();
    EXPECT_EQ(player->Coins(), 1500);
}

TEST_F(PaymentManagerTest, AKillAtAnyMomentLosesAndDoublesNothing)
{
    for(int frames = 0; frames < 6; ++frames) {
        auto before = player->Coins();
        // Started without Buy, whose four frames would rule out the early kills. Of the two
        // restarts, the first may deliver what is still open and the second must add nothing.
        payment->Purchase(Wish("coins_1", Coins), {}).Forget();
        Frames(frames);
        Restart(); // the money has been taken by then
        Restart();
        EXPECT_EQ(player->Coins(), before + 700) << "killed after " << frames << " frames";
        EXPECT_TRUE(store->Orders().empty());
    }
    TakeComplaints();
}

TEST_F(PaymentManagerTest, AnOrderThatTheStoreNamesAgainBringsNothingMore)
{
    store->forgetsToClose = true;
    EXPECT_EQ(Buy("coins_1", Coins).Result(), PurchaseOutcome::Delivered);
    store->OrderArrived();
    Frames(2);
    EXPECT_EQ(player->Coins(), 1200);
    Restart();
    EXPECT_EQ(player->Coins(), 1200);
    EXPECT_EQ(player->Statistic().PurchaseCount, 1);
    EXPECT_TRUE(store->Orders().empty());
    // Orders are told apart by themselves and not by their product, so the same product pays
    // again: 1200 + 700 = 1900.
    EXPECT_EQ(Buy("coins_1", Coins).Result(), PurchaseOutcome::Delivered) << "the next one counts again";
    EXPECT_EQ(player->Coins(), 1900);
}

TEST_F(PaymentManagerTest, OnePurchaseAtATime)
{
    store->hold.emplace();
    auto first = Buy("coins_1", Coins);
    // The first purchase still waits in the store here. The second fails without reaching it,
    // which is why asked stays at 1.
    EXPECT_EQ(Buy("magic_balls_1", {{"MagicBalls", 3}}).Result(), PurchaseOutcome::Failed);
    store->hold->Set();
    Frames(3);
    EXPECT_EQ(first.Result(), PurchaseOutcome::Delivered);
    EXPECT_EQ(std::pair(player->Coins(), store->asked), std::pair(std::int64_t(1200), 1));
    TakeComplaints();
}

// The player pays for an order days later, and has bought the same product in the shop meanwhile.
// Each order brings its own reward.
TEST_F(PaymentManagerTest, ADeferredOrderComesByItself)
{
    store->answer = Store::Answer::Deferred;
    EXPECT_EQ(Buy("coins_1", {{"Keys", 10}}).Result(), PurchaseOutcome::Deferred);
    store->answer = Store::Answer::Paid;
    EXPECT_EQ(Buy("coins_1", Coins).Result(), PurchaseOutcome::Delivered);
    EXPECT_EQ(std::pair(player->Coins(), player->Keys()), std::pair(std::int64_t(1200), std::int64_t(2)));
    // Calls the base class directly, so an order appears with no purchase running. It brings the
    // 10 keys of the deferred wish, 2 + 10 = 12, and not the 1000 coins of the shelf.
    store->PracticeStore::Buy("coins_1").Forget();
    Frames(2);
    store->OrderArrived();
    Frames(2);
    EXPECT_EQ(std::pair(player->Coins(), player->Keys()), std::pair(std::int64_t(1200), std::int64_t(12)));
    TakeComplaints(); // the word of thanks has no template here
}

TEST_F(PaymentManagerTest, WhoHasLeftGetsItAllTheSame)
{
    CancelSource buyer;
    store->hold.emplace();
    auto outcome = Buy("coins_1", Coins, buyer.Token());
    buyer.Cancel();
    store->hold->Set();
    Frames(3);
    // The task itself fails, which differs from a purchase that ends with the outcome Failed.
    EXPECT_TRUE(outcome.IsFailed());
    EXPECT_EQ(player->Coins(), 1200);
    EXPECT_EQ(TakeComplaints().size(), 1u) << "he is thanked, but here without a template";
}

TEST_F(PaymentManagerTest, TheOrderCountsWhateverTheStoreSays)
{
    store->failsAfterwards = true;
    EXPECT_EQ(Buy("coins_1", Coins).Result(), PurchaseOutcome::Delivered);
    store->answer = Store::Answer::Declined;
    EXPECT_EQ(Buy("coins_1", Coins).Result(), PurchaseOutcome::Declined);
    EXPECT_EQ(player->Coins(), 1200);
    EXPECT_TRUE(TakeComplaints().empty()) << "who changes his mind reads of no error";
}

TEST_F(PaymentManagerTest, NobodyPaysForNothing)
{
    // Coins under "unknown" fail because of the product; the other rewards are empty, unreadable
    // or name something unknown. The refusal has to come before the store is asked, since after
    // that the player may have been charged.
    for(auto& [product, reward] : std::map<std::string, RewardDictionary>{{"unknown", Coins}, {"coins_1", {}}, {"coins_2", {{"Coins", "a lot"}}},
            {"coins_4", {{"Coin", 5000}}}, {"coins_3", {{"StickerPack", "of nobody"}}}, {"vip_week", {{"Coins", "a lot"}}}})
        EXPECT_EQ(Buy(product, reward).Result(), PurchaseOutcome::Failed) << product;
    EXPECT_EQ(store->asked, 0);
    TakeComplaints();
}

// Open orders without any record of their rewards.
TEST_F(PaymentManagerTest, TheShelvesKnowWhatAForgottenOrderBrings)
{
    // The broken coins_2 comes first, to show that it holds up nothing behind it. coins_1 brings
    // 1000 and magic_balls_1 brings 3, while keys_1 stands on no shelf.
    for(auto product : {"coins_2", "coins_1", "magic_balls_1", "keys_1"}) store->PracticeStore::Buy(product).Forget();
    Frames(2);
    store->OrderArrived();
    Frames(2);
    EXPECT_EQ(std::pair(player->Coins(), player->MagicBalls()), std::pair(std::int64_t(1500), std::int64_t(3)));
    EXPECT_EQ(player->Statistic().PurchaseCount, 2);
    EXPECT_EQ(store->Orders().size(), 2u) << "one is broken, and one stands nowhere: they wait for a better configuration";
    TakeComplaints();
}

TEST_F(PaymentManagerTest, TheStoreIsAskedUntilItAnswers)
{
    payment->Destroy();
    Frames(1);
    store->failures = 2;
    Open();
    EXPECT_EQ(Buy("coins_1", Coins).Result(), PurchaseOutcome::Failed);
    Pass(5);
    EXPECT_FALSE(payment->IsInitialized());
    // The third attempt to connect, the first that succeeds, falls within these 10.2 seconds.
    Pass(10.2);
    EXPECT_TRUE(payment->IsInitialized());
    EXPECT_EQ(payment->GetProductPriceById("coins_1"), "€ 1.99");
    EXPECT_EQ(payment->GetProductPriceById("coins_x"), "");
    TakeComplaints();
}

TEST(PaymentManager, TiersAreReadFromTheProductsName)
{
    // Digits are joined across letters, so a1b2 gives 12. frame_499 is tier 1 and not 499. A name
    // without digits, or with a number too large for an int, gives 0.
    for(auto& [id, tier] : std::map<std::string, int>{{"frame_499", 1}, {"coins_499", 499}, {"a1b2", 12}, {"coins", 0}, {"coins_99999999999", 0}})
        EXPECT_EQ(PaymentManager::GetTierNumber(id), tier) << id;
}
