#include "lobby/GameLoadPopup.h"
#include "application/ApplicationManager.h"
#include "content/DownloadManager.h"
#include "engine/Class.h"
#include "engine/Web.h"
#include "model/GameFlow.h"
#include "monetization/OffersManager.h"
#include "round_ui/ExoticOffers.h"
#include "system/PrivacyPolicyManager.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(RoomLoadingPopupController);
REGISTER(WatchAdToPlayExoticPopupController);

void GameLoadPopupController::Initialize(Ref<Game> newGame)
{
    game = newGame;
    consent->Initialize();
    consent->ConsentGiven.Add(this, &GameLoadPopupController::StartGameOrPreload);
    consent->DownloadCompleted.Add(this, &GameLoadPopupController::OnDownloadCompleted);
    consent->Hide();
}

int GameLoadPopupController::SetDepth(int depth)
{
    constexpr int ForTheDownload = 4;
    int next = AnimatedPopupController::SetDepth(depth);
    consent->SetUIDepth(next);
    return next + ForTheDownload;
}

void GameLoadPopupController::ShowPlayButton(bool isShown)
{
    if(playButton) playButton->SetActive(isShown);
}

bool GameLoadPopupController::LetIn()
{
    DownloadManager::Instance()->SetCurrentGame(game);
    bool isOpen = !consent->CheckAndShowConsent({game->Scene});
    ShowPlayButton(isOpen);
    return isOpen;
}

void GameLoadPopupController::StartGameOrPreload()
{
    auto& downloads = *DownloadManager::Instance();
    if(downloads.IsGameBundlesPreloaded(*game)) return Play();
    auto& popups = *PopupsManager::Instance();
    if(ApplicationManager::Instance()->Mode().main == ApplicationMode::WithoutConsent) popups.ShowConsentRequiredPopup();
    else if(Web::GetReachability() == Web::Reachability::None || !downloads.LastPreloadError().empty()) popups.TryShowCheckInternetConnectionPopup(true);
    ShowPlayButton(false);
    consent->StartProgress(New<GamePreloadProgressTracker>(game));
}

void GameLoadPopupController::Play()
{
    isPlay = true;
    HideInternal(false);
}

// ---- Nothing but the way

void RoomLoadingPopupController::Initialize(Ref<Game> newGame)
{
    GameLoadPopupController::Initialize(newGame);
    booth->Show(*game);
}

void RoomLoadingPopupController::OnFirstFrame()
{
    GameLoadPopupController::OnFirstFrame();
    if(LetIn()) StartGameOrPreload();
}

Ref<RoomLoadingPopupController> PopupsManager::ShowRoomLoadingPopup(Ref<Game> game, PopupMode mode)
{
    return Open<RoomLoadingPopupController>("RoomLoading", mode, [&](auto& popup) { popup.Initialize(game); });
}

// ---- For a video

void WatchAdToPlayExoticPopupController::OnWatchAdClick() { ShowOffer(ScenarioLocation::WatchAdToPlayExoticBingo).Forget(); }
void WatchAdToPlayExoticPopupController::OnVipClick() { ShowOffer(ScenarioLocation::VIPExotic).Forget(); }

Task<> WatchAdToPlayExoticPopupController::ShowOffer(ScenarioLocation location)
{
    if(co_await ExoticBingoUtility::ShowOffer(location, DestroyToken())) RoomLoadingPopupController::Play();
}

Ref<WatchAdToPlayExoticPopupController> PopupsManager::ShowWatchAdToPlayExotic(Ref<Game> game, PopupMode mode)
{
    return Open<WatchAdToPlayExoticPopupController>("WatchAdToPlayExotic", mode, [&](auto& popup) { popup.Initialize(game); });
}

}
