#include "engine/Json.h"
#include "core/OfferRecords.h"
#include "monetization/PurchaseSource.h"
#include "monetization/ScenarioLocation.h"
#include "monetization/ShopTab.h"
#include <gtest/gtest.h>

using namespace bingo;
using namespace engine;

TEST(OfferRecordsTest, APlaceKeepsTheOrderInWhichItsOffersAreWritten)
{
    auto place = FromJson<RawLocationConfig>(R"({
        "scenarios": {"weekend": [["social"], [1, "monetization"]], "any": [["ad"]]},
        "offersCategories": {"monetization": {"welcome": [["w1", "w2"], ["w3"]], "again": [["a1"]]}, "ad": {}},
        "cooldown": "600"})");
    EXPECT_EQ(place.scenarios.front().first, "weekend");
    EXPECT_EQ(place.scenarios.front().second[1], (std::vector{OfferCategory::Ad, OfferCategory::Monetization}));
    auto& keys = *place.offersCategories.Find(OfferCategory::Monetization);
    EXPECT_EQ(keys.front().first, "welcome");
    EXPECT_EQ(keys.front().second, (RawLocationConfig::Sequences{{"w1", "w2"}, {"w3"}}));
    EXPECT_EQ(place.cooldown, 600);
}

TEST(OfferRecordsTest, APackGetsItsServerAndKeepsItsName)
{
    PrefabData shipped{"", "welcome"}, packed{"offers/spring.pack", "welcome"};
    shipped.SetServer("https://packs.example/");
    packed.SetServer("https://packs.example/");
    EXPECT_EQ(shipped.assetBundleUrl, "");
    EXPECT_EQ(packed.assetBundleUrl, "https://packs.example/offers/spring.pack");
    EXPECT_EQ(packed.GetFileName(), "offers/spring.pack");

    auto other = packed;
    other.prefabName = "again";
    EXPECT_EQ(packed, other); // the pack decides
    EXPECT_FALSE(packed == shipped);
    EXPECT_FALSE(shipped == PrefabData("", "again"));
}

TEST(OfferRecordsTest, AProductHasTheLastWordInItsActionsContext)
{
    ActionData action{"Purchase", {{"ButtonId", "buy"}, {"LabelText", "Buy"}}};
    action.MergeContext({{"LabelText", "Join"}, {"Reward", {{"Coins", 5}}}});
    EXPECT_EQ(WriteJson(action.context), R"({"ButtonId":"buy","LabelText":"Join","Reward":{"Coins":5}})");
}

TEST(OfferRecordsTest, NumbersThatAreStoredStay)
{
    EXPECT_EQ(int(ScenarioLocation::FreeStickers), 33);
    EXPECT_EQ(int(ScenarioLocation::SaleLobbyButton), 17);
    EXPECT_EQ(int(PurchaseSource::StickerMarket), 21);
    EXPECT_EQ(int(ShopTab::Subscriptions), 10);
}
