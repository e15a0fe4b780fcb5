#pragma once
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "monetization/ActionsFactory.h"
#include "monetization/ShopOffer.h"
#include "ui/PopupController.h"
#include <climits>

namespace bingo {

// One item on a shelf. Its look follows from what it brings. The configuration says which actions it has.
class ShopOfferView : public Component {
public:
    void Initialize(const ShopOffer& offer);
    static void PutTogether(Sprite& unit, Label& amount); // centres both, whatever the length of the text

private:
    bool glowsWhenBest = true; // the best offer has another background
    Ref<Sprite> pile, unit, coin;
    Ref<Label> amount, title, bonus, price;
    Ref<SceneObject> saleTag, bestTag, oldPrice, loading;

    BOOST_DESCRIBE_CLASS(ShopOfferView, (Component), (), (), (glowsWhenBest, pile, unit, coin, amount, title, bonus, price, saleTag,
        bestTag, oldPrice, loading))
};

// A popup with things for sale, and all that happens when the player takes one.
class ShopItemsPopupController : public AnimatedPopupController {
protected:
    void SetSource(PurchaseSource source); // from where the player buys
    Ref<SceneObject> AddItem(const ShopItemData& item, Ref<SceneObject> parent); // null if there is nothing to show
    void ShowItems(const std::vector<ShopItemData>& items, int most = INT_MAX); // in rows of three
    virtual void OnPurchase(OfferActionEventArgs result); // also for coins
    static Ref<AnimatedPopupController> ShowThanks(const OfferActionEventArgs& result);

    Ref<SceneObject> offers;

private:
    void OnProcessed(const OfferActionEventArgs& result);
    Task<> LoadItem(ShopItemData item, Ref<SceneObject> place);
    void AddActions(Ref<SceneObject> view, const ShopItemData& item);

    Template<ShopOfferView> offer;
    Vector2 apart; // from item to item, and from row to row
    ActionsFactory factory;

    BOOST_DESCRIBE_CLASS(ShopItemsPopupController, (AnimatedPopupController), (), (offers), (offer, apart))
};

}
