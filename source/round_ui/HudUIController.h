#pragma once
#include "engine/Animator.h"
#include "engine/Button.h"
#include "ui/HudView.h"

namespace bingo {

class DaubsTimerController;
class PowerupView;
class PowerupViewWithTimer;

// The bar at the top of a room. Between the rounds, it shows what the player owns. The timers of his
// boosters also stay beside the cards during a round.
class HudUIController : public HudView {
public:
    void Show(bool showShopButton);
    void Hide();
    void SetCompact(bool value); // moves the timers away from the cards
    void OnPowerupsClick();

protected:
    void OnFirstFrame() override;
    void Read() override;

private:
    void Arrange();

    Ref<Animator> bar;
    Ref<Label> powerups;
    Ref<SceneObject> shopButton;
    Ref<PowerupViewWithTimer> x2PuzzleView;
    Ref<PowerupView> extraTimeView, magicBallsView;
    Ref<DaubsTimerController> daubsTimer;
    bool isCompact = false, isBetweenRounds = false;

    BOOST_DESCRIBE_CLASS(HudUIController, (HudView), (OnPowerupsClick), (),
        (bar, powerups, shopButton, x2PuzzleView, extraTimeView, magicBallsView, daubsTimer))
};

}
