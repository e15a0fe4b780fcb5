#pragma once
#include "ui/RewardCounters.h"
#include "round_ui/RoundRewardWidget.h"
#include "ui/PopupController.h"
#include "ui/RewardViews.h"

namespace bingo {

class AICompanionView;
class PuzzleView;
class TopUsersScroll;

// Shows the rewards of a round. The counters begin with the balances from before the round, and each reward flies to its
// counter. A tap speeds this up, and a button skips it. Nothing can be lost, because the rewards have already been paid.
class RoundRewardsPopupController : public AnimatedPopupController {
public:
    struct RewardTypePrefab { RewardSource rewardSource = RewardSource::CountCards; Template<RoundRewardWidget> prefab; };

    void Initialize(RoundRewardsData data);
    void Show() override;
    bool WasX2Reward() const { return wasX2Reward; }   // an advertisement has doubled the rewards
    bool GoesToLobby() const { return goesToLobby; }
    bool HasLanded() const { return hasLanded; }       // all rewards have reached their counters

    void OnHurryClick() { isHurried = true; }
    void OnLobbyClick();
    void OnWatchAdClick() { PayTwice().Forget(); }

private:
    Routine ShowRewards();
    Wait Pause(float seconds) const { return Seconds(isHurried ? seconds / 5 : seconds); }
    RewardData TakeEntry();
    void ShowArea(RewardSource source); // the room's puzzle, or its pattern
    void ShowPatternProgress();
    Routine Fly(Reward reward, Vector3 from);
    Vector3 TargetOf(const Reward& reward) const;
    void Land(const Reward& reward);
    Task<> PayTwice();

    std::vector<RewardTypePrefab> rewardTypePrefabs;
    Ref<XPCounterView> xpCounter;
    std::vector<Ref<RewardCounter>> counters;
    Ref<PuzzleView> puzzle;
    Ref<Label> roomName;
    Ref<PatternView> pattern;
    Ref<SceneObject> puzzleArea, patternArea, rewardsSourceAnchor, front, watchAdButton;
    Ref<TopUsersScroll> topUsers;
    Ref<SceneObject> rays; // behind a bingo
    Ref<AICompanionView> owl;
    Template<> flyPrefab, landingEffect;

    RoundRewardsData data;
    Ref<Player> player;
    int patternParts = 0; // that have reached the pattern
    bool isHurried = false, hasLanded = false, isAdShowing = false, wasX2Reward = false, goesToLobby = false;

    BOOST_DESCRIBE_CLASS(RoundRewardsPopupController, (AnimatedPopupController), (OnHurryClick, OnLobbyClick, OnWatchAdClick), (), (rewardTypePrefabs,
        xpCounter, counters, puzzle, roomName, pattern, puzzleArea, patternArea, rewardsSourceAnchor, front, watchAdButton, topUsers, rays,
        owl, flyPrefab, landingEffect))
};
Ref<RoundRewardsPopupController> ShowRoundRewards(const RoundRewardsData& data, PopupMode mode);
BOOST_DESCRIBE_STRUCT(RoundRewardsPopupController::RewardTypePrefab, (), (rewardSource, prefab))

}
