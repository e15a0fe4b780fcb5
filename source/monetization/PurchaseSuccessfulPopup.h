#pragma once
#include "engine/Template.h"
#include "core/RewardDictionary.h"
#include "model/StickerShop.h"
#include "ui/PopupController.h"

namespace bingo {

class FortuneWheel;
class RewardView;

// What was bought has arrived. A small wheel adds a share of it, and a pack of stickers comes on top. Both are drawn and
// stored when the popup is set up, which has to be in the step that hands over the purchase.
class PurchaseSuccessfulPopupController : public AnimatedPopupController {
public:
    void Setup(const RewardDictionary& reward, const std::string& product); // without a product there is no wheel
    void OnContinueClick();
    void OnSpinClick();
    void OnCollectClick();

protected:
    void OnCloseClicked() override; // not while the wheel turns

private:
    bool HasWheel() const;
    void DrawBonus();
    void ShowWheel();
    void OnWheelStopped() { unseenBonus.Show(); }
    Task<> CollectAndHide();

    Ref<SceneObject> purchase, front;
    Ref<FortuneWheel> wheel;
    Ref<RewardView> rewardView;
    Template<> effect;
    RewardItems reward;
    std::string product;
    int sector = 0; // where the wheel will stop
    RewardItems bonus;
    UnseenPrize unseenBonus;
    std::optional<OpenedStickerPack> stickerPack;
    bool isCollected = false;

    BOOST_DESCRIBE_CLASS(PurchaseSuccessfulPopupController, (AnimatedPopupController), (OnContinueClick, OnSpinClick, OnCollectClick), (),
        (purchase, front, wheel, rewardView, effect))
};
Ref<PurchaseSuccessfulPopupController> ShowPurchaseSuccessfulPopup(const RewardDictionary& reward, const std::string& product);
Ref<PurchaseSuccessfulPopupController> ShowPurchaseRestoredPopup(const RewardDictionary& reward);

}
