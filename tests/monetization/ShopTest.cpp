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
        auto offer = [](const char* product) { return ShopItemData{{}, ParseJson(product).as_object()}; };
        shopConfig.BestSellers = {offer(R"({"id": "wagon", "price": "9.99", "reward": {"Coins": 1000, "Keys": 2}})")};
        shopConfig.Shop.bingos = shopConfig.ShopBeforePurchase.bingos = {offer(R"({"id": "chips", "coins": 400, "reward": {"Bingos": 30}})")};
    }
    Held<Shop> Open(Held<Store> store = New<PracticeStore>()) { return New<Shop>(shopConfig, player, store); }

    ShopConfig shopConfig;
};

}

TEST_F(ShopTest, WhatWasPaidForArrivesOnceWhateverHappens)
{
    auto store = New<PracticeStore>();
    store->Buy("wagon").Forget();
    store->Buy("not sold any more").Forget();
    Frames(2);
    EXPECT_EQ(player->Coins(), 500) << "the game ended before it was handed over";

    KillAndRestart();
    Open()->HandOverOrders();
    EXPECT_EQ(player->Coins(), 1500);
    EXPECT_EQ(player->Keys(), 4);

    KillAndRestart();
    Open()->HandOverOrders();
    EXPECT_EQ(player->Coins(), 1500);
    EXPECT_EQ(player->Statistic().PurchaseCount, 1);
    EXPECT_EQ(TakeComplaints().size(), 2u);
    EXPECT_EQ(store->Orders().size(), 1u) << "an unknown product's order is kept";

    Open()->Buy("wagon").Forget();
    Frames(2);
    EXPECT_EQ(player->Coins(), 2500);
    EXPECT_EQ(TakeComplaints().size(), 1u);
}

TEST_F(ShopTest, CoinsBuyChipsWhileTheyLast)
{
    auto shop = Open();
    auto offer = shop->Offers(ShopTab::Bingos).at(0);
    EXPECT_TRUE(shop->Exchange(offer));
    EXPECT_FALSE(shop->Exchange(offer));
    EXPECT_EQ(player->Coins(), 100);
    EXPECT_EQ(player->Bingo(), 130);
}
