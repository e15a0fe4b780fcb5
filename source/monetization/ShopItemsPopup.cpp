#include "monetization/ShopItemsPopup.h"
#include "collections/StarMarket.h"
#include "core/AudioManager.h"
#include "core/FormatUtility.h"
#include "engine/Class.h"
#include "engine/Log.h"
#include "engine/Tween.h"
#include "model/Player.h"
#include "model/RewardUtility.h"
#include "monetization/PurchaseSuccessfulPopup.h"
#include "monetization/ShopPopup.h"
#include "ui/MessagePopup.h"
#include "ui/PopupExtensions.h"
#include "ui/Tweens.h"

namespace bingo {

REGISTER(ShopOfferView);

namespace {

constexpr int PerRow = 3;
constexpr float UnitWidth = 80, BagNameWidth = 270;

struct Contents { const char* icon; const char* things; int amount; const char* counter = nullptr; };
Contents ContentsOf(const RewardDictionary& given)
{
    auto reward = RewardUtility::GetItems(given);
    for(auto& contents : {Contents{"coin", "coins", reward.Coins, "coins"}, {"chip", "bingo chips", reward.Bingos, "bingos"},
        {"key", "keys", reward.Keys, "keys"}, {"magic_ball", "magic balls", reward.MagicBalls}, {"icon_time", "extra times", reward.ExtraTime}})
        if(contents.amount > 0) return contents;
    return {"", "power-ups", reward.Powerups};
}

void MoveBy(Component& part, float x) { part.Owner().SetPosition(part.Owner().Position() + Vector3{x, 0, 0}); }

std::string InWords(const RewardDictionary& given)
{
    auto reward = RewardUtility::GetItems(given);
    if(reward.IsEmpty()) return "";
    if(int seconds = reward.DaubHints + reward.AutoDaubs + reward.X2Xp + reward.X2Puzzles) return FormatUtility::GetTimeReward(seconds);
    auto contents = ContentsOf(given);
    return fmt::format("{} {}", FormatUtility::FormatWithThousandsSeparator(contents.amount), contents.things);
}

}

// ---- An offer

void ShopOfferView::Initialize(const ShopOffer& newOffer, const std::string& priceText)
{
    offer = newOffer;
    bool isExchange = offer.IsExchange();
    auto contents = ContentsOf(offer.reward);
    bool isBag = !*contents.icon; // of mixed things: its name says more than a number
    pile->SetPicture(offer.picture);
    amount->SetText(isBag ? offer.title : FormatUtility::FormatWithThousandsSeparator(contents.amount));
    if(isBag) amount->SetSize({BagNameWidth, amount->Size().y});
    bonus->SetText(isBag ? InWords(offer.reward) : offer.bonus > 0 ? fmt::format("+{} %", offer.bonus) : "");
    price->SetText(isExchange ? FormatUtility::FormatWithThousandsSeparator(std::max(offer.coins, offer.stars)) : priceText);
    coin->SetActive(isExchange);
    coin->SetPicture(offer.stars > 0 ? "star" : "coin");
    if(isExchange) MoveBy(*price, 28);

    if(offer.isBest && glowsWhenBest) {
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

// ---- The shelf

void ShopItemsPopupController::ShowOffers(const std::vector<ShopOffer>& shown)
{
    for(auto& old : offers->Children()) old->Destroy();
    int place = 0;
    for(auto& each : shown) {
        auto view = AddChild(offer, offers);
        view->Owner().SetPosition({float(place % PerRow - 1) * apart.x, float(place / PerRow) * -apart.y});
        view->Initialize(each, shop->PriceText(each.product));
        view->BuyClicked.Add(this, &ShopItemsPopupController::OnBuyClicked);
        ++place;
    }
}

Task<> ShopItemsPopupController::Buy(Ref<ShopOfferView> view)
{
    if(std::exchange(isBuying, true)) co_return;
    Held<ShopItemsPopupController> self(this);
    try {
        if(view->Offer().IsExchange()) co_await Exchange(view);
        else co_await Pay(view);
    }
    catch(const Cancelled&) {}
    catch(const std::exception& error) {
        LogError("Purchase: {}", error.what());
        ShowStorePurchaseErrorPopup();
    }
    isBuying = false;
}

Task<> ShopItemsPopupController::Pay(Ref<ShopOfferView> view)
{
    auto offer = view->Offer();
    auto question = ShowConfirmationPopupBig(fmt::format("{}: {} for {}.\n{}", offer.title, InWords(offer.reward),
        shop->PriceText(offer.product), shop->Notice()), "Buy", "Good choice!", "Not now");
    if(!co_await IsConfirmed(question, DestroyToken())) co_return;
    co_await shop->Buy(offer.product);
    Thank();
    if(!RewardUtility::GetVIP(offer.reward)) // the club welcomes its members itself
        co_await Closed(ShowPurchaseSuccessfulPopup(offer.reward, offer.product), DestroyToken());
    Carry(view);
    OnPurchased();
}

Task<> ShopItemsPopupController::Exchange(Ref<ShopOfferView> view)
{
    if(shop->Exchange(view->Offer())) {
        Thank();
        Carry(view);
        co_return;
    }
    if(int stars = view->Offer().stars) {
        ShowNotEnoughStarsPopup(Player::Instance()->StickerInventory().Stars, stars);
        co_return;
    }
    auto question = ShowConfirmationPopupBig("You need a few more coins for these.", "Get coins", "More coins?", "Not now");
    if(co_await IsConfirmed(question, DestroyToken())) ShowShopBestSellersPopup(ShopTab::Coins);
}

void ShopItemsPopupController::Thank()
{
    AudioManager::PlaySound("Purchase");
    AudioManager::PlayVoice("ThankYou");
}

void ShopItemsPopupController::Carry(Ref<ShopOfferView> view)
{
    if(!view) return;
    auto& pile = view->Pile();
    pile.SetScale(0.8f);
    ScaleTween::Begin(pile, 0.5f, {1, 1, 1})->SetEase(Ease::Back);

    auto contents = ContentsOf(view->Offer().reward);
    if(!hud || !contents.counter) return;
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
