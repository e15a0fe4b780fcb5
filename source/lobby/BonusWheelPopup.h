#pragma once
#include "core/RewardItems.h"
#include "engine/Button.h"
#include "engine/Figure.h"
#include "ui/PopupController.h"

namespace bingo {

class RewardView;

// The wheel of fortune, once a day. It winds up, races, and comes to rest; what lies under its pointer then is the player's
// at once.
class BonusWheelPopupController : public AnimatedPopupController {
public:
    static constexpr int SectorsCount = 12;
    static constexpr float SectorAngle = 360.f / SectorsCount;

    void Initialize(const std::vector<RewardItems>& sectorRewards);
    bool RewardWasCollected() const { return isWon; }
    void OnSpinClick();
    void OnCollectClick() { HideInternal(true); }
    void OnCollectX2Click() { CollectX2().Forget(); }

protected:
    void OnCloseClicked() override; // not while it turns

private:
    struct RotationSettings {
        float stretchingDuration = 0.7f, stretchingSpeed = 40; // it is drawn back first
        float maxSpeed = 540;                                  // degrees a second
        float minSkipDuration = 0.9f, maxSkipDuration = 1.8f;  // at that speed
        int minDragSectorsCount = 13, maxDragSectorsCount = 19; // that it passes while it slows down
    };
    Routine Spin();
    void TurnBy(float degrees);
    void Win();
    Task<> CollectX2(); // once

    RotationSettings animationSettings;
    Ref<SceneObject> sectorsGroup, pointer, spinButton, collectButton, collectX2Button, invitation, prize;
    Ref<RewardView> rewardView;
    Ref<Figure> owl;
    Template<> sector;
    std::vector<Ref<SceneObject>> prizes; // they stay upright
    std::vector<RewardItems> rewards;
    RewardItems won;
    bool isSpinning = false, isWon = false;

    BOOST_DESCRIBE_CLASS(BonusWheelPopupController, (AnimatedPopupController), (OnSpinClick, OnCollectClick, OnCollectX2Click), (),
        (sectorsGroup, pointer, spinButton, collectButton, collectX2Button, invitation, prize, rewardView, owl, sector))
};
Ref<BonusWheelPopupController> ShowBonusWheelPopup(const Mould& loaded = {});

}
