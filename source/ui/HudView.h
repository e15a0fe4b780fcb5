#pragma once
#include "engine/ProgressBar.h"
#include "model/PlayerField.h"
#include "ui/LabelHelpers.h"

namespace bingo {

using namespace engine;

class Player;
class PowerupViewWithTimer;

// The player's balances along the upper edge, and a sign when the shop's free gift is ready. A changed balance counts up or down.
class HudView : public Component {
protected:
    void OnFirstFrame() override;
    virtual void Read(); // called when the player's profile has changed

    Ref<Player> player;
    Optional<PowerupViewWithTimer> x2XPView; // how long double experience still runs

private:
    void OnPlayerChanged(const PlayerFields&, bool) { Read(); }
    void CheckGift();
    Routine WaitForGift(double seconds);

    Ref<CountingLabel> coins, bingos, keys;
    Ref<Label> level, experience;
    Ref<ProgressBar> progress;
    Optional<SceneObject> notificationIcon;
    RoutineHandle giftRoutine;

    BOOST_DESCRIBE_CLASS(HudView, (Component), (), (x2XPView), (coins, bingos, keys, level, experience, progress, notificationIcon))
};

// The VIP rooms have levels of their own, so the progress bar looks different there.
class VIPLook : public Component {
protected:
    void OnFirstFrame() override;

private:
    std::string vipPicture;
    BOOST_DESCRIBE_CLASS(VIPLook, (Component), (), (), (vipPicture))
};

}
