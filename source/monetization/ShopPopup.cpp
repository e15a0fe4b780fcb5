#include "monetization/ShopPopup.h"
#include "core/AudioManager.h"
#include "engine/Button.h"
#include "engine/Class.h"
#include "engine/Screen.h"
#include "model/Player.h"
#include "ui/FitToScreen.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(ShopBestSellersPopupController);
REGISTER(ShopDoor);

Ref<ShopBestSellersPopupController> ShowShopBestSellersPopup(ShopTab tab)
{
    auto popup = PopupsManager::Instance()->Open<ShopBestSellersPopupController>("ShopBestSellers", PopupMode::Unique);
    if(popup) popup->ShowTab(tab);
    return popup;
}

void ShopDoor::OnShopClick() { ShowShopBestSellersPopup(tab); }

void ShopBestSellersPopupController::OnCreated()
{
    ShopItemsPopupController::OnCreated();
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
    ShowOffers(shop->Offers(tab));
}

void ShopBestSellersPopupController::OnPurchased()
{
    if(Player::Instance()->Statistic().PurchaseCount == 1) ShowTab(shownTab); // the welcome is over, the shelves hold other things now
}

}
