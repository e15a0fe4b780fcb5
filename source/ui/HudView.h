#pragma once
#include "engine/ProgressBar.h"
#include "model/PlayerField.h"
#include "ui/LabelHelpers.h"

namespace bingo {

using namespace engine;

class Player;
class PowerupViewWithTimer;

// What the player owns, along the upper edge, and that the shop's free gift waits. A balance that changes is counted up or down.
class HudView : public Component {
protected:
    void OnFirstFrame() override;
    virtual void Read(); // the player's profile, when it has changed

    Ref<Player> player;
    Optional<PowerupViewWithTimer> x2XPView; // how long he still learns twice as much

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

// The VIP rooms have levels of their own: there the way to the next one has another look.
class VIPLook : public Component {
protected:
    void OnFirstFrame() override;

private:
    std::string vipPicture;
    BOOST_DESCRIBE_CLASS(VIPLook, (Component), (), (), (vipPicture))
};

}
