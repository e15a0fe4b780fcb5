/*
 * Checks which amounts a reward view shows, in which order and at what size, by reading the labels
 * of its tiles. Each Initialize replaces the former contents, so the tests use one view for
 * several rewards in turn. One test nests a second view, which takes the parts that don't stand in
 * the main one.
 */
#include "tests/support/ScreenStage.h"
#include "ui/RewardViews.h"

using namespace bingo;

struct RewardViewsTest : ScreenStage {
    std::vector<std::string> Texts(const RewardView& view)
    {
        std::vector<std::string> texts;
        for(auto& item : view.Items()) texts.push_back(item->GetBelow<Label>()->Text());
        return texts;
    }
    Ref<RewardView> view = Make(R"(<RewardView item="widgets/reward_tile" apart="300 0" maxWidth="600"/>)")->Get<RewardView>();
};

TEST_F(RewardViewsTest, EveryPartHasItsAmount)
{
    view->Initialize(RewardItems{.Coins = 1500, .Keys = 2, .DaubHints = 5400});
    // The order is the view's own: the 5400 seconds of hints, 1.5 hours, come before the keys.
    EXPECT_EQ(Texts(*view), (std::vector<std::string>{"1,500", "1.5hr", "2"}));
    // Three tiles 300 apart need 900, but only 600 are allowed, so the whole view shrinks to two
    // thirds.
    EXPECT_FLOAT_EQ(view->Owner().Scale().x, 600.f / 900);
    // The 2 multiplies the amount, 500 to 1,000. The frame adds no tile here, and with one tile
    // left the scale must return to 1.
    view->Initialize(RewardDictionary{{"Coins", 500}, {"Frame", "gold"}}, 2);
    EXPECT_EQ(Texts(*view), std::vector<std::string>{"1,000"});
    EXPECT_FLOAT_EQ(view->Owner().Scale().x, 1);
}

TEST_F(RewardViewsTest, TheRestStandsBesideTheMainPart)
{
    auto split = Make(R"(<RewardView item="widgets/reward_tile" apart="300 0" maxWidth="600"><RewardView name="rest" item="widgets/reward_small"/></RewardView>)")->Get<RewardView>();
    auto rest = split->Owner().Find("rest")->Get<RewardView>();
    auto show = [&](RewardDictionary reward) {
        split->Initialize(reward);
        return std::pair(Texts(*split), Texts(*rest));
    };
    using Shown = std::pair<std::vector<std::string>, std::vector<std::string>>;
    EXPECT_EQ(show({{"Coins", 500}, {"Keys", 2}}), (Shown{{"500", "2"}, {}})) << "there is room for both";
    // Two tiles would fit, but naming a main currency sends the other part to the rest.
    EXPECT_EQ(show({{"Coins", 500}, {"Keys", 2}, {"MainCurrency", "Keys"}}), (Shown{{"2"}, {"500"}}));
    // Three parts are too many for 600, so only the first stays and the others move over.
    EXPECT_EQ(show({{"Coins", 500}, {"Keys", 2}, {"Times", 3}}), (Shown{{"500"}, {"3", "2"}}));
    EXPECT_EQ(show({{"Keys", 2}, {"MainCurrency", "Keys"}}), (Shown{{"2"}, {}}));
}

TEST_F(RewardViewsTest, DaysAreRounded)
{
    // One decimal at most, and none when it is zero: 90000 seconds are 1.04 days and give "1d",
    // 100800 are 1.17 and give "1.2d".
    for(auto [seconds, text] : std::vector<std::pair<int, std::string>>{{86400, "1d"}, {90000, "1d"}, {100800, "1.2d"}, {129600, "1.5d"},
        {1800, "30min"}}) {
        view->Initialize(RewardItems{.X2Xp = seconds});
        EXPECT_EQ(Texts(*view), std::vector{text});
    }
}
