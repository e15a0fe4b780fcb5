#pragma once
#include "core/Price.h"
#include "core/RewardDictionary.h"
#include "core/RewardItems.h"
#include "core/XPMode.h"
#include "engine/Label.h"
#include "engine/Sprite.h"

namespace bingo {

using namespace engine;

// An amount of one kind of reward.
struct RewardPart {
    EntityType Type;
    int Amount;
    bool IsTimed() const; // the amount is in seconds
};
std::vector<RewardPart> PartsOf(const RewardItems& reward); // the most important one first

// Shows the icon of a reward. It stands on the object of the sprite.
class RewardIcons : public Component {
public:
    void Show(EntityType type, XPMode mode = XPMode::Classic); // hidden for what has no icon
    std::string EnableIcon(const RewardItems& reward); // shows the first part and returns its amount as text

    BOOST_DESCRIBE_CLASS(RewardIcons, (Component), (), (), ())
};

// A reward with all its parts side by side, each an icon and an amount. It shrinks as a whole when it would be too wide.
// With a second view, `rest`, only the main part stays here if the reward names one or the parts need too much room.
// The template decides what the parts look like: widgets/reward_tile for the big moment, widgets/reward_small in a line.
class RewardView : public Component {
public:
    void Initialize(const RewardItems& reward);
    // Shows amounts only: frames, stickers and other things have views of their own.
    void Initialize(const RewardDictionary& reward, int multiplier = 1);
    const std::vector<RewardPart>& Parts() const { return parts; }
    const std::vector<Ref<SceneObject>>& Items() const { return items; } // the objects that show the parts

private:
    void Show(std::vector<RewardPart> shown, bool hasMain); // the main one first

    Template<> item;
    Optional<RewardView> rest;
    Vector2 apart{300, 0};
    float maxWidth = 0; // 0: no limit
    int perLine = 0;    // 0: all of them
    float linesApart = 0;
    std::vector<RewardPart> parts;
    std::vector<Ref<SceneObject>> items;
    BOOST_DESCRIBE_CLASS(RewardView, (Component), (), (), (item, rest, apart, maxWidth, perLine, linesApart))
};

}
