/*
 * Exercises PracticeStore through its whole cycle: buying, waiting a frame for the answer, closing
 * the order, and reading back what was stored. Time comes from the stepped clock, so a
 * subscription can run out within the test.
 */
#include "services/Store.h"
#include "tests/support/Stage.h"

using namespace engine;

struct StoreTest : Stage {
    void BuyAndClose(const std::string& product)
    {
        auto answer = store->Buy(product);
        EXPECT_FALSE(answer.IsDone()) << "an answer never comes inside the call";
        Frames(1);
        EXPECT_EQ(answer.Result(), Store::Answer::Paid);
        ASSERT_EQ(store->Orders().size(), 1u);
        EXPECT_EQ(store->Orders()[0].time, DateTime::UtcNow());
        store->Close(store->Orders()[0]);
        EXPECT_TRUE(store->Orders().empty());
    }
    Held<PracticeStore> store = New<PracticeStore>();
};

TEST_F(StoreTest, OrdersThatCannotBeReadAreKeptAside)
{
    preferences.SetString("PracticeStoreOrders", "[{]");
    EXPECT_TRUE(store->Orders().empty());
    EXPECT_EQ(preferences.GetString("PracticeStoreOrdersUnreadable"), "[{]");
    // Taking the complaint is part of the check, and also keeps Stage from failing the test over
    // it.
    EXPECT_EQ(TakeComplaints().size(), 1u);
    BuyAndClose("coins_1");
}

TEST_F(StoreTest, ASubscriptionHoldsForOnePeriod)
{
    EXPECT_EQ(store->Find("vip_week")->type, Store::ProductType::Subscription);
    EXPECT_FALSE(store->Find("an owl"));
    BuyAndClose("coins_1");
    EXPECT_TRUE(store->Subscriptions().empty());
    store->Buy("vip_week").Forget();
    Frames(1);
    Frames(1, 0.5 * 86400); // delivered half a day later
    store->Close(store->Orders()[0]);
    Frames(1, 6.4 * 86400);
    EXPECT_EQ(store->Subscriptions(), std::vector<std::string>{"vip_week"});
    // The week counts from the purchase, not from the closing: 0.5 + 6.4 = 6.9 days still hold,
    // 7.1 don't.
    Frames(1, 0.2 * 86400);
    EXPECT_TRUE(store->Subscriptions().empty());
}
