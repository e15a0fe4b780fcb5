#pragma once
#include "engine/Label.h"
#include "ui/PopupController.h"

namespace bingo {

class Game;
class PatternView;
class Player;
class PuzzleView;
class RewardView;
struct BingoLine;
struct SpecialPattern;

// The player's progress with a room's puzzle, and the reward for completing it.
class PuzzleInfoPopupController : public AnimatedPopupController {
public:
    void Initialize(const Game& game, bool isLocked);

private:
    Ref<Label> title;
    Ref<PuzzleView> puzzleView;
    Ref<RewardView> rewardView;
    BOOST_DESCRIBE_CLASS(PuzzleInfoPopupController, (AnimatedPopupController), (), (), (title, puzzleView, rewardView))
};
Ref<PuzzleInfoPopupController> ShowPuzzleInfo(Ref<Game> game, bool isLocked = false);

// A room's own pattern: how often the player has won with it, how many wins its task needs, and the reward for that.
class PatternInfoPopupController : public AnimatedPopupController {
public:
    void Setup(const Game& game, int count, int maxCount);

private:
    Ref<Label> title, text;
    Ref<PatternView> patternView;
    Ref<RewardView> rewardView;
    BOOST_DESCRIBE_CLASS(PatternInfoPopupController, (AnimatedPopupController), (), (), (title, text, patternView, rewardView))
};
Ref<PatternInfoPopupController> ShowPatternInfo(Ref<Game> game, int count, int maxCount);

// All kinds of power-ups, what they do, and how many the player has.
class PowerupsInfoPopupController : public AnimatedPopupController {
public:
    void Setup(const Player& player);

private:
    Ref<Label> labelTotal;
    std::vector<Ref<Label>> counts; // in the order of AllPowerUpTypes
    BOOST_DESCRIBE_CLASS(PowerupsInfoPopupController, (AnimatedPopupController), (), (), (labelTotal, counts))
};
Ref<PowerupsInfoPopupController> ShowPowerupsInfo();

// All lines that win, in rows of five, five and three.
class CombinationsPopupController : public AnimatedPopupController {
public:
    void Setup(const std::vector<BingoLine>& bingoLines);

private:
    Ref<Label> title, text, confirm;
    Ref<SceneObject> cells;
    Template<PatternView> cellCombinationPrefab;
    BOOST_DESCRIBE_CLASS(CombinationsPopupController, (AnimatedPopupController), (), (), (title, text, confirm, cells, cellCombinationPrefab))
};
Ref<CombinationsPopupController> ShowCombinationsPopup();

// The one pattern that counts in this round.
class SpecialCombinationPopupController : public AnimatedPopupController {
public:
    void Setup(const SpecialPattern& pattern);

private:
    Ref<Label> nameLabel;
    Ref<PatternView> patternView;
    BOOST_DESCRIBE_CLASS(SpecialCombinationPopupController, (AnimatedPopupController), (), (), (nameLabel, patternView))
};
Ref<SpecialCombinationPopupController> ShowSpecialCombinationPopup(Ref<Game> game);

}
