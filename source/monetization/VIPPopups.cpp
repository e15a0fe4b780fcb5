#include "monetization/VIPPopups.h"
#include "engine/Class.h"
#include "ui/MessagePopup.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(VIPOfferPopupController);

Ref<VIPOfferPopupController> ShowVIPOffer() { return PopupsManager::Instance()->Open<VIPOfferPopupController>("VIPOffer", PopupMode::Unique); }

// ---- The invitation

void VIPOfferPopupController::OnCreated()
{
    shop = Shop::Open();
    offers = shop->Offers(ShopTab::Subscriptions);
    for(std::size_t i = 0; i < buttons.size(); ++i) {
        buttons[i]->SetActive(i < offers.size());
        if(i >= offers.size()) continue;
        titles[i]->SetText(offers[i].title);
        prices[i]->SetText(shop->PriceText(offers[i].product));
    }
    notice->SetText(shop->Notice());
}

void VIPOfferPopupController::OnJoinClick()
{
    auto clicked = std::size_t(std::ranges::find(buttons, Button::Executing(), &Ref<Button>::Get) - buttons.begin());
    if(clicked < offers.size() && !std::exchange(isBuying, true)) Join(offers[clicked]).Forget();
}

Task<> VIPOfferPopupController::Join(ShopOffer offer)
{
    Held<VIPOfferPopupController> self(this);
    try { co_await shop->Buy(offer.product); }
    catch(const std::exception& error) {
        LogError("Purchase: {}", error.what());
        ShowStorePurchaseErrorPopup();
    }
    isBuying = false;
}

// ---- Welcome

Ref<MessagePopupController> ShowWelcomeToVipClub(std::int64_t bonus)
{
    auto text = bonus > 0 ? fmt::format("The golden rooms are open for you, and {} power-ups are yours.", bonus) : "The golden rooms are open for you.";
    return PopupsManager::Instance()->Open<MessagePopupController>("WelcomeToTheVIPClub", PopupMode::Unique, [&](auto& popup) { popup.Initialize("Welcome!", text, "Thank you"); });
}

}
