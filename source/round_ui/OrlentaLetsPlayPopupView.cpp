#include "round_ui/OrlentaLetsPlayPopupView.h"
#include "engine/Class.h"
#include "lobby/Portal.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "model/PuzzlesUtility.h"
#include "round_ui/CardPowerIcon.h"
#include "round_ui/LetsPlayPowerups.h"
#include "round_ui/PatternView.h"
#include "ui/RewardViews.h"

namespace bingo {

REGISTER(OrlentaLetsPlayPopupView);

void OrlentaLetsPlayPopupView::Initialize(Ref<Game> game, const BingoConfig& config,
    std::optional<SpecialPatternData> specialPatternData, bool hasSpecialBonus)
{
    LetsPlayPopupView::Initialize(game, config, specialPatternData, hasSpecialBonus);
    constexpr int All = PuzzlesUtility::FullCollectionPuzzlesCount;
    puzzlesProgressLabel->SetText(fmt::format("{}/{}", std::clamp(Player::Instance()->GetPuzzlesCount(game->Name), 0, All), All));
    patternButton->SetActive(specialPatternData.has_value());
    if(!specialPatternData) return;
    smallPatternView->Initialize(game->SpecialPattern);
    smallPatternView->SetProgress(specialPatternData->CurrentCount, specialPatternData->MaxCount);
}

void OrlentaLetsPlayPopupView::ShowLogo(const Game& game) { portal->Show(game); }

void OrlentaLetsPlayPopupView::SwitchToGamesModesState()
{
    timer->SetActive(false);
    LetsPlayPopupView::SwitchToGamesModesState();
}

void OrlentaLetsPlayPopupView::SwitchToSelectAmountOfCardsState()
{
    timer->SetActive(true);
    LetsPlayPopupView::SwitchToSelectAmountOfCardsState();
}

}
