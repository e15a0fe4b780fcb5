#pragma once
#include "engine/ProgressBar.h"
#include "round_ui/PowerUpUIController.h"

namespace bingo {

// A bar fills with the daubs, and another one runs out while it cools down.
class PowerUpUIControllerOrlenta : public PowerUpUIController {
protected:
    void SetProgress(float value, ProgressState state) override;

private:
    Ref<ProgressBar> activeProgressBar, cooldownProgressBar;

    BOOST_DESCRIBE_CLASS(PowerUpUIControllerOrlenta, (PowerUpUIController), (), (), (activeProgressBar, cooldownProgressBar))
};

}
