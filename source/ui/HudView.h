#pragma once
#include "core/Price.h"
#include "core/RewardItems.h"
#include "engine/Label.h"
#include "engine/ProgressBar.h"
#include "engine/Template.h"
#include "model/PlayerField.h"

namespace bingo {

using namespace engine;

class Player;

// What the player owns, along the upper edge. A balance that changes is counted up or down.
class HudView : public Component {
public:
    // What is still to fly here: it is the player's already, but the counters show it only once it has landed.
    void HoldBack(const RewardItems& reward);
    void Land(EntityType type);
    Ref<SceneObject> CounterOf(EntityType type) const; // nothing for what has no counter

protected:
    void OnFirstFrame() override;
    void LateUpdate() override;
    virtual void Read(); // the player's profile, when it has changed

    Ref<Player> player;

private:
    struct Counter {
        Ref<Label> label;
        std::int64_t target = 0, held = 0;
        std::optional<double> shown;
        void Show(double step);
    };
    void OnPlayerChanged(const PlayerFields&, bool) { Read(); }
    Counter* Find(EntityType type);

    Ref<Label> coins, bingos, keys, level, experience;
    Ref<ProgressBar> progress;
    std::map<EntityType, Counter> counters;

    BOOST_DESCRIBE_CLASS(HudView, (Component), (), (), (coins, bingos, keys, level, experience, progress))
};

}
