#pragma once
#include "monetization/ShopConfig.h"
#include "round_ui/NewLevelPopup.h"

namespace bingo {

class FortuneWheel;

// A new level in the VIP club: what it brings, and a wheel that makes it more.
class NewLevelVIPPopupController : public NewLevelPopupController {
public:
    void Initialize(const RewardItems& reward) override;
    void OnGetYourBonusClick();
    void OnSpinClick();
    void OnCollectClick() { HideInternal(true); }
    void OnCloseClicked() override; // not while the wheel turns

private:
    std::vector<Sector> sectors;
    Ref<SceneObject> news;
    Ref<FortuneWheel> wheel;
    BOOST_DESCRIBE_CLASS(NewLevelVIPPopupController, (NewLevelPopupController), (OnGetYourBonusClick, OnSpinClick, OnCollectClick), (), (news, wheel))
};

}
