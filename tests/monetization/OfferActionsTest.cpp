/*
 * Checks how actions named in an offer's JSON are created, given products and tied to the buttons
 * and labels of a view. Make builds the view, lets the factory create the actions, connects the
 * listener and shows each action; Tap and Words then act and read as the player would. What an
 * action reports ends in the listener's results. The factory belongs to the fixture, so products
 * and a reward set on it stay for later calls of Make.
 */
#include "engine/Platform.h"
#include "model/RewardUtility.h"
#include "monetization/ActionsFactory.h"
#include "tests/model/Profile.h"

using namespace bingo;

namespace {

// An action that sells, for the tests. TakesProduct makes the factory give it a product, which
// must be set before Build reads the price.
struct BuyAction : OfferPopupAction {
    bool TakesProduct() const override { return true; }
    void Build(const ActionsFactory&) override
    {
        InitializeButton("ButtonId", this, &BuyAction::OnClick);
        InitializeLabel("LabelId", product->Price);
    }
    void OnClick() { OnProcessed({.Reward = reward, .UserAction = 1, .Converted = 1, .Product = product}); }
};
REGISTER_ACTION("TestBuy", BuyAction)

struct OfferActionsTest : Profile {
    // Creates a view with a few parts, and applies these actions to it.
    ActionsFactory::Actions Make(std::string_view actionsData, const OfferProduct* product = nullptr)
    {
        // The pack ignores the path, so any mould in test has this view. Both price labels share a
        // name and are told apart by their button, as in first/price.
        Templates::AddPack("test", [](const std::string&) {
            return R"(<Object><Label name="title"/><Button name="first"><Label name="price"/></Button><Button name="second"><Label name="price"/></Button>
                <Toggle name="never"/><Label name="prize"/></Object>)";
        });
        view = Instantiate(Mould("test/offer"));
        OfferUIData offer;
        ReadJson(ParseJson(actionsData), offer.actionsData);
        auto actions = factory.CreateActions(view, offer, product);
        // All are connected before the first is shown, so a result reported from Show isn't lost.
        for(auto& action : actions) action->Processed.Add(&listener, &Listener::OnProcessed);
        for(auto& action : actions) action->Show();
        return actions;
    }
    void Tap(const std::string& button) { view->Find(button)->Get<Button>()->click(); }
    std::string Words(const std::string& label) { return view->Find(label)->Get<Label>()->Text(); }

    struct Listener : Object {
        void OnProcessed(const OfferActionEventArgs& result) { results.push_back(result); }
        std::vector<OfferActionEventArgs> results;
    } listener;
    ActionsFactory factory;
    Ref<SceneObject> view;
};

}

TEST_F(OfferActionsTest, ProductsGoToTheActionsThatSellThem)
{
    OfferProduct small, large;
    small.Price = "coins_1";
    // The product's context wins over the action's, so the title reads Small and not the question
    // mark.
    small.Context = {{"Reward", {{"Coins", 100}}}, {"TitleText", "Small"}};
    large.Price = "coins_2";
    factory.SetProducts({small, large}, -1);
    // The products go in order to the first and third entries. The second differs in case and
    // takes none, the fourth finds none left, and the last has no registered name.
    auto actions = Make(R"([{"name": "TestBuy", "context": {"ButtonId": "first", "LabelId": "first", "TitleLabelId": "title", "TitleText": "?"}}, {"name": "testbuy"},
        {"name": "TestBuy", "context": {"ButtonId": "second", "LabelId": "second"}}, {"name": "TestBuy"}, {"name": "Unknown"}])");
    ASSERT_EQ(actions.size(), 2u);
    EXPECT_EQ(std::tuple(Words("first/price"), Words("second/price"), Words("title")), std::tuple("coins_1", "coins_2", "Small"));
    Tap("first");
    EXPECT_TRUE(listener.results.back().Successful());
    EXPECT_EQ(listener.results.back().Product->Price, "coins_1");
    EXPECT_EQ(RewardUtility::GetCoins(listener.results.back().Reward), 100);

    OfferProduct own;
    own.Price = "coins_9"; // a shop's item has its own product
    // A product given with the call goes to both actions, and the list set before isn't used.
    Make(R"([{"name": "TestBuy", "context": {"LabelId": "first"}}, {"name": "TestBuy", "context": {"LabelId": "second"}}])", &own);
    EXPECT_EQ(std::tuple(Words("first/price"), Words("second/price")), std::tuple("coins_9", "coins_9"));
}

TEST_F(OfferActionsTest, WhoNeverWantsToSeeItAgainHasSaidSo)
{
    Make(R"([{"name": "Close", "context": {"ButtonId": "first", "CheckBoxId": "never"}}])");
    Tap("first");
    EXPECT_EQ(std::tuple(listener.results.back().UserAction, listener.results.back().Converted), std::tuple(0, 0));
    // The box is read at the tap, not when the offer opens, so the same button now reports 2
    // instead of 0.
    view->Find("never")->Get<Toggle>()->SetValue(true);
    Tap("first");
    EXPECT_EQ(listener.results.back().UserAction, 2);
}

TEST_F(OfferActionsTest, WordsComeFromTheContext)
{
    factory.Reward = RewardUtility::GetReward(1500);
    player->AddPowerups(4, PowerUpType::ChestCell, "x", false);
    // An id may name a button, and the text then goes to the label inside it. The view has no part
    // called missing, and that mustn't stop the other words.
    Make(R"([{"name": "Confirm", "context": {"LabelId": "prize", "MessageLabelId": "title", "MessageText": "All yours"}},
        {"name": "Description", "context": {"Label3Id": "first", "Label3Text": "Three", "CoinsLabelId": "missing", "CoinsLabelText": "5"}},
        {"name": "UserBoosters", "context": {"ChestCellId": "second"}}, {"name": "Link", "context": {"ButtonId": "first", "Url": "https://fair.example/"}}])");
    auto chests = player->GetPowerupsCount(PowerUpType::ChestCell);
    EXPECT_EQ(std::tuple(Words("prize"), Words("title"), Words("first/price"), Words("second/price")),
        std::tuple("1,500", "All yours", "Three", std::to_string(chests)));
    // The label follows the player's count while the view is open, without another Show.
    player->AddPowerups(1, PowerUpType::ChestCell, "x", false);
    EXPECT_EQ(Words("second/price"), std::to_string(chests + 1));

    engine::Platform::SetOpensNothing(true);
    Tap("first");
    EXPECT_EQ(engine::Platform::LastOpenedUrl(), "https://fair.example/");
    EXPECT_TRUE(listener.results.empty()); // the offer stays open
}
