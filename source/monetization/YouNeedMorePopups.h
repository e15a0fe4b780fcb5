#pragma once
#include "engine/Button.h"
#include "monetization/ScenarioLocation.h"
#include "monetization/ShopItemsPopup.h"

namespace bingo {

class PlayerFields;
struct OfferFinishedEventArgs;

// Offers the player what he lacks right now, for money or for watching an advertisement.
class YouNeedMorePopupController : public ShopItemsPopupController {
protected:
    // Adds an advertisement as one more way to it.
    void OfferAd(ScenarioLocation place, const RewardDictionary& reward, const std::string& transactionContext);
    // Places the active cards side by side.
    void SetOutCards(std::vector<Ref<SceneObject>> cards);
    bool HasAd() const { return adCard->IsActiveSelf(); }
    virtual void OnAdWatched(Ref<AnimatedPopupController>) {} // the player has the reward, and is thanked
    void OnAdClick();

    Ref<SceneObject> adCard;

private:
    Routine CheckAd();
    void OnOfferFinished(const OfferFinishedEventArgs& result);
    void ShowAdButton();

    Ref<Label> adRewardLabel;
    Ref<Sprite> adRewardUnit;
    Ref<Button> adButton;
    float cardsApart = 530;
    ScenarioLocation adPlace = ScenarioLocation::FreeBingoChips;
    RewardDictionary adReward;
    std::string adContext;

    BOOST_DESCRIBE_CLASS(YouNeedMorePopupController, (ShopItemsPopupController), (), (adCard), (adRewardLabel, adRewardUnit, adButton, cardsApart))
};

// The cards cost more than the player has. Without an advertisement, he may play one for nothing.
class YouNeedMoreBingoChipsPopupController : public YouNeedMorePopupController {
public:
    bool FreeCard = false; // the player's answer

    void Initialize(int oneCardPrice, int cardsPrice);
    void OnPlayFreeClick();

private:
    void ShowTitle();
    void OnPlayerChanged(const PlayerFields&, bool) { ShowTitle(); }

    int oneCardPrice = 0, cardsPrice = 0;
    Ref<SceneObject> freeCard;
    Ref<Label> title;
    BOOST_DESCRIBE_CLASS(YouNeedMoreBingoChipsPopupController, (YouNeedMorePopupController), (OnPlayFreeClick), (), (freeCard, title))
};
// cardsPrice is for all cards that the player wants.
Ref<YouNeedMoreBingoChipsPopupController> ShowYouNeedMoreBingoChipsPopup(int oneCardPrice, int cardsPrice);

// A room costs more keys than the player has.
class YouNeedMoreKeysPopupController : public ShopItemsPopupController {
protected:
    void OnCreated() override;

private:
    BOOST_DESCRIBE_CLASS(YouNeedMoreKeysPopupController, (ShopItemsPopupController), (), (), ())
};
Ref<YouNeedMoreKeysPopupController> ShowYouNeedMoreKeysPopup();

// A round is over, and the player has no extra time to go on. Members of the club have as much as they want.
class YouNeedMoreExtraTimePopupController : public YouNeedMorePopupController {
public:
    void Initialize(int rewardValue); // for the advertisement
    void OnVipClick();

protected:
    void OnPurchase(OfferActionEventArgs result) override { HideAfter(ShowThanks(result)).Forget(); }
    void OnAdWatched(Ref<AnimatedPopupController> thanks) override { HideAfter(thanks).Forget(); }

private:
    Task<> HideAfter(Ref<AnimatedPopupController> thanks);

    Ref<SceneObject> shopCard, vipCard;
    BOOST_DESCRIBE_CLASS(YouNeedMoreExtraTimePopupController, (YouNeedMorePopupController), (OnVipClick), (), (shopCard, vipCard))
};
Ref<YouNeedMoreExtraTimePopupController> ShowYouNeedMoreExtraTimePopup(int rewardValue);

}
