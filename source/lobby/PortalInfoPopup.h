#pragma once
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "lobby/GameLoadPopup.h"

namespace bingo {

class PatternView;
struct RewardItems;

// The door of a room: who is inside, what a card costs, what there is to collect. A room that isn't open to the player yet
// can be unlocked here with keys.
class PortalInfoPopupController : public GameLoadPopupController {
public:
    void Initialize(Ref<Game> game, int keysCountToUnlock);
    int PlayersCount() const { return playersCount; } // the round is played with as many
    void OnUnlockClick() { UnlockWithKeys().Forget(); }
    void OnTooltipClick();

private:
    Task<> UnlockWithKeys();
    void ShowLock(bool isLocked);
    void ShowCollections();
    static void ShowReward(SceneObject& place, const RewardItems& reward);

    Ref<Sprite> picture, frame;
    Ref<Label> roomName, playersLabel, unlockLabel, cardCostLabel, priceLabel;
    Ref<Label> puzzleLabel, patternName, patternLabel, patternTooltipLabel;
    Ref<SceneObject> lockGroup, patternPanel, patternTooltip, puzzleReward, patternReward;
    Ref<PatternView> pattern;
    Ref<Button> unlockWithKeysButton;
    int keysCountToUnlock = 0, playersCount = 0;

    BOOST_DESCRIBE_CLASS(PortalInfoPopupController, (GameLoadPopupController), (OnUnlockClick, OnTooltipClick), (), (picture, frame, roomName, playersLabel,
        unlockLabel, cardCostLabel, priceLabel, puzzleLabel, patternName, patternLabel, patternTooltipLabel, lockGroup,
        patternPanel, patternTooltip, puzzleReward, patternReward, pattern, unlockWithKeysButton))
};

}
