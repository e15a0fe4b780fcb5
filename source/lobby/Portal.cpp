#include "lobby/Portal.h"
#include "content/AssetBundlesLoadersQueue.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "engine/Class.h"
#include "lobby/GameLoader.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "model/PuzzlesUtility.h"

namespace bingo {

REGISTER(RoomBooth);
REGISTER(Portal);
REGISTER(ComingSoonPortal);

void RoomBooth::Show(const Game& game, bool isLocked)
{
    pictureName = "room_" + game.Name;
    ShowPicture();
    auto queue = GetAbove<AssetBundlesLoadersQueue>();
    if(!picture->HasPicture(pictureName) && queue && packUrl.empty() && !game.Portal.Url.empty()) {
        packUrl = game.Portal.Url;
        queue->Loaded.Add(this, &RoomBooth::OnPackLoaded);
        queue->AddUrl(packUrl);
    }
    picture->SetColour(isLocked ? lockedColour : Colour());
    if(isLocked) frame->SetPicture(game.PortalColor == "vip" ? "portal_vip_off" : "portal_off");
    else frame->SetPicture(GameContext::GameFlow->IsExoticGame(&game) ? "portal_special" : "portal_" + game.PortalColor);
    roomName->SetText(game.Title);
}

void RoomBooth::ShowPicture()
{
    bool isThere = picture->HasPicture(pictureName);
    if(isThere) picture->SetPicture(pictureName);
    picture->SetActive(isThere);
    splash->SetActive(!isThere);
}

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
    levelLabel->SetText(fmt::format("Level {}", game->Level()));
    unlockPriceLabel->SetText(fmt::format("{}x", keysCountToUnlock));
    if(auto room = game->BingoRoomConfig()) price->SetText(std::to_string(room->CardPrice));
    puzzleLabel->SetText(fmt::format("{}/{}", player->GetPuzzlesCount(game->Name), PuzzlesUtility::FullCollectionPuzzlesCount));
    patternLabel->SetText(fmt::format("{}/{}", player->GetSpecialPatterns(game->Name), GameContext::BingoConfig->RoomsConfig.SpecialPatternTaskCount));
    pattern->SetActive(!game->SpecialPattern.IsEmpty());
    UpdateLock();
}

void Portal::UpdateLock()
{
    bool isLocked = Player::Instance()->IsRoomLocked(*game, *GameContext::GameFlow);
    isOpened = !isLocked;
    booth->Show(*game, isLocked);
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
    auto next = shown.size() < all.size() ? "room_" + all[shown.size()]->Name : "";
    if(picture->HasPicture(next)) picture->SetPicture(next);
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
