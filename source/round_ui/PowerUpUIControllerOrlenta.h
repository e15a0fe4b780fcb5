#pragma once
#include "engine/ProgressBar.h"
#include "round_ui/PowerUpUIController.h"

namespace bingo {

// The other edition's power-up button, with one bar for the charge and one for the cooldown.
class PowerUpUIControllerOrlenta : public PowerUpUIController {
protected:
    void SetProgress(float value, ProgressState state) override;

private:
    Ref<ProgressBar> activeProgressBar, cooldownProgressBar;

    BOOST_DESCRIBE_CLASS(PowerUpUIControllerOrlenta, (PowerUpUIController), (), (), (activeProgressBar, cooldownProgressBar))
};

}
