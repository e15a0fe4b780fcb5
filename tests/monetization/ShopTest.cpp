/*
 * Checks a Shop that hands over paid orders and exchanges coins or stars for goods. Orders are
 * placed straight in a practice store and found again by the store of a later Shop, since they
 * outlive both objects. HandOverOrders takes the reward from the shop's configuration, closes what
 * it could deliver and leaves the rest open.
 */
#include "monetization/Shop.h"
#include "engine/Preferences.h"
#include "tests/model/Profile.h"
#include <gtest/gtest.h>

using namespace bingo;
using namespace engine;

namespace {

class ShopTest : public Profile {
protected:
    ShopTest()
    {
        shopConfig.BestSellers = {Item(R"({"product": {"Price": "coins_1", "Context": {"Reward": {"Coins": 1000, "Keys": 2, "EliteSpins": 1, "Frame": "gold"}}}})")};
        shopConfig.ShopBeforePurchase.bingos = {Item(R"({"uiData": {"actionsData": [{"name": "Exchange", "context": {"CoinsPrice": 400, "Reward": {"Bingos": 30}}}]}})")};
    }
    static ShopItemData Item(std::string_view json) { return FromJson<ShopItemData>(json); }
    Held<Shop> Open(Held<Store> store = New<PracticeStore>()) { return New<Shop>(shopConfig, config.CardsConfig, player, store); }

    ShopConfig shopConfig;
};

}

TEST_F(ShopTest, WhatWasPaidForArrivesOnceWhateverHappens)
{
    auto store = New<PracticeStore>();
    store->Buy("coins_1").Forget();
    store->Buy("keys_1").Forget();
    Frames(2);
    EXPECT_EQ(player->Coins(), 500) << "the game ended before it was handed over";

    KillAndRestart();
    Open()->HandOverOrders();
    EXPECT_EQ(player->Coins(), 1500);
    // 2 keys at the start and 2 from coins_1 make 4. The open order for keys_1 adds none, as no
    // shelf offers it.
    EXPECT_EQ(player->Keys(), 4);
    EXPECT_EQ(player->DailyBonus().EliteSpins, 1);
    EXPECT_EQ(player->Purchases().Frames, std::vector<std::string>{"gold"});
    EXPECT_EQ(player->Statistic().BoughtCoinsForMoneyInCurrentRound, 1000);

    KillAndRestart();
    Open()->HandOverOrders();
    EXPECT_EQ(player->Coins(), 1500);
    EXPECT_EQ(player->Statistic().PurchaseCount, 1);
    // Both hand-overs complained about keys_1, which makes 2.
    EXPECT_EQ(TakeComplaints().size(), 2u);
    EXPECT_EQ(store->Orders().size(), 1u) << "an order for what the shop has no more is kept";

    // The Shop is held for this statement alone, yet the coins still have to arrive during the
    // next two frames: 1500 + 1000 = 2500.
    Open()->Buy("coins_1").Forget();
    Frames(2);
    EXPECT_EQ(player->Coins(), 2500);
    EXPECT_EQ(TakeComplaints().size(), 1u);
}

TEST_F(ShopTest, CoinsBuyChipsWhileTheyLast)
{
    auto shop = Open();
    auto offer = shop->Offers(ShopTab::Bingos).at(0);
    EXPECT_TRUE(shop->Exchange(offer));
    // 100 of the 500 coins are left, so the price of 400 is out of reach and nothing is taken.
    EXPECT_FALSE(shop->Exchange(offer));
    EXPECT_EQ(player->Coins(), 100);
    EXPECT_EQ(player->Bingo(), 130);
}

TEST_F(ShopTest, StarsBuyWhatTheyReachFor)
{
    auto shop = Open();
    // Built by hand, as the shelves here hold no offer for stars. 20 - 12 leaves 8 stars, so the
    // second exchange is refused.
    ShopOffer offer{.product = "keys_for_stars", .title = "", .picture = "", .stars = 12, .reward = {{"Keys", 3}}};
    player->StickerInventory().Stars = 20;
    int keys = player->Keys();
    EXPECT_TRUE(shop->Exchange(offer));
    EXPECT_FALSE(shop->Exchange(offer));
    EXPECT_EQ(player->StickerInventory().Stars, 8);
    EXPECT_EQ(player->Keys(), keys + 3);
}

TEST_F(ShopTest, OneBrokenOrderHoldsUpNoOther)
{
    shopConfig.Shop.coins = {Item(R"({"product": {"Price": "coins_2", "Context": {"Reward": {"Coins": "a lot"}}}})")};
    auto store = New<PracticeStore>();
    // The broken order comes first; coins_1 behind it still brings its 1000 from the best sellers.
    for(auto product : {"coins_2", "coins_1"}) store->Buy(product).Forget();
    Frames(2);
    auto given = Open()->HandOverOrders();
    EXPECT_EQ(player->Coins(), 1500);
    EXPECT_EQ(store->Orders().size(), 1u); // it waits for a better configuration
    EXPECT_EQ(TakeComplaints().size(), 1u);
}
