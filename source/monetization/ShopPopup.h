#pragma once
#include "monetization/ShopItemsPopup.h"

namespace bingo {

class ShopBestSellersPopupController : public ShopItemsPopupController {
public:
    void ShowTab(ShopTab tab);
    void OnTabClick();

protected:
    void OnCreated() override;
    void OnPurchased() override;

private:
    std::vector<Ref<Sprite>> tabs;
    ShopTab shownTab = ShopTab::BestSellers;

    BOOST_DESCRIBE_CLASS(ShopBestSellersPopupController, (ShopItemsPopupController), (OnTabClick), (), (tabs))
};
Ref<ShopBestSellersPopupController> ShowShopBestSellersPopup(ShopTab tab); // the open one turns to that tab

// A button that leads into the shop.
class ShopDoor : public Component {
public:
    void OnShopClick();

private:
    ShopTab tab = ShopTab::BestSellers;
    BOOST_DESCRIBE_CLASS(ShopDoor, (Component), (OnShopClick), (), (tab))
};

}
