#pragma once
#include "core/Price.h"
#include "engine/Animator.h"
#include "engine/Grid.h"
#include "engine/ProgressBar.h"
#include "ui/LabelHelpers.h"
#include "ui/RewardViews.h"

namespace bingo {

using namespace engine;

class Player;
struct Reward;

// One of the player's balances. It begins without what he has just won, and counts up when the reward lands.
class RewardCounter : public Component {
public:
    EntityType Type() const { return type; }
    void Begin(int toLand); // toLand is in the player's balance already, but not shown yet
    void Land(int count);
    Vector3 Target() const { return icon->Owner().WorldPosition(); }

private:
    void ShowBalance();

    EntityType type = EntityType::money;
    Ref<CountingLabel> amount;
    Ref<Label> gain;
    Ref<Animator> icon;
    std::int64_t balance = 0;
    int landed = 0;
    BOOST_DESCRIBE_CLASS(RewardCounter, (Component), (), (), (type, amount, gain, icon))
};

// A few pieces of a reward that fly to its counter.
struct RewardFlight {
    // The flight of the first piece, and the delay of each further one.
    static constexpr float Seconds = 0.6f, BetweenPieces = 0.045f;
    static std::vector<Ref<SceneObject>> Begin(const Mould& piece, Ref<SceneObject> parent, const Reward& reward, Vector3 from, Vector3 to);
    static const char* LandingSound(EntityType type);
};

// The player's balances at the top of a window that gives a reward. Each part of the reward flies up to its balance.
class RewardCounters : public Component {
public:
    // All of it flies from the source. Without one, each part flies from where it is shown.
    void Pay(const RewardView& prize, Ref<SceneObject> source = {});

private:
    Routine Fly(RewardPart part, Ref<SceneObject> from, float delay);

    std::vector<Ref<RewardCounter>> counters;
    Optional<Grid> row; // where there is little room: only the counters that change, in a row
    Ref<SceneObject> front;
    Template<> piece, landing;
    BOOST_DESCRIBE_CLASS(RewardCounters, (Component), (), (), (counters, row, front, piece, landing))
};

// The level and the way to the next one. A new level begins with an empty bar.
class XPCounterView : public Component {
public:
    void Begin(int toLand); // toLand is in the player's experience already, but not shown yet
    void Land(int count);
    Vector3 Target() const { return star->Owner().WorldPosition(); }

protected:
    void LateUpdate() override;

private:
    float Read(); // how full the bar should be

    Ref<Label> level, experience, gain;
    Ref<ProgressBar> progress;
    Ref<Animator> star;
    Ref<Player> player;
    int toLand = 0, landed = 0, shownLevel = 0;
    float wanted = 0;
    BOOST_DESCRIBE_CLASS(XPCounterView, (Component), (), (), (level, experience, gain, progress, star))
};

}
