#include "lobby/LobbyController.h"
#include "core/AudioManager.h"
#include "core/BingoConfig.h"
#include "core/FormatUtility.h"
#include "core/GameContext.h"
#include "core/ScenesManager.h"
#include "engine/Class.h"
#include "lobby/DailyBonusPopup.h"
#include "model/Player.h"
#include "engine/Screen.h"
#include "engine/World.h"
#include "ui/FitToScreen.h"
#include "ui/MessagePopup.h"
#include "ui/PopupExtensions.h"
#include "ui/PopupsManager.h"
#include "ui/SettingsPopup.h"

namespace bingo {

REGISTER(PortalView);
REGISTER(LobbyController);

namespace {
constexpr float PortalsApart = 576, BoothsBegin = -700;
}

// ---- Portals

void PortalView::Initialize(Ref<Game> newGame, int playerLevel)
{
    game = newGame;
    bool isOpen = game->Level() <= playerLevel;
    picture->SetPicture("room_" + game->Name);
    picture->SetAlpha(isOpen ? 1 : 0.45f);
    frame->SetPicture(isOpen ? "portal_" + game->PortalColor : "portal_off");
    title->SetText(game->Title);
    playButton->SetActive(isOpen);
    lock->SetActive(!isOpen);
    levelLabel->SetText(isOpen ? "" : fmt::format("Level {}", game->Level()));
    if(auto room = game->BingoRoomConfig()) price->SetText(std::to_string(room->CardPrice));
}

void PortalView::OnPlayClick()
{
    AudioManager::PlaySound("RoomEnter");
    ScenesManager::Instance()->LoadGame(game);
}

// ---- The lobby

void LobbyController::OnFirstFrame()
{
    auto& games = GameContext::GameFlow->Games();
    for(std::size_t i = 0; i < games.size(); ++i) {
        auto view = AddChild(portal, portals);
        view->Owner().SetPosition({float(i) * PortalsApart, 0});
        view->Initialize(games[i], Player::Instance()->Level());
    }
    screen.Resized.Add(this, &LobbyController::SpanBooths);
    SpanBooths();
    AudioManager::ChangePlaylist("LobbyMusic");
    PopupsManager::Instance()->BackKeyReleased.Add(this, &LobbyController::OnBackKey);
    StartRoutine(WatchGift());
}

void LobbyController::SpanBooths()
{
    float end = std::max(FitToScreen::LaidOutFor, screen.Size().x) / 2 + 80; // no soft edge to be seen
    booths->SetBaseClipRegion({(BoothsBegin + end) / 2, 40}, {end - BoothsBegin, 1100});
}

Routine LobbyController::WatchGift()
{
    for(;;) {
        ShowGift();
        co_await RealSeconds(1);
    }
}

void LobbyController::ShowGift()
{
    auto& bonus = Player::Instance()->DailyBonus();
    bool isReady = bonus.IsReady();
    giftBadge->SetActive(isReady);
    giftTime->SetText(isReady ? "Daily gift" : FormatUtility::FormatToTime(std::int64_t(bonus.GetTimeToNextDailyBonus().TotalSeconds()), FormatUtility::TimeFormat::HMS));
}

Task<> LobbyController::AskToQuit()
{
    auto popup = MessagePopupController::Show("Good night?", "The fair stays open, and everything is saved.", "Leave", "Stay");
    if(popup && (co_await WaitHiddenEventAsync(Held(popup.Get()), DestroyToken()))->IsOk()) world.Quit();
}

void LobbyController::OnSettingsClick() { PopupsManager::Instance()->ShowSettingsPopup(); }
void LobbyController::OnGiftClick()
{
    if(Player::Instance()->DailyBonus().IsReady()) PopupsManager::Instance()->ShowDailyBonusPopup();
    else AudioManager::PlaySound("Locked");
}

}
