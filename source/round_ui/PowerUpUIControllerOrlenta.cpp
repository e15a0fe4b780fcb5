/*
 * Shows progress on two bars instead of bulbs: the bar of the current state gets the value, the
 * other is emptied.
 */
#include "round_ui/PowerUpUIControllerOrlenta.h"
#include "engine/Class.h"

namespace bingo {

REGISTER(PowerUpUIControllerOrlenta);

void PowerUpUIControllerOrlenta::SetProgress(float value, ProgressState state)
{
    activeProgressBar->SetValue(state == ProgressState::Active ? value : 0);
    cooldownProgressBar->SetValue(state == ProgressState::Cooldown ? value : 0);
}

}
