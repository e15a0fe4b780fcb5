#include "profile/CollectionsTab.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "engine/Class.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "model/PuzzlesUtility.h"
#include "monetization/VIPManager.h"
#include "round_ui/InfoPopups.h"
#include "round_ui/PatternView.h"
#include "round_ui/PuzzleView.h"
#include "ui/Pool.h"

namespace bingo {

REGISTER(CollectionItemView);
REGISTER(CollectionsTab);

// ---- A room

void CollectionItemView::Initialize(CollectionKind newKind, Ref<Game> newGame, bool isLocked)
{
    kind = newKind;
    game = newGame;
    auto player = Player::Instance();
    bool isPattern = kind == CollectionKind::Patterns;
    count = isPattern ? player->GetSpecialPatterns(game->Name) : player->GetPuzzlesCount(game->Name);
    maxCount = isPattern ? GameContext::BingoConfig->RoomsConfig.SpecialPatternTaskCount : PuzzlesUtility::FullCollectionPuzzlesCount;

    title->SetText(isPattern ? game->SpecialPattern.Name : game->Title);
    puzzleView->SetActive(!isPattern);
    patternView->SetActive(isPattern);
    if(isPattern) patternView->Initialize(game->SpecialPattern);
    else {
        puzzleView->Show(*game, isLocked ? PuzzlesUtility::AllCollected : player->GetPuzzlesValue(game->Name)); // what awaits him there
        puzzleView->Owner().Find("picture")->Get<Sprite>()->SetAlpha(isLocked ? 0.5f : 1);
    }

    bool isCompleted = !isLocked && count >= maxCount;
    lockedState->SetActive(isLocked);
    completedState->SetActive(isCompleted);
    unlockedState->SetActive(!isLocked);
    progressLabel->SetText(fmt::format("{}/{}", std::min(count, maxCount), maxCount));
    progressBar->SetValue(float(count) / float(std::max(maxCount, 1)));
}

void CollectionItemView::OnItemClick()
{
    if(kind == CollectionKind::Patterns) ShowPatternInfo(game, count, maxCount);
    else ShowPuzzleInfo(game);
}

// ---- All of them

void CollectionsTab::Show(CollectionKind kind)
{
    constexpr int PerRow = 4;
    constexpr float Apart = 476, RowsApart = 470;
    for(auto& old : items->Children()) old->Destroy();
    int place = 0;
    auto add = [&](const GameFlow::Games_& games, int level) {
        for(auto& game : games) {
            if(kind == CollectionKind::Patterns && game->SpecialPattern.IsEmpty()) continue;
            auto view = AddChild(item, items);
            view->Owner().SetPosition({float(place % PerRow) * Apart, -float(place / PerRow) * RowsApart});
            view->Initialize(kind, game.Get(), level < game->Level());
            ++place;
        }
    };
    auto& experience = Player::Instance()->Experience();
    add(GameContext::GameFlow->Games(), experience.Level);
    if(VIPManager::Instance()->IsGameSupportVIP()) add(GameContext::GameFlow->GamesVIP(), experience.LevelVIP);
    UIScrollViewUtilities::ResetScrollView(*window);
}

}
