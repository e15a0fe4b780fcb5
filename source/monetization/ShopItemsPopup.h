#pragma once
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "monetization/Shop.h"
#include "ui/PopupController.h"

namespace bingo {

// One offer on a shelf.
class ShopOfferView : public Component {
public:
    Event<ShopOfferView*> BuyClicked;
    void Initialize(const ShopOffer& offer, const std::string& price);
    void OnBuyClick() { BuyClicked(this); }
    SceneObject& Pile() const { return pile->Owner(); }
    const ShopOffer& Offer() const { return offer; }

private:
    ShopOffer offer;
    bool glowsWhenBest = true; // on a ground of its own
    Ref<Sprite> pile, unit, coin;
    Ref<Label> amount, bonus, price;
    Ref<SceneObject> saleTag, bestTag;

    BOOST_DESCRIBE_CLASS(ShopOfferView, (Component), (OnBuyClick), (), (glowsWhenBest, pile, unit, coin, amount, bonus, price, saleTag, bestTag))
};

// A popup with things for sale, and all that happens when the player takes one.
class ShopItemsPopupController : public AnimatedPopupController {
protected:
    void OnCreated() override { shop = Shop::Open(); }
    void ShowOffers(const std::vector<ShopOffer>& shown);
    virtual void OnPurchased() {} // for real money, and the player has been thanked

    Held<Shop> shop;
    Optional<SceneObject> hud;

private:
    void OnBuyClicked(ShopOfferView* view) { Buy(view).Forget(); }
    Task<> Buy(Ref<ShopOfferView> view);
    Task<> Pay(Ref<ShopOfferView> view);
    Task<> Exchange(Ref<ShopOfferView> view);
    void Thank();
    void Carry(Ref<ShopOfferView> view); // to the counters

    Ref<SceneObject> offers;
    Template<ShopOfferView> offer;
    Vector2 apart; // the next one on the shelf, and the next shelf
    Template<Sprite> flying;
    bool isBuying = false;

    BOOST_DESCRIBE_CLASS(ShopItemsPopupController, (AnimatedPopupController), (), (), (offers, offer, apart, flying, hud))
};

}
