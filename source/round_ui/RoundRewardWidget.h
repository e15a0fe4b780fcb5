#pragma once
#include "engine/Animator.h"
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "round/RoundRewardsData.h"
#include <deque>

namespace bingo {

class CardPowerIcon;
class PatternView;

// The source of a reward after a round, such as a bingo or the chests, in the middle of the screen.
// The rewards fly out of it one after the other.
class RoundRewardWidget : public Component {
public:
    void Setup(const RewardData& reward, const Game& game);
    bool HasRewards() const { return !rewards.empty(); }
    Reward TakeReward(); // removes the next one
    void ShowDisappearance();

    bool HasAppeared() const { return hasAppeared; }
    void OnAppearanceAnimationFinish() { hasAppeared = true; }
    void OnDisappearanceAnimationFinish() { Destroy(); }

private:
    void ShowText();

    Optional<Label> text;        // for sources with a number
    Optional<PatternView> patternView;
    Optional<Sprite> cardPower;
    Optional<CardPowerIcon> cards;
    RewardData data;
    std::deque<Reward> rewards;
    bool hasAppeared = false;
    BOOST_DESCRIBE_CLASS(RoundRewardWidget, (Component), (OnAppearanceAnimationFinish, OnDisappearanceAnimationFinish), (),
        (text, patternView, cardPower, cards))
};

}
