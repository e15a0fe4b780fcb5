#pragma once
#include "round_ui/LetsPlayPopupView.h"

namespace bingo {

class QuestPortraitView;
class RoomBooth;

// The other edition's view, with the room's puzzle and pattern beside the three steps. The remaining time appears when
// the player has chosen what counts as a bingo.
class OrlentaLetsPlayPopupView : public LetsPlayPopupView {
public:
    void Initialize(Ref<Game> game, const BingoConfig& config, std::optional<SpecialPatternData> specialPatternData,
        bool hasSpecialBonus) override;
    void SwitchToGamesModesState() override;
    void SwitchToSelectAmountOfCardsState() override;

    void OnPuzzlesClick() { PuzzlesClicked(); }
    void OnPatternClick() { PatternClicked(); }

protected:
    void ShowLogo(const Game& game) override;

private:
    Ref<RoomBooth> portal;
    Ref<QuestPortraitView> questPortal;
    Ref<SceneObject> timer, patternButton;
    Ref<PatternView> smallPatternView;
    Ref<Label> puzzlesProgressLabel;

    BOOST_DESCRIBE_CLASS(OrlentaLetsPlayPopupView, (LetsPlayPopupView), (OnPuzzlesClick, OnPatternClick), (),
        (portal, questPortal, timer, patternButton, smallPatternView, puzzlesProgressLabel))
};

}
