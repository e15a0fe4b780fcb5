#pragma once
#include "core/GameEvents.h"
#include "engine/Button.h"
#include "engine/ProgressBar.h"
#include "ui/PopupController.h"
#include "ui/RewardViews.h"

namespace bingo {

class Player;

// A room's festival. It has several steps, each with a number of bingos to win and a prize to collect.
class SpecialBonusPopupController : public AnimatedPopupController {
public:
    void Setup(const GameEvent& gameEvent, const std::vector<int>& roundProgress); // counts up the last round's bingos
    void Show() override;
    void OnExchangeClick(); // only works when the step is complete

private:
    void ShowStep();
    void ShowCounter(std::size_t index, int progress);
    Routine CountUp();
    Routine CollectBonus();

    float animationDelay = 0.8f, timeBetweenAnimations = 0.4f; // seconds
    Ref<Label> title, stepLabel;
    Ref<SceneObject> counters, front;
    Ref<RewardView> rewardView;
    Ref<Button> exchangeButton;
    Template<> counter, effect;

    Ref<Player> player;
    GameEvent gameEvent;
    std::vector<int> roundProgress;
    std::vector<std::string> loots; // one for each counter
    std::vector<Ref<SceneObject>> shown;
    bool isAnimated = false;
    BOOST_DESCRIBE_CLASS(SpecialBonusPopupController, (AnimatedPopupController), (OnExchangeClick), (), (animationDelay, timeBetweenAnimations, title,
        stepLabel, counters, front, rewardView, exchangeButton, counter, effect))
};
Ref<SpecialBonusPopupController> ShowSpecialBonusPopup(const GameEvent& gameEvent, const std::vector<int>& roundProgress, PopupMode mode);

}
