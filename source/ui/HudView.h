#pragma once
#include "engine/ProgressBar.h"
#include "model/PlayerField.h"
#include "ui/LabelHelpers.h"

namespace bingo {

using namespace engine;

class Player;

// What the player owns, along the upper edge. A balance that changes is counted up or down.
class HudView : public Component {
protected:
    void OnFirstFrame() override;
    virtual void Read(); // the player's profile, when it has changed

    Ref<Player> player;

private:
    void OnPlayerChanged(const PlayerFields&, bool) { Read(); }

    Ref<CountingLabel> coins, bingos, keys;
    Ref<Label> level, experience;
    Ref<ProgressBar> progress;

    BOOST_DESCRIBE_CLASS(HudView, (Component), (), (), (coins, bingos, keys, level, experience, progress))
};

}
