#pragma once
#include "engine/Toggle.h"
#include "monetization/ShopItemsPopup.h"
#include "monetization/ShopTab.h"

namespace bingo {

class ShopPowerupsView;
class ShopStrip;

// What sells best: a few items, and the way to all others. Every door into the shop leads here.
class ShopBestSellersPopupController : public ShopItemsPopupController {
public:
    void Initialize(ShopTab tab, SpecialShopPlaces place); // what the player came for
    void OnMoreOffersClick();

protected:
    void OnCreated() override;

private:
    Ref<SceneObject> notificationIcon; // the day's gift waits in the shop
    ShopTab shopTab = ShopTab::Coins;
    SpecialShopPlaces specialShopPlace = SpecialShopPlaces::None;

    BOOST_DESCRIBE_CLASS(ShopBestSellersPopupController, (ShopItemsPopupController), (OnMoreOffersClick), (), (notificationIcon))
};
Ref<ShopBestSellersPopupController> ShowShopBestSellersPopup(ShopTab tab, SpecialShopPlaces place = SpecialShopPlaces::None);

// All that is for sale, on one long strip.
class ShopPopupController : public ShopItemsPopupController {
public:
    void Setup(ShopTab tab, PurchaseSource source);
    void OnDisappearAnimationFinished() override;

protected:
    void OnCreated() override;
    void OnCloseClicked() override;

private:
    Ref<ShopPowerupsView> stock;
    Ref<Label> title;
    Ref<ShopStrip> strip;
    bool isInitialized = false, isLeft = false; // left by the player, who may now be offered something

    BOOST_DESCRIBE_CLASS(ShopPopupController, (ShopItemsPopupController), (), (), (stock, title, strip))
};
Ref<ShopPopupController> ShowShopPopup(ShopTab tab, SpecialShopPlaces place); // the open one moves to that tab

PurchaseSource GetPurchaseSource(SpecialShopPlaces place); // of purchases in the shop, if it is opened here and now

// A button that opens the shop at a shelf. If the shop is open already, it moves there.
class ShopDoor : public Component {
public:
    void OnShopClick();

private:
    ShopTab tab = ShopTab::Coins;
    SpecialShopPlaces place = SpecialShopPlaces::None;
    BOOST_DESCRIBE_CLASS(ShopDoor, (Component), (OnShopClick), (), (tab, place))
};

}
