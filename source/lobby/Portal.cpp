#include "lobby/Portal.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "engine/Class.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "model/PuzzlesUtility.h"
#include "lobby/GameLoader.h"

namespace bingo {

REGISTER(Portal);
REGISTER(ComingSoonPortal);

// ---- A room

void Portal::Setup(Ref<Game> newGame, int newKeysCountToUnlock)
{
    game = newGame;
    keysCountToUnlock = newKeysCountToUnlock;
    game->GameUnlockedChanged.Add(this, &Portal::ShowLock);
}

void Portal::OnFirstFrame()
{
    auto player = Player::Instance();
    picture->SetPicture("room_" + game->Name);
    title->SetText(game->Title);
    levelLabel->SetText(fmt::format("Level {}", game->Level()));
    unlockPriceLabel->SetText(fmt::format("{}x", keysCountToUnlock));
    if(auto room = game->BingoRoomConfig()) price->SetText(std::to_string(room->CardPrice));
    puzzleLabel->SetText(fmt::format("{}/{}", player->GetPuzzlesCount(game->Name), PuzzlesUtility::FullCollectionPuzzlesCount));
    patternLabel->SetText(fmt::format("{}/{}", player->GetSpecialPatterns(game->Name), GameContext::BingoConfig->RoomsConfig.SpecialPatternTaskCount));
    pattern->SetActive(!game->SpecialPattern.IsEmpty());
    ShowLock();
}

void Portal::ShowLock()
{
    bool isLocked = Player::Instance()->IsRoomLocked(*game, *GameContext::GameFlow);
    picture->SetAlpha(isLocked ? 0.45f : 1);
    frame->SetPicture(isLocked ? "portal_off" : "portal_" + game->PortalColor);
    lockedView->SetActive(isLocked);
    playButton->SetActive(!isLocked);
    progressView->SetActive(!isLocked);
    newMark->SetActive(!isLocked && game->Level() > 1 && !GameLoader::WasEntered(*game));
}

// ---- The next one

void ComingSoonPortal::Setup(XPMode newMode) { mode = newMode; }

void ComingSoonPortal::OnFirstFrame()
{
    auto& flow = *GameContext::GameFlow;
    auto& shown = mode == XPMode::VIP ? flow.GamesVIP() : flow.Games();
    auto& all = mode == XPMode::VIP ? flow.AllGamesVIP() : flow.AllGames();
    if(shown.size() < all.size()) picture->SetPicture("room_" + all[shown.size()]->Name);
    levelLabel->SetText(fmt::format("Level {}", flow.GetGameLevelByIndex(mode, int(shown.size()))));
    StartRoutine(CountDown());
}

Routine ComingSoonPortal::CountDown()
{
    for(;;) {
        ShowTime();
        co_await RealSeconds(1);
    }
}

void ComingSoonPortal::ShowTime()
{
    auto& flow = *GameContext::GameFlow;
    bool waits = mode == XPMode::VIP ? flow.IsNeedToWaitGameVIP() : flow.IsNeedToWaitGame();
    int left = int(mode == XPMode::VIP ? flow.RemainingSecondsVIP : flow.RemainingSeconds);
    timer->SetActive(waits && left > 0);
    timer->SetText(fmt::format("{:02}:{:02}:{:02}:{:02}", left / 86400, left / 3600 % 24, left / 60 % 60, left % 60));
}

}
