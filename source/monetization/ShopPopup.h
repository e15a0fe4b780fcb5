#pragma once
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "monetization/Shop.h"
#include "ui/PopupController.h"

namespace bingo {

// One offer on the shop's shelf.
class ShopOfferView : public Component {
public:
    Event<ShopOfferView*> BuyClicked;
    void Initialize(const ShopOffer& offer, const std::string& price);
    void OnBuyClick() { BuyClicked(this); }
    SceneObject& Pile() const { return pile->Owner(); }
    const ShopOffer& Offer() const { return offer; }

private:
    ShopOffer offer;
    Ref<Sprite> pile, unit, coin;
    Ref<Label> amount, bonus, price;
    Ref<SceneObject> saleTag, bestTag;

    BOOST_DESCRIBE_CLASS(ShopOfferView, (Component), (OnBuyClick), (), (pile, unit, coin, amount, bonus, price, saleTag, bestTag))
};

class ShopBestSellersPopupController : public AnimatedPopupController {
public:
    void ShowTab(ShopTab tab);
    void OnTabClick();

protected:
    void OnCreated() override;

private:
    void OnBuyClicked(ShopOfferView* view) { Buy(view).Forget(); }
    Task<> Buy(Ref<ShopOfferView> view);
    Task<> Pay(Ref<ShopOfferView> view);
    Task<> Exchange(Ref<ShopOfferView> view);
    void ThankFor(Ref<ShopOfferView> view);

    Held<Shop> shop;
    Ref<SceneObject> offers, hud;
    Template<ShopOfferView> offer;
    Template<Sprite> flying; // to its counter
    std::vector<Ref<Sprite>> tabs;
    ShopTab shownTab = ShopTab::BestSellers;
    bool isBuying = false;

    BOOST_DESCRIBE_CLASS(ShopBestSellersPopupController, (AnimatedPopupController), (OnTabClick), (), (offers, hud, offer, flying, tabs))
};

// A button that leads into the shop.
class ShopDoor : public Component {
public:
    void OnShopClick();

private:
    ShopTab tab = ShopTab::BestSellers;
    BOOST_DESCRIBE_CLASS(ShopDoor, (Component), (OnShopClick), (), (tab))
};

}
