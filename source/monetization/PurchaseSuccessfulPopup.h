#pragma once
#include "core/RewardDictionary.h"
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "model/StickerShop.h"
#include "ui/PopupController.h"

namespace bingo {

class AvatarPicture;
class FortuneWheel;
class RewardView;

// One thing, shown large: a pile of coins, a frame, the power of a card.
class SingleRewardView : public Component {
public:
    void Initialize(const RewardDictionary& reward, const boost::json::object& context); // the context may name the "Icon"

private:
    Ref<Sprite> icon;
    Ref<AvatarPicture> frame;
    Ref<Label> label;
    BOOST_DESCRIBE_CLASS(SingleRewardView, (Component), (), (), (icon, frame, label))
};

// What the player gets on top of a purchase: a share of it, which a small wheel will show, and a pack of stickers. Both are his
// before he sees them.
struct PurchaseBonus {
    PurchaseBonus(const RewardDictionary& reward, const std::string& product); // without a product there is no wheel

    int sector = -1; // where the wheel will stop; -1: there is no wheel
    RewardItems share;
    UnseenPrize unseen;
    std::optional<OpenedStickerPack> stickerPack;
};

// Shows the player what he has bought.
class PurchaseSuccessfulPopupController : public AnimatedPopupController {
public:
    void Setup(const RewardDictionary& reward, const boost::json::object& context, PurchaseBonus bonus);
    void OnContinueClick();
    void OnSpinClick();
    void OnCollectClick();

protected:
    void OnCloseClicked() override; // not while the wheel turns

private:
    void ShowWheel();
    void OnWheelStopped() { bonus->unseen.Show(); }
    Task<> CollectAndHide();

    Ref<SceneObject> purchase;
    Ref<FortuneWheel> wheel;
    Ref<RewardView> rewardView;
    Ref<SingleRewardView> singleView;
    std::optional<PurchaseBonus> bonus;
    bool isCollected = false;

    BOOST_DESCRIBE_CLASS(PurchaseSuccessfulPopupController, (AnimatedPopupController), (OnContinueClick, OnSpinClick, OnCollectClick), (),
        (purchase, wheel, rewardView, singleView))
};
// Called in the step that hands over the purchase, so that the bonus is saved with it.
Ref<PurchaseSuccessfulPopupController> ShowPurchaseSuccessfulPopup(const RewardDictionary& reward, const std::string& product,
    const boost::json::object& context = {});
// Can come later. The name is "PurchaseSuccessful", or "PurchaseRestored" for what the player had bought before.
Ref<PurchaseSuccessfulPopupController> ShowPurchasePopup(const std::string& name, const RewardDictionary& reward,
    const boost::json::object& context, PurchaseBonus bonus);

}
