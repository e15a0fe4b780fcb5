/*
 * Shows which patterns win in the current room and opens the matching help. One of three
 * initializers picks the mode: standard lines shown in turn by Update, one special pattern, or a
 * sign for rooms with rules of their own.
 */
#include "round_ui/CombinationView.h"
#include "analytics/Analytic.h"
#include "engine/Class.h"
#include "engine/Clocks.h"
#include "model/GameFlow.h"
#include "round_ui/InfoPopups.h"

namespace bingo {

REGISTER(CombinationView);

namespace {
constexpr double LineSeconds = 1.6;
}

void CombinationView::InitializeToStandardMode(const std::vector<BingoLine>& lines, const std::string& gameName)
{
    combinations = lines;
    specialGame = nullptr;
    game = gameName;
    shown = 0;
    shownSince = clocks.Game();
    // Shows the first line at once; Update waits a full interval before the next.
    if(!lines.empty()) pattern->Show(lines.front().GridPositions);
}

void CombinationView::InitializeToSpecialMode(Ref<bingo::Game> room)
{
    // An empty list also keeps Update from replacing the special pattern.
    combinations.clear();
    specialGame = room;
    game = room->Name;
    pattern->Initialize(room->SpecialPattern);
}

void CombinationView::InitializeToCustomLogic(Ref<bingo::Game> room)
{
    combinations.clear();
    isCustomLogic = true;
    game = room->Name;
    pattern->SetActive(false);
    customSign->SetActive(true);
}

void CombinationView::Update()
{
    // A single line needs no rotation.
    if(combinations.size() < 2 || clocks.Game() - shownSince < LineSeconds) return;
    shownSince = clocks.Game();
    // Starts over after the last: with 3 lines, 2 is followed by 0.
    shown = (shown + 1) % combinations.size();
    pattern->Show(combinations[shown].GridPositions);
}

void CombinationView::OnCombinationsButtonClicked()
{
    // Tested first, because InitializeToCustomLogic leaves specialGame as it was.
    if(isCustomLogic) RulesAsked();
    else if(specialGame) ShowSpecialCombinationPopup(specialGame);
    else ShowCombinationsPopup();
    Analytic::SendEvent("help_popup_show", {{"game_type", isCustomLogic ? "Exotic" : specialGame ? "Special" : "Standard"}, {"game_name", game}});
}

}
