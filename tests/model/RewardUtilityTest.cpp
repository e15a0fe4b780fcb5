#include "engine/Json.h"
#include "model/RewardUtility.h"
#include <gtest/gtest.h>

using namespace bingo;
using engine::ToJson;

namespace {

RewardDictionary Reward(const char* json) { return engine::ParseJson(json).as_object(); }

}

TEST(RewardUtilityTest, ReadsAmountsOfEveryKind)
{
    struct Case { const char* json; int coins; };
    const Case cases[] = {{R"({"Coins": 500})", 500}, {R"({"Coins": 2.5})", 2}, {R"({"Coins": 3.5})", 4}, {R"({"Coins": "12"})", 12},
        {R"({"Coins": null})", 0}, {"{}", 0}, {R"({"coins": 7})", 0}};
    for(auto& [json, coins] : cases)
        EXPECT_EQ(RewardUtility::GetCoins(Reward(json)), coins) << json;
    for(auto json : {R"({"Coins": 3000000000})", R"({"Coins": "many"})", R"({"Coins": []})"})
        EXPECT_ANY_THROW(RewardUtility::GetCoins(Reward(json))) << json;

    EXPECT_EQ(RewardUtility::GetPowerupsCount(Reward(R"({"Powerups": [{"Type": 1, "Count": 2}, {"Type": 0, "Count": 3}]})")), 5);
    EXPECT_EQ(RewardUtility::GetPowerupsCount(Reward(R"({"Powerups": 5})")), 0);
    EXPECT_EQ(RewardUtility::GetPrize(Reward(R"({"Coins": 0, "Bingos": 7})")), 7);
    EXPECT_EQ(RewardUtility::GetVIP(Reward(R"({"VIP": {"Duration": 86400}})"))->Duration, 86400);
    EXPECT_ANY_THROW(RewardUtility::GetFrame(Reward(R"({"Frame": 3})")));
    EXPECT_ANY_THROW(RewardUtility::Check(Reward(R"({"CardPower": 6})"))) << "there is no such card";
}

TEST(RewardUtilityTest, AddsAndMultiplies)
{
    auto reward = RewardUtility::GetReward(0, 100);
    EXPECT_EQ(ToJson(reward), R"({"Coins":100,"Bingos":0})");

    reward = RewardUtility::GetReward(3, 25, 2);
    RewardUtility::ApplyMultiplier(reward, 1.5);
    EXPECT_EQ(ToJson(reward), R"({"Coins":38,"Bingos":5,"Powerups":[{"Type":0,"Count":2}]})");

    const RewardItems items{.Coins = 5, .Powerups = 3, .X2Xp = 60};
    EXPECT_EQ(RewardUtility::GetItems(RewardUtility::GetReward(items)), items);

    RewardUtility::AddReward(reward, Reward(R"({"Coins": 10, "Frame": "gold.png", "Powerups": [{"Type": 4, "Count": 1}]})"));
    RewardUtility::AddReward(reward, Reward(R"({"Frame": "other.png"})"));
    EXPECT_EQ(ToJson(reward), R"({"Coins":48,"Bingos":5,"Powerups":[{"Type":0,"Count":2},{"Type":4,"Count":1}],"Frame":"gold.png"})");
}

TEST(RewardUtilityTest, SaysWhatThereIsToWin)
{
    struct Case { const char* reward; const char* context; const char* text; };
    const Case cases[] = {
        {R"({"Coins": 1500})", "{}", "1,500"}, {R"({"Coins": 1500})", R"({"CoinsLabelText": "a heap"})", "a heap"},
        {R"({"Frame": "gold.png"})", R"({"Title": "A frame"})", "A frame"}, {R"({"Frame": "gold.png"})", "{}", ""},
        {R"({"X2Xp": 60, "Keys": 2})", "{}", "2"}};
    for(auto& [reward, context, text] : cases)
        EXPECT_EQ(RewardUtility::GetPrizeText(Reward(reward), Reward(context)), text) << reward;
    EXPECT_EQ(RewardUtility::ReplaceReward("{@Coins} or {@Coins}, {@Keys}", RewardUtility::GetReward(1500)), "1500 or 1500, {@Keys}");
}
