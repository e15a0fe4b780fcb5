#pragma once
#include "engine/Label.h"
#include "ui/PopupController.h"

namespace bingo {

// A word across the screen that disappears by itself: "Ready?", "Go!", "Round over".
class CuePopupController : public AnimatedPopupController {
public:
    CuePopupController() { leavesBackKey = true; }
    void Initialize(const std::string& text, const std::string& voice, float seconds);
    void Show() override;

private:
    Routine Leave();
    Ref<Label> label;
    std::string voice;
    float seconds = 1;
    BOOST_DESCRIBE_CLASS(CuePopupController, (AnimatedPopupController), (), (), (label))
};
Ref<CuePopupController> ShowReadyPopup(float duration);
Ref<CuePopupController> ShowGoMessagePopup(float duration);
Ref<CuePopupController> ShowDoubleXpMessagePopup(float duration, int multiplier);
Ref<CuePopupController> ShowDoublePayoutMessagePopup(float duration, int multiplier);
Ref<CuePopupController> ShowExtraTimeMessage();
Ref<CuePopupController> ShowRoundOverPopup(float duration);

// Tells the player, beside the power-up's button, that no cell is free for it. He can go on playing meanwhile.
class CantUseBoosterController : public AnimatedPopupController {
public:
    void Setup(const SceneObject& powerUp) { alertRootObject->SetWorldPosition(powerUp.WorldPosition()); }

private:
    Ref<SceneObject> alertRootObject;
    BOOST_DESCRIBE_CLASS(CantUseBoosterController, (AnimatedPopupController), (), (), (alertRootObject))
};
Ref<CantUseBoosterController> ShowCantUseBoosterPopup(const SceneObject& powerUp);

}
