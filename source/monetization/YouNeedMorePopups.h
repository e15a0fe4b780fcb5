#pragma once
#include "engine/Button.h"
#include "monetization/ShopItemsPopup.h"

namespace bingo {

// The cards cost more than the player has: he gets chips, or plays one card for nothing.
class YouNeedMoreBingoChipsPopupController : public AnimatedPopupController {
public:
    bool FreeCard = false; // his answer

    void OnPlayFreeClick();
    void OnShopClick();

private:
    BOOST_DESCRIBE_CLASS(YouNeedMoreBingoChipsPopupController, (AnimatedPopupController), (OnPlayFreeClick, OnShopClick), (), ())
};
Ref<YouNeedMoreBingoChipsPopupController> ShowYouNeedMoreBingoChipsPopup();

// A room costs more keys than he has.
class YouNeedMoreKeysPopupController : public ShopItemsPopupController {
protected:
    void OnCreated() override;
    void OnPurchased() override { HideInternal(true); }

private:
    BOOST_DESCRIBE_CLASS(YouNeedMoreKeysPopupController, (ShopItemsPopupController), (), (), ())
};
Ref<YouNeedMoreKeysPopupController> ShowYouNeedMoreKeysPopup();

// A round is over, and he has no extra time to go on: he looks at a poster for it, buys some, or joins the club, where it has no end.
class YouNeedMoreExtraTimePopupController : public ShopItemsPopupController {
public:
    void Initialize(int rewardValue); // for the poster
    void OnAdClick() { WatchAd().Forget(); }
    void OnVipClick();

protected:
    void OnCreated() override;
    void OnPurchased() override { HideInternal(false); }

private:
    Task<> WatchAd();

    int adReward = 0;
    Ref<Label> adRewardLabel;
    Ref<SceneObject> adCard, shopCard, vipCard;
    BOOST_DESCRIBE_CLASS(YouNeedMoreExtraTimePopupController, (ShopItemsPopupController), (OnAdClick, OnVipClick), (), (adRewardLabel, adCard, shopCard, vipCard))
};
Ref<YouNeedMoreExtraTimePopupController> ShowYouNeedMoreExtraTimePopup(int rewardValue);

}
