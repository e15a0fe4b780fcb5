/*
 * Opens the popups that explain puzzles, patterns, power-ups and winning lines. Each opening
 * function names a popup and passes a callback, which fills it from the room, the player or the
 * list of lines. The texts are set once in that step, so an open popup doesn't follow later
 * changes of the numbers.
 */
#include "round_ui/InfoPopups.h"
#include "core/BingoConfig.h"
#include "core/FormatUtility.h"
#include "core/GameContext.h"
#include "core/Localisation.h"
#include "engine/Class.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "round/CollectionRewards.h"
#include "round_ui/PatternView.h"
#include "round_ui/PuzzleView.h"
#include "ui/PopupsManager.h"
#include "ui/RewardViews.h"

namespace bingo {

REGISTER(PuzzleInfoPopupController);
REGISTER(PatternInfoPopupController);
REGISTER(PowerupsInfoPopupController);
REGISTER(CombinationsPopupController);
REGISTER(SpecialCombinationPopupController);

// ---- Opening

Ref<PuzzleInfoPopupController> ShowPuzzleInfo(Ref<Game> game, bool isLocked)
{
    // The callback borrows the arguments by reference, so it may run only before this function
    // returns. The same holds for the other callbacks here that capture something.
    return PopupsManager::Instance()->Open<PuzzleInfoPopupController>("PuzzleInfo", PopupMode::Default,
        [&](auto& popup) { popup.Initialize(*game, isLocked); });
}

Ref<PatternInfoPopupController> ShowPatternInfo(Ref<Game> game, int count, int maxCount)
{
    return PopupsManager::Instance()->Open<PatternInfoPopupController>("PatternInfo", PopupMode::Unique,
        [&](auto& popup) { popup.Setup(*game, count, maxCount); });
}

Ref<PowerupsInfoPopupController> ShowPowerupsInfo()
{
    return PopupsManager::Instance()->Open<PowerupsInfoPopupController>("PowerupsInfo", PopupMode::Default,
        [](auto& popup) { popup.Setup(*Player::Instance()); });
}

Ref<CombinationsPopupController> ShowCombinationsPopup()
{
    return PopupsManager::Instance()->Open<CombinationsPopupController>("Combinations", PopupMode::Default,
        [](auto& popup) { popup.Setup(BingoLine::GetClassicLines()); });
}

Ref<SpecialCombinationPopupController> ShowSpecialCombinationPopup(Ref<Game> game)
{
    return PopupsManager::Instance()->Open<SpecialCombinationPopupController>("SpecialCombination", PopupMode::Unique,
        [&](auto& popup) { popup.Setup(game->SpecialPattern); });
}

// ---- What a room has to collect

void PuzzleInfoPopupController::Initialize(const Game& game, bool isLocked)
{
    title->SetText(game.Title);
    puzzleView->Initialize(game, *Player::Instance(), isLocked);
    rewardView->Initialize(CollectionRewards::ForPuzzle(game, *GameContext::GameFlow, GameContext::BingoConfig->RoomsConfig));
}

void PatternInfoPopupController::Setup(const Game& game, int count, int maxCount)
{
    // A room without a special pattern has nothing to show, so the labels and views stay as they
    // are.
    if(game.SpecialPattern.IsEmpty()) return;
    title->SetText(game.SpecialPattern.Name);
    text->SetText(fmt::format("Play for the special pattern, and win with it {} times.", maxCount));
    patternView->Initialize(game.SpecialPattern);
    patternView->SetProgress(count, maxCount);
    rewardView->Initialize(CollectionRewards::ForSpecialPattern(game, *GameContext::GameFlow, GameContext::BingoConfig->RoomsConfig));
}

// ---- What helps

void PowerupsInfoPopupController::Setup(const Player& player)
{
    // A label gets its power-up by its index alone. The labels therefore have to be in the order
    // of AllPowerUpTypes, and there may not be more of them than types.
    for(std::size_t i = 0; i < counts.size(); ++i) counts[i]->SetText(std::to_string(player.GetPowerupsCount(AllPowerUpTypes[i])));
    labelTotal->SetText(fmt::format("You have {}.", FormatUtility::CountOf(player.PowerupsCount(), "power-up")));
}

// ---- What wins

void CombinationsPopupController::Setup(const std::vector<BingoLine>& bingoLines)
{
    title->SetText(Localisation::GetString(Localisation::CombinationsAlert_Title));
    text->SetText(Localisation::GetString(Localisation::CombinationsAlert_Description));
    confirm->SetText(Localisation::GetString(Localisation::CombinationsAlert_ConfirmBtnTitle));
    constexpr int InRow = 5;
    constexpr float Apart = 262;
    for(int i = 0; i < int(bingoLines.size()); ++i) {
        // i / InRow * InRow is the index at which the row begins, so the last row may be shorter.
        // Of 12 lines, the third row begins at 10 and has 2.
        int inThisRow = std::min(InRow, int(bingoLines.size()) - i / InRow * InRow);
        auto cell = AddChild(cellCombinationPrefab, cells);
        // Each row is centred by its own length: a last row of 2 stands at -131 and 131, a full
        // one from -524 to 524. The rows go down from 262 through 0 to -262, so three of them are
        // centred vertically too.
        cell->Owner().SetPosition({(float(i % InRow) - float(inThisRow - 1) / 2) * Apart, float(1 - i / InRow) * Apart});
        cell->Show(bingoLines[std::size_t(i)].GridPositions);
    }
}

void SpecialCombinationPopupController::Setup(const SpecialPattern& pattern)
{
    nameLabel->SetText(fmt::format("Only {} counts!", pattern.Name));
    patternView->Initialize(pattern);
}

}
