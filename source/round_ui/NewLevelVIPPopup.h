#pragma once
#include "monetization/ShopConfig.h"
#include "round_ui/NewLevelPopup.h"

namespace bingo {

class FortuneWheel;

// Shows a new level in the VIP club, with a wheel that multiplies its reward. One sector opens the gift shop instead.
class NewLevelVIPPopupController : public NewLevelPopupController {
public:
    void Initialize(const RewardItems& reward, int oldPlayerLevel) override;
    bool LeadsAway() const override { return isBonus; }
    void OnGetYourBonusClick();
    void OnSpinClick();
    void OnCollectClick();
    void OnCloseClicked() override; // leads to the wheel first; does nothing while that turns

private:
    void OnWheelStopped() { giftShopSign->SetActive(isBonus); }

    std::vector<Sector> sectors;
    int prevPlayerLevel = 0;
    bool isBonus = false;
    Ref<SceneObject> news, giftShopSign;
    Ref<FortuneWheel> wheel;
    BOOST_DESCRIBE_CLASS(NewLevelVIPPopupController, (NewLevelPopupController), (OnGetYourBonusClick, OnSpinClick, OnCollectClick), (),
        (news, giftShopSign, wheel))
};

}
