/*
 * Builds shop items from action data as a configuration would hold it, taps their button and looks
 * at the player's balances and at the results that the actions report. Make joins the pieces: a
 * view from one shared template, an offer with a single action, and the factory that binds both.
 * Purchases for money need the payment manager, which a test must initialize first; exchanges for
 * coins or stars work without that.
 */
#include "monetization/ActionsFactory.h"
#include "monetization/PaymentManager.h"
#include "tests/model/Profile.h"
#include "ui/PopupsManager.h"

using namespace bingo;

namespace {

struct PurchaseActionsTest : Profile {
    PurchaseActionsTest()
    {
        world.Create("Popups")->Add<PopupsManager>();
        // Whatever name is asked for in the pack "test", this layout comes back. Its names buy,
        // price, was and loading are the ones that an action's context refers to.
        Templates::AddPack("test", [](const std::string&) {
            return R"(<Object><Button name="buy"><Label name="price"/></Button><Label name="was"/><Object name="loading"/></Object>)";
        });
    }
    // Creates a shop's item with this action.
    Ref<SceneObject> Make(const std::string& action, std::string_view context, const OfferProduct& product = {})
    {
        auto view = Instantiate(Mould("test/item"));
        OfferUIData offer;
        offer.actionsData = {{action, ParseJson(context).as_object()}};
        for(auto& made : factory.CreateActions(view, offer, &product)) {
            // The listener is connected before Show, so that a result reported from then on isn't
            // missed. Results of several items land in the same list.
            made->Processed.Add(&listener, &Listener::OnProcessed);
            made->Show();
        }
        return view;
    }
    static void Tap(const Ref<SceneObject>& view) { view->Find("buy")->Get<Button>()->click(); }
    static std::string Words(const Ref<SceneObject>& view, const std::string& label) { return view->Find(label)->Get<Label>()->Text(); }

    struct Listener : Object {
        void OnProcessed(const OfferActionEventArgs& result) { results.push_back(result); }
        std::vector<OfferActionEventArgs> results;
    } listener;
    ActionsFactory factory{PurchaseSource::LobbyShop};
    Ref<PaymentManager> payment = world.Create("Payment")->Add<PaymentManager>();
};

struct SlowStore : PracticeStore {
    Task<Answer> Buy(std::string product) override
    {
        // Leaves a second between the tap and the order, enough to close the shop in the middle of
        // a purchase.
        co_await Seconds(1);
        co_return co_await PracticeStore::Buy(product);
    }
};

constexpr auto BuyCoins = R"({"ButtonId": "buy", "RealProductIsLabelId": "price", "RealProductWasLabelId": "was", "RealProductWasTemplate": "was {0}",
    "LoadingId": "loading", "AnalyticItemName": "coins", "AnalyticItemsCount": 1, "Reward": {"Coins": 1000}})";

}

TEST_F(PurchaseActionsTest, AProductIsBoughtOnceTheStoreIsThere)
{
    OfferProduct product;
    product.Price = "coins_1", product.OldPrice = "coins_3";
    // The twin shares product and action, so if it took the purchase for its own, a second entry
    // would appear in the results.
    auto view = Make("Purchase", BuyCoins, product), twin = Make("Purchase", BuyCoins, product);
    EXPECT_FALSE(view->Find("buy")->Get<Button>()->IsInteractable());
    EXPECT_TRUE(view->Find("loading")->IsActiveSelf());
    payment->Initialize(New<SlowStore>(), PlayfabMode::Disabled);
    Frames(6);
    EXPECT_TRUE(view->Find("buy")->Get<Button>()->IsInteractable());
    EXPECT_FALSE(view->Find("loading")->IsActiveSelf());
    EXPECT_EQ(std::pair(Words(view, "price"), Words(view, "was")), std::pair(std::string("€ 1.99"), std::string("was € 4.99")));

    Tap(view);
    Pass(1.2);
    EXPECT_EQ(player->Coins(), 1500) << "the other item of the same product has nothing to do with it";
    ASSERT_EQ(listener.results.size(), 1u);
    EXPECT_TRUE(listener.results[0].Successful());
    EXPECT_EQ(listener.results[0].Product->Price, "coins_1");

    Tap(view);
    view->Destroy(); // the shop is closed while the store works
    Pass(1.2);
    // The coins arrive though the item is gone, but its action reports nothing more, so the list
    // keeps its one entry.
    EXPECT_EQ(player->Coins(), 2500);
    EXPECT_EQ(listener.results.size(), 1u);
    TakeComplaints(); // the word of thanks has no template here
}

TEST_F(PurchaseActionsTest, CoinsBuyChipsWhileTheyLast)
{
    auto view = Make("Exchange", R"({"ButtonId": "buy", "CoinsPrice": 400, "AnalyticItemName": "chips", "Reward": {"Bingos": 30}})");
    Tap(view);
    EXPECT_EQ(std::pair(player->Coins(), player->Bingo()), std::pair(std::int64_t(100), std::int64_t(130)));
    // 500 - 400 leaves 100 coins, too few for a second exchange, which changes no balance and
    // reports no result.
    Tap(view);
    EXPECT_EQ(std::pair(player->Coins(), player->Bingo()), std::pair(std::int64_t(100), std::int64_t(130)));
    EXPECT_EQ(listener.results.size(), 1u);
    TakeComplaints(); // the shop for coins has no template here
}

TEST_F(PurchaseActionsTest, StarsBuyWhatTheyReachFor)
{
    auto view = Make("StarsExchange", R"({"ButtonId": "buy", "StarsPrice": 12, "Reward": {"Keys": 3}})");
    // 23 stars pay once: 23 - 12 = 11, one short of the price at the second tap.
    player->StickerInventory().Stars = 23;
    Tap(view);
    Tap(view);
    EXPECT_EQ(std::pair(player->StickerInventory().Stars, player->Keys()), std::pair(std::int64_t(11), std::int64_t(5)));
    TakeComplaints();
}
