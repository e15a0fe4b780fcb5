/*
 * Holds the popups that stand before a room until its pack is on the device. The base class
 * connects the door's events and offers LetIn, which asks the door, and Play, which closes the
 * popup with isPlay set. The loading popup tries LetIn on its first frame; the one for a video
 * calls Play after a successful offer.
 */
#include "lobby/GameLoadPopup.h"
#include "content/DownloadManager.h"
#include "engine/Class.h"
#include "model/GameFlow.h"
#include "monetization/OffersManager.h"
#include "round_ui/ExoticOffers.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(RoomLoadingPopupController);
REGISTER(WatchAdToPlayExoticPopupController);

void GameLoadPopupController::Initialize(Ref<Game> newGame)
{
    game = newGame;
    if(auto room = game->BingoRoomConfig()) playersCount = room->GetPlayersCount();
    download->Opened.Add(this, &GameLoadPopupController::OnOpened);
    download->StateChanged.Add(this, &GameLoadPopupController::OnDownloadStateChanged);
}

int GameLoadPopupController::SetDepth(int depth)
{
    constexpr int ForTheDownload = 4;
    int next = AnimatedPopupController::SetDepth(depth);
    // Four depths are reserved for the door: if the base class returns 10, the door gets 10 and
    // the caller 14.
    download->SetUIDepth(next);
    return next + ForTheDownload;
}

void GameLoadPopupController::ShowPlayButton(bool isShown)
{
    if(playButton) playButton->SetActive(isShown);
}

bool GameLoadPopupController::LetIn()
{
    DownloadManager::Instance()->SetCurrentGame(game);
    // No button is passed to the door, because ShowPlayButton switches it here by the result.
    bool isOpen = download->Guard({}, game);
    ShowPlayButton(isOpen);
    return isOpen;
}

void GameLoadPopupController::OnDownloadStateChanged(PackDoor::State state)
{
    if(state == PackDoor::State::Downloading) ShowPlayButton(false);
}

void GameLoadPopupController::Play()
{
    // Set before hiding, so that the flag is already right for whoever reacts to the closing.
    isPlay = true;
    HideInternal(false);
}

// ---- Nothing but the way

void RoomLoadingPopupController::Initialize(Ref<Game> newGame)
{
    // Must come first: it sets game, which the booth needs.
    GameLoadPopupController::Initialize(newGame);
    booth->Show(*game);
}

void RoomLoadingPopupController::OnFirstFrame()
{
    GameLoadPopupController::OnFirstFrame();
    // If the pack is already there, the player goes on without a tap; otherwise the popup stays
    // with the door.
    if(LetIn()) OnPlayClick();
}

Ref<RoomLoadingPopupController> ShowRoomLoadingPopup(Ref<Game> game, PopupMode mode)
{
    return PopupsManager::Instance()->Open<RoomLoadingPopupController>("RoomLoading", mode, [&](auto& popup) { popup.Initialize(game); });
}

// ---- For a video

void WatchAdToPlayExoticPopupController::OnWatchAdClick() { ShowOffer(ScenarioLocation::WatchAdToPlayExoticBingo).Forget(); }
void WatchAdToPlayExoticPopupController::OnVipClick() { ShowOffer(ScenarioLocation::VIPExotic).Forget(); }

Task<> WatchAdToPlayExoticPopupController::ShowOffer(ScenarioLocation location)
{
    // A false answer leaves the popup open, so the player can choose again.
    if(co_await ExoticBingoUtility::ShowOffer(location, DestroyToken())) RoomLoadingPopupController::Play();
}

Ref<WatchAdToPlayExoticPopupController> ShowWatchAdToPlayExotic(Ref<Game> game, PopupMode mode)
{
    return PopupsManager::Instance()->Open<WatchAdToPlayExoticPopupController>("WatchAdToPlayExotic", mode,
        [&](auto& popup) { popup.Initialize(game); });
}

}
