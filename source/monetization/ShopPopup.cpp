#include "monetization/ShopPopup.h"
#include "core/AudioManager.h"
#include "core/FormatUtility.h"
#include "engine/Button.h"
#include "engine/Class.h"
#include "engine/Log.h"
#include "engine/Screen.h"
#include "engine/Tween.h"
#include "model/Player.h"
#include "ui/FitToScreen.h"
#include "ui/MessagePopup.h"
#include "ui/PopupsManager.h"
#include "ui/Tweens.h"

namespace bingo {

REGISTER(ShopOfferView);
REGISTER(ShopBestSellersPopupController);
REGISTER(ShopDoor);

namespace {

constexpr int OffersPerRow = 3;
constexpr float OffersApart = 712, RowsApart = 448, UnitWidth = 80, BagNameWidth = 270;

struct Contents { const char* icon; const char* things; int amount; const char* counter = nullptr; };
Contents ContentsOf(const RewardItems& reward)
{
    for(auto& contents : {Contents{"coin", "coins", reward.Coins, "coins"}, {"chip", "bingo chips", reward.Bingos, "bingos"},
        {"key", "keys", reward.Keys, "keys"}, {"magic_ball", "magic balls", reward.MagicBalls}, {"icon_clock", "extra times", reward.ExtraTime}})
        if(contents.amount > 0) return contents;
    return {"", "power-ups", reward.Powerups};
}

void MoveBy(Component& part, float x) { part.Owner().SetPosition(part.Owner().Position() + Vector3{x, 0, 0}); }

std::string InWords(const RewardItems& reward)
{
    if(int seconds = reward.DaubHints + reward.AutoDaubs + reward.X2Xp + reward.X2Puzzles) return FormatUtility::GetTimeReward(seconds);
    auto contents = ContentsOf(reward);
    return fmt::format("{} {}", FormatUtility::FormatWithThousandsSeparator(contents.amount), contents.things);
}

}

// ---- An offer

void ShopOfferView::Initialize(const ShopOffer& newOffer, const std::string& priceText)
{
    offer = newOffer;
    bool forCoins = offer.coins > 0;
    auto contents = ContentsOf(offer.reward);
    bool isBag = !*contents.icon; // of mixed things: its name says more than a number
    pile->SetPicture(offer.picture);
    amount->SetText(isBag ? offer.title : FormatUtility::FormatWithThousandsSeparator(contents.amount));
    if(isBag) amount->SetSize({BagNameWidth, amount->Size().y});
    bonus->SetText(isBag ? InWords(offer.reward) : offer.bonus > 0 ? fmt::format("+{} %", offer.bonus) : "");
    price->SetText(forCoins ? FormatUtility::FormatWithThousandsSeparator(offer.coins) : priceText);
    coin->SetActive(forCoins);
    if(forCoins) MoveBy(*price, 28);

    if(offer.isBest) {
        Get<Sprite>()->SetPicture("offer_best");
        amount->SetStyle("counter");
        bonus->SetColour({255, 226, 122});
    }
    bestTag->SetActive(offer.isBest);
    saleTag->SetActive(offer.isSale);

    unit->SetActive(!isBag);
    if(isBag) return;
    unit->SetPicture(contents.icon);
    MoveBy(*unit, -amount->WordsSize().x / 2); // both together stand in the middle
    MoveBy(*amount, UnitWidth / 2);
}

// ---- The shop

Ref<ShopBestSellersPopupController> PopupsManager::ShowShopBestSellersPopup(ShopTab tab)
{
    auto popup = Open<ShopBestSellersPopupController>("ShopBestSellers", PopupMode::Unique, [](auto&) {});
    if(popup) popup->ShowTab(tab);
    return popup;
}

void ShopDoor::OnShopClick() { PopupsManager::Instance()->ShowShopBestSellersPopup(tab); }

void ShopBestSellersPopupController::OnCreated()
{
    shop = Shop::Open();
    shop->HandOverOrders();
    float scale = std::min(1.f, screen.Size().x / FitToScreen::LaidOutFor);
    hud->SetPosition({0, (1 / scale - 1) * Screen::Height / 2}); // on a tablet, too, at the screen's upper edge
}

void ShopBestSellersPopupController::OnTabClick()
{
    AudioManager::PlaySound("TabClick");
    ShowTab(ShopTab(std::ranges::find(tabs, Button::Executing()->Get<Sprite>()) - tabs.begin()));
}

void ShopBestSellersPopupController::ShowTab(ShopTab tab)
{
    shownTab = tab;
    for(std::size_t i = 0; i < tabs.size(); ++i) {
        tabs[i]->SetPicture(ShopTab(i) == tab ? "shop_tab_on" : "shop_tab_off");
        tabs[i]->GetBelow<Label>()->SetStyle(ShopTab(i) == tab ? "paper" : "night");
    }
    for(auto& old : offers->Children()) old->Destroy();
    int place = 0;
    for(auto& each : shop->Offers(tab)) {
        auto view = AddChild(offer, offers);
        view->Owner().SetPosition({float(place % OffersPerRow - 1) * OffersApart, float(place / OffersPerRow) * -RowsApart});
        view->Initialize(each, shop->PriceText(each.product));
        view->BuyClicked.Add(this, &ShopBestSellersPopupController::OnBuyClicked);
        ++place;
    }
}

Task<> ShopBestSellersPopupController::Buy(Ref<ShopOfferView> view)
{
    if(std::exchange(isBuying, true)) co_return;
    Held<ShopBestSellersPopupController> self(this);
    try {
        if(view->Offer().coins > 0) co_await Exchange(view);
        else co_await Pay(view);
    }
    catch(const Cancelled&) {}
    catch(const std::exception& error) {
        LogError("Purchase: {}", error.what());
        PopupsManager::Instance()->ShowStorePurchaseErrorPopup();
    }
    isBuying = false;
}

Task<> ShopBestSellersPopupController::Pay(Ref<ShopOfferView> view)
{
    auto offer = view->Offer();
    auto question = PopupsManager::Instance()->ShowConfirmationPopupBig(fmt::format("{}: {} for {}.\n{}", offer.title, InWords(offer.reward),
        shop->PriceText(offer.product), shop->Notice()), "Buy", "Good choice!", "Not now");
    if(!co_await IsConfirmed(question, DestroyToken())) co_return;
    co_await shop->Buy(offer.product);
    ThankFor(view);
    if(Player::Instance()->Statistic().PurchaseCount == 1) ShowTab(shownTab); // the welcome is over, the shelves hold other things now
}

Task<> ShopBestSellersPopupController::Exchange(Ref<ShopOfferView> view)
{
    if(shop->Exchange(view->Offer())) {
        ThankFor(view);
        co_return;
    }
    auto question = PopupsManager::Instance()->ShowConfirmationPopupBig("You need a few more coins for these.", "Get coins", "More coins?", "Not now");
    if(co_await IsConfirmed(question, DestroyToken())) ShowTab(ShopTab::Coins);
}

void ShopBestSellersPopupController::ThankFor(Ref<ShopOfferView> view)
{
    AudioManager::PlaySound("Purchase");
    AudioManager::PlayVoice("ThankYou");
    if(!view) return;
    auto& pile = view->Pile();
    pile.SetScale(0.8f);
    ScaleTween::Begin(pile, 0.5f, {1, 1, 1})->SetEase(Ease::Back);

    auto contents = ContentsOf(view->Offer().reward);
    if(!contents.counter) return;
    for(int i = 0; i < 8; ++i) {
        auto thing = AddChild(flying, Ref<SceneObject>(&Owner()));
        thing->SetPicture(contents.icon);
        thing->Owner().SetWorldPosition(pile.WorldPosition());
        auto flight = TweenTransformPosition::Begin(thing->Owner(), 0.6f, hud->Find(contents.counter));
        flight->SetDelay(float(i) * 0.07f);
        flight->SetEase(Ease::InOut);
        flight->Finished.Add(thing.Get(), &Component::Destroy);
    }
}

}
