#pragma once
#include "lobby/GameLoadPopup.h"
#include "round_ui/PatternView.h"
#include "round_ui/PuzzleView.h"
#include "ui/RewardViews.h"

namespace bingo {

// The door of a room: who is inside, what a card costs, what there is to collect. A room that isn't open to the player yet
// can be unlocked here with keys.
class PortalInfoPopupController : public GameLoadPopupController {
public:
    void Initialize(Ref<Game> game, int keysCountToUnlock);
    void OnUnlockClick() { UnlockWithKeys().Forget(); }
    void OnTooltipClick();
    void OnWatchAdClick();
    void OnVipClick();

protected:
    virtual bool IsLocked() const; // to the player, until he spends keys on it
    void ShowPlayButton(bool isShown) override;

private:
    Task<> UnlockWithKeys();
    Task<> ShowOffer(ScenarioLocation location);
    void ShowLock(bool isLocked);
    void ShowCollections();

    Ref<RoomBooth> booth;
    Ref<Sprite> splash; // the room behind its door
    Ref<Label> playersLabel, unlockLabel, cardCostLabel, priceLabel;
    Ref<PuzzleView> puzzleView;
    Ref<PatternView> patternView;
    Ref<RewardView> puzzleReward, patternReward;
    Ref<Label> patternName, patternTooltipLabel;
    Ref<SceneObject> lockGroup, puzzlePanel, patternPanel, patternTooltip, tooltipButton, watchAdButton, vipButton;
    int keysCountToUnlock = 0;

    BOOST_DESCRIBE_CLASS(PortalInfoPopupController, (GameLoadPopupController), (OnUnlockClick, OnTooltipClick, OnWatchAdClick, OnVipClick), (), (booth, splash, playersLabel,
        unlockLabel, cardCostLabel, priceLabel, puzzleView, patternView, puzzleReward, patternReward, patternName, patternTooltipLabel, lockGroup,
        puzzlePanel, patternPanel, patternTooltip, tooltipButton, watchAdButton, vipButton))
};
Ref<PortalInfoPopupController> ShowPortalInfoPopup(Ref<Game> game, PopupMode mode, int keysCountToUnlock);

}
