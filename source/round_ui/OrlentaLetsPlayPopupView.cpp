#include "round_ui/OrlentaLetsPlayPopupView.h"
#include "content/AssetBundlesLoadersQueue.h"
#include "engine/Class.h"
#include "lobby/Portal.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "model/PuzzlesUtility.h"
#include "progression/QuestManager.h"
#include "progression/QuestPicture.h"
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

// Shows the room's portal from the lobby, or the portrait of a quest.
void OrlentaLetsPlayPopupView::ShowLogo(const Game& game)
{
    auto quests = QuestManager::Instance();
    bool isQuest = quests && quests->IsPlayingQuestGame();
    portal->SetActive(!isQuest);
    questPortal->SetActive(isQuest);
    if(isQuest) return questPortal->Initialize(game);
    Owner().GetOrAdd<AssetBundlesLoadersQueue>();
    portal->Show(game);
}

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
