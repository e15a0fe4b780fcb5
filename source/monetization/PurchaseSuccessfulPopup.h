#pragma once
#include "core/RewardItems.h"
#include "engine/Figure.h"
#include "engine/Label.h"
#include "ui/PopupController.h"

namespace bingo {

class RewardView;
struct Sector;

// What was bought has arrived. A small wheel adds a share of it, and a pack of stickers comes on top.
class PurchaseSuccessfulPopupController : public AnimatedPopupController {
public:
    void Setup(const RewardItems& reward, const std::string& product); // without a product there is no wheel
    void OnContinueClick();
    void OnSpinClick();
    void OnCollectClick();

protected:
    void OnCreated() override;
    void OnCloseClicked() override; // not while the wheel turns

private:
    bool HasWheel() const;
    void ShowWheel();
    void Win();
    Task<> CollectAndHide();

    Ref<SceneObject> purchase, wheel, disc, spinButton, invitation, prize, front;
    Ref<RewardView> rewardView, bonusView;
    Template<> sector, effect;
    Ref<Figure> owl;
    RewardItems reward, bonus;
    std::string product;
    bool isSpinning = false, isCollected = false;

    BOOST_DESCRIBE_CLASS(PurchaseSuccessfulPopupController, (AnimatedPopupController), (OnContinueClick, OnSpinClick, OnCollectClick), (),
        (purchase, wheel, disc, spinButton, invitation, prize, front, rewardView, bonusView, sector, effect, owl))
};

}
