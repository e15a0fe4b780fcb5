#include "monetization/YouNeedMorePopups.h"
#include "analytics/Vocabulary.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "engine/Class.h"
#include "model/Player.h"
#include "model/RewardUtility.h"
#include "monetization/GameLogicAdapter.h"
#include "monetization/OffersManager.h"
#include "monetization/ShopPopup.h"
#include "monetization/VIPManager.h"
#include "monetization/VIPPopups.h"
#include "ui/PopupExtensions.h"
#include "ui/PopupsManager.h"
#include "ui/RewardPopup.h"

namespace bingo {

REGISTER(YouNeedMoreBingoChipsPopupController);
REGISTER(YouNeedMoreKeysPopupController);
REGISTER(YouNeedMoreExtraTimePopupController);

// ---- Chips

Ref<YouNeedMoreBingoChipsPopupController> ShowYouNeedMoreBingoChipsPopup()
{
    return PopupsManager::Instance()->Open<YouNeedMoreBingoChipsPopupController>("YouNeedMoreBingoChips", PopupMode::Default);
}

void YouNeedMoreBingoChipsPopupController::OnPlayFreeClick()
{
    FreeCard = true;
    HideInternal(true);
}

void YouNeedMoreBingoChipsPopupController::OnShopClick()
{
    HideInternal(true);
    ShowShopBestSellersPopup(ShopTab::Bingos);
}

// ---- Keys

Ref<YouNeedMoreKeysPopupController> ShowYouNeedMoreKeysPopup()
{
    return PopupsManager::Instance()->Open<YouNeedMoreKeysPopupController>("YouNeedMoreKeys", PopupMode::Default);
}

void YouNeedMoreKeysPopupController::OnCreated()
{
    ShopItemsPopupController::OnCreated();
    ShowOffers(shop->Offers({&GameContext::BingoConfig->Get<ShopConfig>().YouNeedMoreKeys}));
}

// ---- Extra time

Ref<YouNeedMoreExtraTimePopupController> ShowYouNeedMoreExtraTimePopup(int rewardValue)
{
    return PopupsManager::Instance()->Open<YouNeedMoreExtraTimePopupController>("YouNeedMoreExtraTime", PopupMode::Default, [&](auto& popup) { popup.Initialize(rewardValue); });
}

void YouNeedMoreExtraTimePopupController::OnCreated()
{
    constexpr float Apart = 530;
    ShopItemsPopupController::OnCreated();
    auto offers = shop->Offers({&GameContext::BingoConfig->Get<ShopConfig>().YouNeedMoreExtraTime});
    if(!offers.empty()) ShowOffers({offers.front()});
    shopCard->SetActive(!offers.empty());
    adCard->SetActive(OffersManager::Instance()->CanShowOffer(ScenarioLocation::FreeExtraTimePopup));
    vipCard->SetActive(VIPManager::Instance()->IsGameSupportVIP());

    std::vector<Ref<SceneObject>> cards{adCard, shopCard, vipCard};
    std::erase_if(cards, [](auto& card) { return !card->IsActiveSelf(); });
    for(std::size_t i = 0; i < cards.size(); ++i) cards[i]->SetPosition({(float(i) - float(cards.size() - 1) / 2) * Apart, cards[i]->Position().y});
}

void YouNeedMoreExtraTimePopupController::Initialize(int rewardValue)
{
    adReward = rewardValue;
    adRewardLabel->SetText(std::to_string(adReward));
}

Task<> YouNeedMoreExtraTimePopupController::WatchAd()
{
    if(!co_await Under(DestroyToken(), OffersManager::Instance()->ShowOfferAsync(ScenarioLocation::FreeExtraTimePopup))) co_return;
    auto reward = RewardUtility::GetReward(RewardUtility::ExtraTime, adReward);
    GameLogicAdapter::AddReward(reward, TransactionContext::FreeTimes, false, false);
    auto thanks = ShowThankYouForWatchingAdPopup(reward);
    if(thanks) co_await WaitStartHidingEventAsync(Held(thanks.Get()));
    HideInternal(false);
}

void YouNeedMoreExtraTimePopupController::OnVipClick() { ShowVIPOffer(); }

}
