#pragma once
#include "core/Price.h"
#include "core/RewardDictionary.h"
#include "core/RewardItems.h"
#include "core/XPMode.h"
#include "engine/Label.h"
#include "engine/Sprite.h"

namespace bingo {

using namespace engine;

// So much of one kind of thing that can be won.
struct RewardPart {
    EntityType Type;
    int Amount;
    bool IsTimed() const; // its amount are seconds
};
std::vector<RewardPart> PartsOf(const RewardItems& reward); // what matters most comes first

// The icon of what can be won, on the object of its sprite.
class RewardIcons : public Component {
public:
    void Show(EntityType type, XPMode mode = XPMode::Classic); // hidden for what has no icon
    std::string EnableIcon(const RewardItems& reward); // of its first part; what comes back says how much of it there is

    BOOST_DESCRIBE_CLASS(RewardIcons, (Component), (), (), ())
};

// A reward with all its parts side by side, each an icon and an amount. What would be too wide gets smaller as a whole. With a second
// view for the rest only the main part stays, also when the reward names one. What the parts look like, its template says:
// widgets/reward_tile for the big moment, widgets/reward_small in a line.
class RewardView : public Component {
public:
    void Initialize(const RewardItems& reward);
    void Initialize(const RewardDictionary& reward, int multiplier = 1); // things, as frames and stickers, have views of their own
    const std::vector<RewardPart>& Parts() const { return parts; }
    const std::vector<Ref<SceneObject>>& Items() const { return items; } // that show them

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
