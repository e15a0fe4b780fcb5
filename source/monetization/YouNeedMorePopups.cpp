#include "monetization/YouNeedMorePopups.h"
#include "analytics/Vocabulary.h"
#include "core/BingoConfig.h"
#include "core/FormatUtility.h"
#include "core/GameContext.h"
#include "engine/Class.h"
#include "engine/Routine.h"
#include "model/Player.h"
#include "model/RewardUtility.h"
#include "monetization/GameLogicAdapter.h"
#include "monetization/OffersManager.h"
#include "monetization/ShopConfig.h"
#include "monetization/VIPManager.h"
#include "monetization/VIPPopups.h"
#include "ui/PopupExtensions.h"
#include "ui/PopupsManager.h"
#include "ui/RewardPopup.h"

namespace bingo {

REGISTER(YouNeedMoreBingoChipsPopupController);
REGISTER(YouNeedMoreKeysPopupController);
REGISTER(YouNeedMoreExtraTimePopupController);

namespace { const ShopConfig& Config() { return GameContext::BingoConfig->Get<ShopConfig>(); } }

// ---- For an advertisement

void YouNeedMorePopupController::OfferAd(ScenarioLocation place, const RewardDictionary& reward, const std::string& transactionContext)
{
    adPlace = place;
    adReward = reward;
    adContext = transactionContext;
    adButton->ReplaceClick(this, &YouNeedMorePopupController::OnAdClick);
    adRewardLabel->SetText(RewardUtility::GetPrizeText(reward, {}));
    ShopOfferView::PutTogether(*adRewardUnit, *adRewardLabel);
    adCard->SetActive(OffersManager::Instance()->CanShowOffer(place));
    OffersManager::Instance()->OfferFinished.Add(this, &YouNeedMorePopupController::OnOfferFinished);
    if(HasAd()) StartRoutine(CheckAd());
}

void YouNeedMorePopupController::ShowAdButton() { adButton->SetInteractable(OffersManager::Instance()->CanShowOffer(adPlace)); }

Routine YouNeedMorePopupController::CheckAd()
{
    constexpr double SecondsBetween = 2;
    for(;;) {
        ShowAdButton();
        co_await Seconds(SecondsBetween);
    }
}

void YouNeedMorePopupController::OnAdClick() { OffersManager::Instance()->EnterToOfferLocation(adPlace); }

// Several advertisements can follow one another there. Each one that the player watches brings the reward.
void YouNeedMorePopupController::OnOfferFinished(const OfferFinishedEventArgs& result)
{
    if(result.Location != adPlace) return;
    if(result.SuccessfulResult) {
        GameLogicAdapter::AddReward(adReward, adContext, false, false);
        OnAdWatched(ShowThankYouForWatchingAdPopup(adReward));
    }
    ShowAdButton();
}

void YouNeedMorePopupController::SetOutCards(std::vector<Ref<SceneObject>> cards)
{
    std::erase_if(cards, [](auto& card) { return !card || !card->IsActiveSelf(); });
    for(std::size_t i = 0; i < cards.size(); ++i)
        cards[i]->SetPosition({(float(i) - float(cards.size() - 1) / 2) * cardsApart, cards[i]->Position().y});
}

// ---- Chips

Ref<YouNeedMoreBingoChipsPopupController> ShowYouNeedMoreBingoChipsPopup(int oneCardPrice, int cardsPrice)
{
    return PopupsManager::Instance()->Open<YouNeedMoreBingoChipsPopupController>("YouNeedMoreBingoChips", PopupMode::Default,
        [&](auto& popup) { popup.Initialize(oneCardPrice, cardsPrice); });
}

void YouNeedMoreBingoChipsPopupController::Initialize(int newOneCardPrice, int newCardsPrice)
{
    SetSource(PurchaseSource::YouNeedMoreBingoChips);
    oneCardPrice = newOneCardPrice;
    cardsPrice = newCardsPrice;
    ShowTitle();
    Player::Instance()->EntitiesChanged.Add(this, &YouNeedMoreBingoChipsPopupController::OnPlayerChanged);
    auto chips = std::clamp<std::int64_t>(std::int64_t(oneCardPrice) * GameContext::BingoConfig->BingoGameConfig.OutOfChipsCardsMultiplier,
        0, INT_MAX);
    OfferAd(ScenarioLocation::FreeBingoChips, RewardUtility::GetReward(RewardUtility::Bingos, int(chips)), TransactionContext::FreeBingo);
    freeCard->SetActive(!HasAd());
    std::vector<Ref<SceneObject>> cards{adCard, freeCard};
    for(auto& item : Config().YouNeedMoreBingoChips) cards.push_back(AddItem(item, offers));
    SetOutCards(cards);
}

void YouNeedMoreBingoChipsPopupController::ShowTitle()
{
    auto chips = Player::Instance()->Bingo();
    title->SetText(chips >= cardsPrice ? "Now you can play" : chips >= oneCardPrice ? "Not enough chips for these cards" : "Out of chips");
}

void YouNeedMoreBingoChipsPopupController::OnPlayFreeClick()
{
    FreeCard = true;
    HideInternal(true);
}

// ---- Keys

Ref<YouNeedMoreKeysPopupController> ShowYouNeedMoreKeysPopup()
{
    return PopupsManager::Instance()->Open<YouNeedMoreKeysPopupController>("YouNeedMoreKeys", PopupMode::Default);
}

void YouNeedMoreKeysPopupController::OnCreated()
{
    SetSource(PurchaseSource::YouNeedMoreKeys);
    constexpr int Places = 3;
    ShowItems(Config().YouNeedMoreKeys, Places);
}

// ---- Extra time

Ref<YouNeedMoreExtraTimePopupController> ShowYouNeedMoreExtraTimePopup(int rewardValue)
{
    return PopupsManager::Instance()->Open<YouNeedMoreExtraTimePopupController>("YouNeedMoreExtraTime", PopupMode::Default,
        [&](auto& popup) { popup.Initialize(rewardValue); });
}

void YouNeedMoreExtraTimePopupController::Initialize(int rewardValue)
{
    SetSource(PurchaseSource::YouNeedMoreExtraTime);
    OfferAd(ScenarioLocation::FreeExtraTimePopup, RewardUtility::GetReward(RewardUtility::ExtraTime, rewardValue), TransactionContext::FreeTimes);
    auto& items = Config().YouNeedMoreExtraTime;
    shopCard->SetActive(!items.empty() && AddItem(items.front(), shopCard));
    vipCard->SetActive(VIPManager::Instance()->IsGameSupportVIP());
    SetOutCards({adCard, shopCard, vipCard});
}

Task<> YouNeedMoreExtraTimePopupController::HideAfter(Ref<AnimatedPopupController> thanks)
{
    Held<YouNeedMoreExtraTimePopupController> self(this);
    try { if(thanks) co_await WaitStartHidingEventAsync(Held(thanks.Get())); }
    catch(const Cancelled&) {} // it has closed in another way
    HideInternal(false);
}

void YouNeedMoreExtraTimePopupController::OnVipClick() { OfferVIPClub(); }

}
