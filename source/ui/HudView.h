#pragma once
#include "engine/ProgressBar.h"
#include "model/PlayerField.h"
#include "ui/LabelHelpers.h"

namespace bingo {

using namespace engine;

class Player;
class PowerupViewWithTimer;

// What the player owns, along the upper edge. A balance that changes is counted up or down.
class HudView : public Component {
protected:
    void OnFirstFrame() override;
    virtual void Read(); // the player's profile, when it has changed

    Ref<Player> player;
    Optional<PowerupViewWithTimer> x2XPView; // how long he still learns twice as much

private:
    void OnPlayerChanged(const PlayerFields&, bool) { Read(); }

    Ref<CountingLabel> coins, bingos, keys;
    Ref<Label> level, experience;
    Ref<ProgressBar> progress;

    BOOST_DESCRIBE_CLASS(HudView, (Component), (), (x2XPView), (coins, bingos, keys, level, experience, progress))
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
