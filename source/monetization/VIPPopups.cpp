#include "monetization/VIPPopups.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "engine/Class.h"
#include "model/Player.h"
#include "monetization/OffersManager.h"
#include "monetization/PaymentManager.h"
#include "monetization/ShopConfig.h"
#include "ui/MessagePopup.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(VIPOfferPopupController);

Ref<VIPOfferPopupController> ShowVIPOffer() { return PopupsManager::Instance()->Open<VIPOfferPopupController>("VIPOffer", PopupMode::Unique); }

void OfferVIPClub()
{
    if(!OffersManager::Instance()->EnterToOfferLocation(ScenarioLocation::VIP)) ShowVIPOffer();
}

// ---- The invitation

void VIPOfferPopupController::OnCreated()
{
    for(auto& item : GameContext::BingoConfig->Get<ShopConfig>().ShopFor(Player::Instance()->Statistic().PurchaseCount).subscriptions) offers.push_back(ShopOffer::Read(item));
    for(std::size_t i = 0; i < buttons.size(); ++i) {
        buttons[i]->SetActive(i < offers.size());
        if(i >= offers.size()) continue;
        titles[i]->SetText(offers[i].title);
        prices[i]->SetText(PaymentManager::Instance()->GetProductPriceById(offers[i].product));
    }
}

void VIPOfferPopupController::OnJoinClick()
{
    auto clicked = std::size_t(std::ranges::find(buttons, Button::Executing(), &Ref<Button>::Get) - buttons.begin());
    if(clicked < offers.size() && !std::exchange(isBuying, true)) Join(offers[clicked]).Forget();
}

Task<> VIPOfferPopupController::Join(ShopOffer offer)
{
    auto wish = TransactionData::Of(offer.product, offer.title, offer.reward, PurchaseSource::Offer, {{"Title", offer.title}});
    if(co_await PaymentManager::Instance()->Purchase(wish, DestroyToken()) == PurchaseOutcome::Delivered) HideInternal(false);
    isBuying = false;
}

// ---- Welcome

Ref<MessagePopupController> ShowWelcomeToVipClub(std::int64_t bonus)
{
    auto text = bonus > 0 ? fmt::format("The golden rooms are open for you, and {} power-ups are yours.", bonus) : "The golden rooms are open for you.";
    return PopupsManager::Instance()->Open<MessagePopupController>("WelcomeToTheVIPClub", PopupMode::Unique, [&](auto& popup) { popup.Initialize("Welcome!", text, "Thank you"); });
}

}
