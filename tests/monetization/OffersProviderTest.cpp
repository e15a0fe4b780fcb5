/*
 * Checks which offers a place gives, in what order, and with which products and prices. Read makes
 * a provider from a configuration, on the fixture's database and player, and Ask returns the ids
 * that a place would show. Shows are kept in the database and the price state in the player's
 * statistics, so both outlive a provider and a second Read works as a restart. Asking isn't a
 * plain query: it also moves the price state on when its time is over.
 */
#include "monetization/OffersProvider.h"
#include "core/TimeManager.h"
#include "tests/model/Profile.h"

using namespace bingo;

namespace {

// The fixture is its own IOffersChecker: a test puts ids into unavailable to make offers invalid,
// and products whose id starts with vip are subscriptions.
struct OffersProviderTest : Profile, IOffersChecker {
    // The condition called new, in the first test, counts on this one session.
    OffersProviderTest() { database->RecordStartSession(1, 1); }

    bool IsOfferValidToShow(const OfferItem& offer) const override { return !unavailable.contains(offer.Id); }
    bool IsSubscription(const std::string& productId) const override { return productId.starts_with("vip"); }

    void Read(std::string_view text, OffersMode mode = OffersMode::Full)
    {
        provider = New<OffersProvider>(Tags(text), mode, database, "en_US", *this, *time, player);
    }
    std::vector<std::string> Ask(ScenarioLocation location = ScenarioLocation::CloseShop)
    {
        std::vector<std::string> ids;
        for(auto& offer : provider->GetLocationScenario(location)) ids.push_back(offer.Id);
        return ids;
    }
    void Buy(const std::string& product, ScenarioLocation location = ScenarioLocation::CloseShop)
    {
        // Name a product of the place's first offer: the search looks nowhere else, and its result
        // is dereferenced.
        auto queue = provider->GetLocationScenario(location);
        auto bought = std::ranges::find(queue.front().Products, product, &OfferProduct::Price);
        provider->OnOfferDisplay(queue.front(), location, &*bought, 0, 1, 1);
    }
    std::string StateId() const { return player->Statistic().SmartOfferState.StateId; }

    // Must stay before database, whose initializer uses it.
    Ref<TimeManager> time = world.Create("time")->Add<TimeManager>();
    Held<Database> database = New<Database>(*time);
    std::set<std::string> unavailable;
    Held<OffersProvider> provider;
};

using Ids = std::vector<std::string>;

}

TEST_F(OffersProviderTest, APlaceShowsWhatItsScenarioNames)
{
    Read(R"({
        "od_oplconfig": ["w1", "w2", "a1", "f1", "v1"],
        "itm_w1": {"products": [{"Price": "coins_1"}]}, "itm_w2": {"products": [{"Price": "coins_2"}]}, "itm_a1": {"ad_data": {"adType": "RewardedVideo"}},
        "itm_f1": {"locale": "fr_FR"}, "itm_v1": {"locale": "EN_us", "conditions_aliases": ["new"]},
        "offers_conditions": {"new": {"query": "SELECT COUNT(*) AS result FROM Sessions", "op": "=", "value": 1}},
        "lc_CloseShop": {"scenarios": {"any": [["monetization", "ad"]], "never": [["social"]]},
            "offersCategories": {"monetization": {"french": [["f1"]], "welcome": [["w1", "w2"]], "again": [["w2"]]}, "ad": {"WELCOME": [["w1"]], "video": [["a1"]]}}},
        "lc_VIP": {"scenarios": {"any": [["monetization"]]}, "offersCategories": {"monetization": {"vip": [["v1"], ["w2"]]}}},
        "lc_Tray": {"scenarios": {"any": [["social"]]}, "offersCategories": {}}})");
    // f1 is for fr_FR and the provider runs with en_US, so welcome is taken and again isn't. In
    // ad, WELCOME has w1 alone, which is already in the queue, so a1 from video follows.
    EXPECT_EQ(Ask(), (Ids{"w1", "w2", "a1"})); // the whole sequence, with the first key of each category, and without duplicates
    auto offer = provider->GetLocationScenario(ScenarioLocation::CloseShop).front();
    EXPECT_EQ(std::tuple(offer.Category, offer.Sequence, offer.Products.size()), std::tuple("welcome", "w1 + w2", 1u));

    EXPECT_EQ(Ask(ScenarioLocation::ReturnToLobby), Ids());
    // The two lists are alternatives. When the offer of one isn't valid the other is used, so the
    // result doesn't depend on chance.
    unavailable = {"v1"};
    EXPECT_EQ(Ask(ScenarioLocation::VIP), Ids{"w2"}); // with any order of the random choice
    unavailable = {"v1", "w2"};
    EXPECT_EQ(Ask(ScenarioLocation::VIP), Ids());
    EXPECT_EQ(Ask(ScenarioLocation::Tray), Ids()); // a scenario without its offers
    EXPECT_EQ(TakeComplaints().size(), 1u);

    unavailable.clear();
    database->RecordStartSession(1, 2);
    EXPECT_EQ(Ask(ScenarioLocation::VIP), Ids()); // the player isn't new any more

    // The conditions are text instead of an object. That costs one complaint, and an offer without
    // an alias is still shown.
    Read(R"({"od_oplconfig": ["w1"], "itm_w1": {"products": [{"Price": "coins_1"}]}, "offers_conditions": "unreadable",
        "lc_CloseShop": {"scenarios": {"any": [["monetization"]]}, "offersCategories": {"monetization": {"welcome": [["w1"]]}}}})");
    EXPECT_EQ(Ask(), Ids{"w1"}); // this offer has no conditions
    EXPECT_EQ(TakeComplaints().size(), 1u);
}

TEST_F(OffersProviderTest, APlaceRestsAfterAnOffer)
{
    auto text = R"({"od_oplconfig": ["w1"], "itm_w1": {"products": [{"Price": "coins_1"}]},
        "lc_CloseShop": {"scenarios": {"any": [["monetization"]]}, "offersCategories": {"monetization": {"welcome": [["w1"]]}}, "cooldown": 600}})";
    Read(text);
    EXPECT_EQ(Ask(), Ids{"w1"});
    EXPECT_EQ(Ask(), Ids{"w1"}); // asking for an offer doesn't count as showing it
    provider->OnOfferDisplay(provider->GetLocationScenario(ScenarioLocation::CloseShop).front(), ScenarioLocation::CloseShop, nullptr, 500, 0, 0);
    Read(text); // also after a restart
    EXPECT_EQ(Ask(), Ids());
    EXPECT_EQ(database->GetDatabaseStatistic()->Offers, 1);
    // The show now lies 60 seconds in the future, and such a record doesn't hold the place back.
    clocks.Advance(-60);
    EXPECT_EQ(Ask(), Ids{"w1"}) << "the clock was ahead";
    // -60 + 660 puts the clock exactly 600 seconds after the show, and the rest is over at that
    // second.
    clocks.Advance(660);
    EXPECT_EQ(Ask(), Ids{"w1"});
}

TEST_F(OffersProviderTest, PricesGoUpAfterAPurchaseAndDownAfterNone)
{
    // w1 has no products and takes them from price_policy, while fixed brings its own. From
    // welcome, buying coins_1 leads to high, and letting the time run out leads to low.
    Read(R"({"od_oplconfig": ["w1", "fixed"], "itm_w1": {}, "itm_fixed": {"products": [{"Price": "coins_9"}]},
        "lc_CloseShop": {"scenarios": {"any": [["monetization"]]}, "offersCategories": {"monetization": {"welcome": [["w1"]]}}},
        "lc_Tray": {"scenarios": {"any": [["monetization"]]}, "offersCategories": {"monetization": {"welcome": [["w1"]]}}},
        "lc_VIP": {"scenarios": {"any": [["monetization"]]}, "offersCategories": {"monetization": {"fixed": [["fixed"]]}}},
        "price_policy": {
            "welcome": {"Showtime": 3600, "ConversionDelay": 100, "ExpirationDelay": 600, "Layout": "first", "LevelDown": "low",
                "Products": [{"Price": "coins_1"}, {"Price": "coins_2"}], "LevelUp": {"coins_1": "high"}},
            "low": {"Showtime": 50, "Layout": "second", "LevelDown": "low", "Products": [{"Price": "coins_0"}]},
            "high": {"Showtime": 50, "Layout": "second", "LevelDown": "welcome", "Products": [{"Price": "coins_3"}]}}})");
    using enum OffersProvider::ProductStates;
    EXPECT_EQ(provider->GetCurrentProductState(), NotInitialized);
    EXPECT_EQ(provider->GetCurrentSmartOffersLayout(), "first");
    auto offer = provider->GetLocationScenario(ScenarioLocation::CloseShop).front();
    EXPECT_EQ(std::tuple(offer.Products.size(), offer.Layout, offer.ProductExpirationTime), std::tuple(2u, "first", TimeManager::UnixTime() + 3600));
    EXPECT_EQ(std::tuple(offer.Products[0].State, offer.Products[0].Layout, offer.Products[0].IsSmartOffer), std::tuple("welcome", "first", true));

    Buy("coins_1", ScenarioLocation::Tray); // purchases from the tray don't change the state
    Buy("coins_9", ScenarioLocation::VIP);
    EXPECT_EQ(StateId(), "welcome");
    Buy("coins_1");
    EXPECT_EQ(StateId(), "high");
    EXPECT_EQ(provider->GetCurrentProductState(), Delayed);
    // The ConversionDelay of welcome keeps the place empty for 100 seconds, and then high begins.
    EXPECT_EQ(Ask(), Ids());
    clocks.Advance(100);
    EXPECT_EQ(provider->GetLocationScenario(ScenarioLocation::CloseShop).front().Products[0].Price, "coins_3");
    // high lasts 50 seconds and names no delay, so its LevelDown leads straight back to welcome.
    clocks.Advance(50);
    EXPECT_EQ(Ask(), Ids{"w1"});
    EXPECT_EQ(StateId(), "welcome");

    // Nothing was bought in the 3600 seconds of welcome, so its ExpirationDelay of 600 follows,
    // and after that low.
    clocks.Advance(3600);
    EXPECT_EQ(Ask(), Ids());
    clocks.Advance(600);
    EXPECT_EQ(provider->GetLocationScenario(ScenarioLocation::CloseShop).front().Products[0].Price, "coins_0");

    for(bool hasBought : {false, true}) {
        // An empty state makes the next Ask begin at welcome.
        player->Statistic().Set(&PlayerStatisticFields::SmartOfferState, {});
        // The state is entered 700 days ahead and the clock is then turned back, which leaves its
        // end far in the future. It must count as expired and move down: from welcome to low, or
        // after a purchase from high to welcome.
        clocks.Advance(700 * 86400.);
        Ask();
        if(hasBought) Buy("coins_1");
        clocks.Advance(-700 * 86400.);
        EXPECT_EQ(provider->GetCurrentProductState(), Expired) << "the clock was ahead";
        EXPECT_EQ(Ask(), Ids{"w1"});
        EXPECT_EQ(StateId(), hasBought ? "welcome" : "low");
        clocks.Advance(700 * 86400.);
        EXPECT_EQ(Ask(), Ids{"w1"}) << "nor is there a pause when that day comes";
        clocks.Advance(-700 * 86400.);
    }

    // One end in the past and one in the future: neither may keep an unknown state alive.
    for(auto end : {std::int64_t(1), TimeManager::UnixTime() + 1000}) {
        player->Statistic().Set(&PlayerStatisticFields::SmartOfferState, {"forgotten", end, 0}); // a state that no longer exists
        EXPECT_EQ(Ask(), Ids{"w1"});
        EXPECT_EQ(StateId(), "welcome");
    }
    TakeComplaints();
    // Without this, welcome would need 3600 + 600 seconds to reach low; now 10 are enough.
    provider->ForceShortDelayMode();
    clocks.Advance(10);
    EXPECT_EQ(Ask(), Ids{"w1"});
    EXPECT_EQ(StateId(), "low");
}

TEST_F(OffersProviderTest, AWeakDeviceHasPostersAndTheClubOnly)
{
    Read(R"({"games_server": "https://packs.example/", "od_oplconfig": ["a1", "w1", "s1", "loud", "silent", "packed"],
        "itm_a1": {"ad_data": {"adType": "RewardedVideo", "adProviders": [{"provider": "AppLovinMax", "placement": "full", "placement_light": "light", "tag": "t"}]}},
        "itm_w1": {"products": [{"Price": "coins_1"}]}, "itm_s1": {"products": [{"Price": "vip_1"}]},
        "itm_loud": {"products": [{"Price": "vip_1"}], "conditions_aliases": ["loud_cooldown"]},
        "itm_silent": {"products": [{"Price": "vip_1"}], "conditions_aliases": ["cooldown"]},
        "itm_packed": {"products": [{"Price": "vip_1"}], "confirm_popup": {"prefabData": {"assetBundleUrl": "offers.pack", "prefabName": "thanks"}}},
        "lc_CloseShop": {"scenarios": {"any": [["monetization"]]},
            "offersCategories": {"monetization": {"all": [["s1", "w1", "loud", "silent", "packed"]]}}},
        "lc_FreeCoins": {"scenarios": {"any": [["ad"]]}, "offersCategories": {"ad": {"all": [["a1"]]}}},
        "lc_InviteFriends": {"scenarios": {"any": [["social"]]}, "offersCategories": {"social": {"all": [["a1"]]}}}})", OffersMode::Light);
    // w1 is left out because it sells no subscription. silent and packed do sell one, but silent
    // has the alias cooldown and packed needs a pack for its confirm_popup.
    EXPECT_EQ(Ask(), (Ids{"s1", "loud"}));
    EXPECT_EQ(Ask(ScenarioLocation::FreeCoins), Ids{"a1"});
    // The same video isn't shown where it stands under social instead of ad.
    EXPECT_EQ(Ask(ScenarioLocation::InviteFriends), Ids());
    auto placements = provider->GetAdPlacementsByProviders();
    // Light mode takes the name from placement_light, not from placement.
    EXPECT_EQ(std::tuple(placements["AppLovinMax"][0].Name, placements["AppLovinMax"][0].Tag, placements["AppLovinMax"][0].AdType),
        std::tuple("light", "t", "RewardedVideo"));

    // Index 1 is loud. Its alias loud_cooldown, which this configuration doesn't define, gives a
    // rest of 3600 seconds after a show, while s1 goes on without one.
    provider->OnOfferDisplay(provider->GetLocationScenario(ScenarioLocation::CloseShop)[1], ScenarioLocation::CloseShop, nullptr, 0, 0, 0);
    clocks.Advance(3599);
    EXPECT_EQ(Ask(), Ids{"s1"});
    clocks.Advance(1);
    EXPECT_EQ(Ask(), (Ids{"s1", "loud"}));

    // Whoever is in the club is offered no subscription, and the list held nothing else.
    player->Purchases().Set(&PurchasesStatisticFields::InVIPClub, true);
    EXPECT_EQ(Ask(), Ids());
}
