/*
 * Shows what the player owns in a bar, and places the timers of his boosters. Show, Hide and
 * SetCompact each store their part of the state and then call Arrange, which works out the
 * positions from both flags, so their order doesn't matter.
 */
#include "round_ui/HudUIController.h"
#include "core/FormatUtility.h"
#include "core/TimeManager.h"
#include "engine/Class.h"
#include "model/Player.h"
#include "round_ui/DaubsTimerController.h"
#include "round_ui/InfoPopups.h"
#include "ui/PowerupView.h"

namespace bingo {

REGISTER(HudUIController);

void HudUIController::OnFirstFrame()
{
    x2PuzzleView->Initialize(TimeManager::Instance(), this);
    HudView::OnFirstFrame();
}

void HudUIController::Show(bool showShopButton)
{
    shopButton->SetActive(showShopButton);
    bar->SetBool("show", true);
    isBetweenRounds = true;
    Arrange();
}

void HudUIController::Hide()
{
    bar->SetBool("show", false);
    isBetweenRounds = false;
    Arrange();
}

void HudUIController::SetCompact(bool value)
{
    isCompact = value;
    Arrange();
}

void HudUIController::Arrange()
{
    // This offset counts only in the tall layout: the timers stand at -430, -522 and -614 between
    // rounds, and at 0, -92 and -184 during one. The compact layout has two rows, and the third
    // timer begins a new column 290 to the left.
    float top = isBetweenRounds ? -430 : 0; // below the buttons at the popup's side
    int i = 0;
    for(auto& view : {&daubsTimer->Owner(), &x2XPView->Owner(), &x2PuzzleView->Owner()}) {
        view->SetPosition(isCompact ? Vector3(-290 * float(i / 2), -108 * float(i % 2)) : Vector3(0, top - 92 * float(i)));
        ++i;
    }
}

void HudUIController::OnPowerupsClick() { ShowPowerupsInfo(); }

void HudUIController::Read()
{
    HudView::Read();
    powerups->SetText(FormatUtility::FormatWithMetricPrefix(player->PowerupsCount()));
    x2PuzzleView->SetValue(player->Purchases().X2Puzzle);
    extraTimeView->SetValue(player->ExtraTimesOrVIPInfinity());
    magicBallsView->SetValue(player->MagicBalls());
}

}
