/*
 * Opens the popup in which cards are bought before a round, and the popups that can lie over it:
 * too few chips, thanks for a purchase, and the details of the card powers. Open shows it for the
 * pond and counts in begun how often its time runs out, which is when the round would start. Click
 * presses a button by its name, and Pass lets the seconds go by. The static GameContext is pointed
 * at the fixture's own configuration first.
 */
#include "core/GameContext.h"
#include "engine/Screen.h"
#include "monetization/OffersManager.h"
#include "monetization/PurchaseSuccessfulPopup.h"
#include "monetization/YouNeedMorePopups.h"
#include "round_ui/CardInfoPopup.h"
#include "round_ui/LetsPlayPopup.h"
#include "round_ui/LetsPlayPopupView.h"
#include "tests/model/Profile.h"
#include "tests/support/ScreenStage.h"
#include "ui/PopupsManager.h"

using namespace bingo;

// The popup before a round. A card costs 10 chips. The player has 100, and is at level 1.
struct LetsPlayTest : Profile {
    LetsPlayTest()
    {
        screen.Open();
        screen.SetPixelSize({1280, 720});
        GameContext::BingoConfig = &config;
        GameContext::CurrentGamePlayerCount = 7;
        config.CardsConfig.Initialize(Tags(R"({"cards_config": {
            "Classic": {"Context": {"Title": "Classic"}, "LevelToUnlock": 1, "CardPriceMultiplier": 1},
            "Super": {"Context": {"Title": "Super"}, "LevelToUnlock": 5, "CardPriceMultiplier": 1.25},
            "Mega": {"Context": {"Title": "Mega"}, "LevelToUnlock": 1, "CardPriceMultiplier": 4},
            "Legendary": {"Context": {"Title": "Legendary"}, "LevelToUnlock": 22, "CardPriceMultiplier": 7},
            "Superior": {"Context": {"Title": "Superior"}, "LevelToUnlock": 35, "CardPriceMultiplier": 10}}})"));
        // Equal limits fix the wait at 4 seconds, so the longer passes below are sure to exceed
        // it.
        config.BingoGameConfig.MinWaitToStartSeconds = config.BingoGameConfig.MaxWaitToStartSeconds = 4;
        auto room = std::make_shared<BingoRoomConfig>();
        room->CardPrice = 10;
        pond->RoomConfig = room;
        Templates::AddPack("test", [](const std::string&) { return R"(<PopupsManager><Panel name="popupsParent"/></PopupsManager>)"; });
        Instantiate(Mould("test/popups"));
    }
    // The count is static and would otherwise be carried into the next test.
    ~LetsPlayTest() override { GameContext::CurrentGamePlayerCount = 0; }

    // Each popup opened in a test reports to the same counter. The two frames let the popup build
    // its view before a button is looked up.
    Ref<LetsPlayPopupController> Open()
    {
        auto popup = ShowLetsPlayPopup(pond, config);
        popup->TimeOut.Add(begun.Get(), &Counter::Count);
        Frames(2);
        return popup;
    }
    static void Click(const PopupController& popup, const char* button) { popup.Owner().Find(button)->Get<Button>()->OnClick(); }

    Held<Game> pond = New<Game>();
    Held<Counter> begun = New<Counter>();
};

TEST_F(LetsPlayTest, CardsArePaidOnceAndTheRoundBeginsInItsTime)
{
    auto popup = Open();
    // The 7 players include the user himself.
    EXPECT_EQ(popup->UsersCount(), 6);
    Pass(9);
    EXPECT_EQ(begun->count, 0) << "nobody plays without cards";
    Click(*popup, "card3");
    // The second click must neither pay again nor take more cards: 100 - 3 * 10 = 70.
    Click(*popup, "card3");
    EXPECT_EQ(player->Bingo(), 70);
    EXPECT_EQ(popup->CurrentCardsCount(), 3);
    Pass(5);
    EXPECT_EQ(begun->count, 1);
    Pass(5);
    EXPECT_EQ(begun->count, 1);
}

TEST_F(LetsPlayTest, ALockedPowerIsOnlyLookedAt)
{
    auto popup = Open();
    Click(*popup, "plusButton");
    // One step on is Super, which opens at level 5. The card is bought with the power last usable,
    // Classic, for 10 chips.
    Click(*popup, "card1");
    EXPECT_EQ(popup->CardType(), CardType::Classic);
    EXPECT_EQ(player->Bingo(), 90);

    player->Purchases().AddCardsPower(CardType::Super, "", true);
    popup = Open();
    Click(*popup, "plusButton");
    // At the usual multiplier of 1.25, four cards would come to 50 chips.
    Click(*popup, "card4");
    EXPECT_EQ(popup->CardType(), CardType::Super);
    EXPECT_EQ(player->Bingo(), 90) << "his own for good, and free";
}

TEST_F(LetsPlayTest, WhatIsChosenWhileALockedPowerIsShownStays)
{
    auto popup = Open();
    // Three steps from Classic lead past Super and Mega to Legendary, which is locked until level
    // 22.
    for(int i = 0; i < 3; ++i) Click(*popup, "plusButton");
    popup->View()->SetCardPower(CardType::Mega);
    // Time for whatever happens after a look at a locked power; it must not replace the Mega
    // chosen meanwhile.
    Pass(3);
    Click(*popup, "card1");
    EXPECT_EQ(popup->CardType(), CardType::Mega);
}

TEST_F(LetsPlayTest, WhoHasTooFewChipsPlaysACardForNothing)
{
    player->Statistic().LastPlayedCardType = CardType::Mega;
    world.Create("Offers")->Add<OffersManager>();
    auto popup = Open();
    // Three Mega cards cost 3 * 10 * 4 = 120 chips, more than the 100 he has, so the offer opens
    // and no card is taken. The count of -1 means that nothing is chosen.
    Click(*popup, "card3");
    Frames(2);
    auto offer = PopupsManager::Instance()->FindPopup<YouNeedMoreBingoChipsPopupController>();
    ASSERT_TRUE(offer);
    EXPECT_EQ(popup->CurrentCardsCount(), -1);
    offer->OnPlayFreeClick();
    Pass(1);
    EXPECT_EQ(popup->CurrentCardsCount(), 1);
    // The free card is a Classic one, although Mega was played last and shown.
    EXPECT_EQ(popup->CardType(), CardType::Classic);
    // Once the free card is taken, a further click must not sell him another.
    Click(*popup, "card1");
    EXPECT_EQ(player->Bingo(), 100);
}

TEST_F(LetsPlayTest, WhicheverVideoIsWatchedBringsTheChips)
{
    GameContext::BingoConfig->BingoGameConfig.OutOfChipsCardsMultiplier = 4;
    player->Statistic().LastPlayedCardType = CardType::Mega;
    auto offers = world.Create("Offers")->Add<OffersManager>();
    auto popup = Open();
    Click(*popup, "card3");
    Frames(2);
    auto chips = player->Bingo();
    // A video that was broken off pays nothing, but the popup has to go on listening for the next
    // one.
    offers->OfferFinished({ScenarioLocation::FreeBingoChips, false}); // the next offer is already there
    EXPECT_EQ(player->Bingo(), chips);
    offers->OfferFinished({ScenarioLocation::FreeBingoChips, true});
    EXPECT_GT(player->Bingo(), chips);
}

TEST_F(LetsPlayTest, WhoIsStillThankedForAPurchaseMissesNothing)
{
    auto popup = Open();
    Click(*popup, "card1");
    auto thanks = ShowPurchaseSuccessfulPopup({{"Coins", 5}}, "");
    // Nine seconds are well past the wait of 4, but the round may not start under another popup.
    // It begins once that is gone.
    Pass(9);
    EXPECT_EQ(begun->count, 0);
    PopupsManager::Instance()->HidePopup(thanks, false);
    Pass(6);
    EXPECT_EQ(begun->count, 1);
}

TEST_F(LetsPlayTest, ThePowersOpenOnTheOneAtHand)
{
    std::vector<CardInfoModel> models;
    for(auto type : {CardType::Classic, CardType::Super, CardType::Mega, CardType::Legendary, CardType::Superior})
        models.push_back({type, true, true, 10, &config.CardsConfig.GetCardConfig(type)});
    for(auto& model : models) {
        auto info = ShowCardInfoPopup(models, model.CardType);
        Frames(3);
        EXPECT_EQ(info->Owner().Find("title")->Get<Label>()->Text(), model.CardTypeConfig->GetName() + " cards");
        PopupsManager::Instance()->HidePopup(info, false);
        // Lets the closed popup go before the next one is opened.
        Frames(2);
    }
}

TEST_F(LetsPlayTest, AConfigurationMayKnowFewerPowers)
{
    std::vector<CardInfoModel> models;
    for(auto type : {CardType::Classic, CardType::Super, CardType::Mega})
        models.push_back({type, true, true, 10, &config.CardsConfig.GetCardConfig(type)});
    auto info = ShowCardInfoPopup(models, CardType::Mega);
    Frames(3);
    auto list = info->GetBelow<CentreOnChild>();
    // Drags far beyond the third and last card. Recentring has to settle on a card that exists,
    // not on a place for the fourth or fifth power.
    list->GetScrollView()->MoveBy({-2000, 0});
    list->Recentre();
    EXPECT_EQ(info->Owner().Find("title")->Get<Label>()->Text(), "Mega cards");
}
