#pragma once
#include "lobby/GameLoadPopup.h"
#include "round_ui/PatternView.h"
#include "round_ui/PuzzleView.h"
#include "ui/RewardViews.h"

namespace bingo {

// The popup before a room: its players, the price of a card, and the rewards for its collections. A
// locked room can be unlocked here with keys.
class PortalInfoPopupController : public GameLoadPopupController {
public:
    void Initialize(Ref<Game> game, int keysCountToUnlock);
    void OnUnlockClick() { UnlockWithKeys().Forget(); }
    void OnTooltipClick();
    void OnWatchAdClick();
    void OnVipClick();

protected:
    virtual bool IsLocked() const; // for this player
    void ShowPlayButton(bool isShown) override;

private:
    Task<> UnlockWithKeys();
    Task<> ShowOffer(ScenarioLocation location);
    void ShowLock(bool isLocked);
    void ShowCollections();

    Ref<RoomBooth> booth;
    Ref<Sprite> splash; // the room's picture
    Ref<Label> playersLabel, unlockLabel, cardCostLabel, priceLabel;
    Ref<PuzzleView> puzzleView;
    Ref<PatternView> patternView;
    Ref<RewardView> puzzleReward, patternReward;
    Ref<Label> patternName, patternTooltipLabel;
    Ref<SceneObject> lockGroup, puzzlePanel, patternPanel, patternTooltip, tooltipButton, watchAdButton, vipButton;
    int keysCountToUnlock = 0;

    BOOST_DESCRIBE_CLASS(PortalInfoPopupController, (GameLoadPopupController), (OnUnlockClick, OnTooltipClick, OnWatchAdClick, OnVipClick),
        (), (booth, splash, playersLabel, unlockLabel, cardCostLabel, priceLabel, puzzleView, patternView, puzzleReward, patternReward,
        patternName, patternTooltipLabel, lockGroup, puzzlePanel, patternPanel, patternTooltip, tooltipButton, watchAdButton, vipButton))
};
Ref<PortalInfoPopupController> ShowPortalInfoPopup(Ref<Game> game, PopupMode mode, int keysCountToUnlock);

}
