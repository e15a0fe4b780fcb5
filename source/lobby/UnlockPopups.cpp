#include "lobby/UnlockPopups.h"
#include "analytics/Analytic.h"
#include "backend/PlayFabManager.h"
#include "core/AudioManager.h"
#include "core/Configuration.h"
#include "core/GameContext.h"
#include "engine/Class.h"
#include "lobby/GameLoader.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "monetization/YouNeedMorePopups.h"
#include "round_ui/CuePopups.h"
#include "ui/MessagePopup.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(UnlockLocationPopupController);

// ---- By a new level

void UnlockLocationPopupController::Initialize(Ref<Game> newGame)
{
    GameLoadPopupController::Initialize(newGame);
    booth->Show(*game);
    LetIn();
    Analytic::SendEvent("new_bingo_room_show");
}

void UnlockLocationPopupController::Show()
{
    GameLoadPopupController::Show();
    AudioManager::PlayVoice("NewBingoRoom");
}

void UnlockLocationPopupController::Play()
{
    Analytic::SendEvent("new_bingo_room_play");
    auto loader = GameLoader::Create(GamePreviewMode::Standard, PopupMode::Default);
    loader->StartLoading.Add(this, &UnlockLocationPopupController::OnStartLoading);
    // In that edition, an advertisement may come first.
    loader->Load(game, Player::Instance()->ExperienceMode(), 0, Configuration::CurrentEdition == "orlenta").Forget();
}

void UnlockLocationPopupController::OnDownloadStateChanged(PackDoor::State state)
{
    GameLoadPopupController::OnDownloadStateChanged(state);
    closeButton->SetActive(state != PackDoor::State::Downloading);
}

void UnlockLocationPopupController::OnCloseClicked()
{
    Analytic::SendEvent("new_bingo_room_play_later");
    GameLoadPopupController::OnCloseClicked();
}

Ref<UnlockLocationPopupController> ShowUnlockedLocationPopup(Ref<Game> unlockedGame, PopupMode mode)
{
    return PopupsManager::Instance()->Open<UnlockLocationPopupController>("UnlockLocation", mode,
        [&](auto& popup) { popup.Initialize(unlockedGame); });
}

// ---- With keys

Task<bool> UnlockRoomWithKeys(Held<Game> game, int keysCountToUnlock, CancelToken token)
{
    auto& player = *Player::Instance();
    if(player.Keys() < keysCountToUnlock) {
        ShowYouNeedMoreKeysPopup();
        co_return false;
    }
    if(!co_await IsConfirmed(ShowUnlockRoomWithKeys(game, keysCountToUnlock), token)) co_return false;
    if(!player.UnlockGame(game->Name, keysCountToUnlock)) co_return false;
    PlayFabManager::Instance()->TrySendChanges();
    // A new configuration may have replaced `game`.
    if(auto shown = GameContext::GameFlow->GetGameByName(game->Name)) shown->OnGameUnlockedChanged();
    ShowUnlockSuccessful(game);
    co_return true;
}

Ref<MessagePopupController> ShowUnlockRoomWithKeys(Ref<Game> game, int keysCountToUnlock)
{
    return PopupsManager::Instance()->Open<MessagePopupController>("UnlockRoomWithKeys", PopupMode::Unique, [&](auto& popup) {
        popup.Initialize("Would you like to unlock " + game->Title + "?", fmt::format("Keys Available: {}x", Player::Instance()->Keys()),
            fmt::format("Unlock with {}x", keysCountToUnlock), "Not now");
        popup.Owner().Find("opening")->template Get<Label>()->SetText(fmt::format("It opens by itself at level {}.", game->Level()));
    });
}

Ref<CuePopupController> ShowUnlockSuccessful(Ref<Game> game)
{
    constexpr float Duration = 2;
    AudioManager::PlaySound("BingoFanfare");
    return PopupsManager::Instance()->Open<CuePopupController>("UnlockSuccessful", PopupMode::Unique,
        [&](auto& popup) { popup.Initialize("You've unlocked " + game->Title, "NewBingoRoom", Duration); });
}

}
