#pragma once
#include "ui/PopupController.h"
#include "ui/RewardCounters.h"

namespace bingo {

class Player;

// Shows a new level and its reward, which has already been paid. An advertisement can double it.
class NewLevelPopupController : public AnimatedPopupController {
public:
    virtual void Initialize(const RewardItems& reward, int oldPlayerLevel);
    virtual bool LeadsAway() const { return false; } // true: another scene is loading
    void OnCollectX2Click() { CollectX2().Forget(); }
    void Show() override;

protected:
    const RewardItems& Reward() const { return reward; }

private:
    Task<> CollectX2();

    Ref<Label> levelCounterUILabel;
    Ref<RewardView> rewardView;
    Optional<SceneObject> collectX2Button;
    Ref<RewardCounters> counters;
    Ref<Player> player;
    RewardItems reward;
    bool isAdShowing = false;
    BOOST_DESCRIBE_CLASS(NewLevelPopupController, (AnimatedPopupController), (OnCollectX2Click), (),
        (levelCounterUILabel, rewardView, collectX2Button, counters))
};
Ref<NewLevelPopupController> ShowLevelUpPopup(const RewardItems& reward, int oldPlayerLevel);

}
