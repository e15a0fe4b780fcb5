/*
 * Fills the popup before a room and decides which way in it offers. Initialize sets the texts,
 * rewards and lock, then calls LetIn for an open room; a locked one waits for UnlockWithKeys,
 * which takes the same last steps. Whenever the play button is to appear, ShowPlayButton decides
 * between it and the pair of offer buttons.
 */
#include "lobby/PortalInfoPopup.h"
#include "content/AssetBundlesLoadersQueue.h"
#include "core/AudioManager.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "core/Localisation.h"
#include "engine/Class.h"
#include "engine/Format.h"
#include "lobby/UnlockPopups.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "monetization/OffersManager.h"
#include "round/CollectionRewards.h"
#include "round_ui/ExoticOffers.h"
#include "ui/MessagePopup.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(PortalInfoPopupController);

void PortalInfoPopupController::Initialize(Ref<Game> newGame, int newKeysCountToUnlock)
{
    // The base goes first, as everything below reads the game.
    GameLoadPopupController::Initialize(newGame);
    keysCountToUnlock = newKeysCountToUnlock;
    auto room = game->BingoRoomConfig();
    // Without a configuration there is no card price to show, so the popup fails before it is half
    // filled.
    if(!room) throw std::runtime_error("the room " + game->Name + " has no configuration");

    cardCostLabel->SetText(Localisation::GetString(Localisation::PortalInfoAlert_CardCost));
    priceLabel->SetText(std::to_string(room->CardPrice));
    ShowCollections();
    // The picture that is already available appears at once; ShowArt runs on its own and
    // Initialize doesn't wait for it.
    if(auto own = "round_" + game->Name; splash->HasPicture(own)) splash->SetPicture(own);
    ShowArt(this, AssetBundleObject::Splash, game->Splash, Ref(&splash->Owner()), {}).Forget();

    bool isLocked = IsLocked();
    ShowLock(isLocked);
    if(!isLocked) LetIn();
}

// Asked anew at each call, as the answer changes once the room is unlocked.
bool PortalInfoPopupController::IsLocked() const { return Player::Instance()->IsRoomLocked(*game, *GameContext::GameFlow); }

void PortalInfoPopupController::ShowCollections()
{
    auto& player = *Player::Instance();
    auto& flow = *GameContext::GameFlow;
    auto& config = GameContext::BingoConfig->RoomsConfig;
    puzzleView->Initialize(*game, player, IsLocked());
    puzzleReward->Initialize(CollectionRewards::ForPuzzle(*game, flow, config));

    bool hasPattern = !game->SpecialPattern.IsEmpty();
    patternPanel->SetActive(hasPattern);
    tooltipButton->SetActive(hasPattern);
    // With no pattern, the puzzles move halfway towards the empty panel: from -200 with the
    // pattern at 200, to 0. A second call would move them again, to 100, so this may run only once
    // for a popup.
    if(!hasPattern) return puzzlePanel->SetPosition((puzzlePanel->Position() + patternPanel->Position()) * 0.5f);
    patternView->Initialize(game->SpecialPattern);
    // A locked room shows no progress, whatever the player has stored for it.
    patternView->SetProgress(IsLocked() ? 0 : player.GetSpecialPatterns(game->Name), config.SpecialPatternTaskCount);
    patternReward->Initialize(CollectionRewards::ForSpecialPattern(*game, flow, config));
    patternName->SetText(game->SpecialPattern.Name);
    patternTooltipLabel->SetText(fmt::format("This room has a special pattern game mode.\n\nClaim bingo with this pattern {} times to get a reward.",
        config.SpecialPatternTaskCount));
}

void PortalInfoPopupController::OnTooltipClick() { patternTooltip->SetActive(!patternTooltip->IsActiveSelf()); }

// ---- The way in

// For special rooms, players outside the VIP club may have to watch an advertisement first.
void PortalInfoPopupController::ShowPlayButton(bool isShown)
{
    // Starting from isShown makes a call with false hide all three buttons. With true, either the
    // play button or the offer's two buttons are asked for, never both.
    bool isForAd = isShown && GameContext::GameFlow->IsExoticGame(game.Get())
        && ExoticBingoUtility::CanShowOffer(*Player::Instance(), *OffersManager::Instance());
    watchAdButton->SetActive(isForAd);
    vipButton->SetActive(isForAd);
    GameLoadPopupController::ShowPlayButton(isShown && !isForAd);
}

void PortalInfoPopupController::OnWatchAdClick() { ShowOffer(ScenarioLocation::WatchAdToPlayExoticBingo).Forget(); }
void PortalInfoPopupController::OnVipClick() { ShowOffer(ScenarioLocation::VIPExotic).Forget(); }

Task<> PortalInfoPopupController::ShowOffer(ScenarioLocation location)
{
    // Without success the popup stays as it is, and the player can choose again.
    if(co_await ExoticBingoUtility::ShowOffer(location, DestroyToken())) Play();
}

// ---- Locked

void PortalInfoPopupController::ShowLock(bool isLocked)
{
    booth->Show(*game, isLocked);
    lockGroup->SetActive(isLocked);
    // Set before the early return, because the same label holds the required level while the room
    // is locked and must change back after unlocking.
    playersLabel->SetText(fmt::format("{} players", playersCount));
    if(!isLocked) return;
    // Only hidden here; for an open room, showing the button is left to LetIn.
    ShowPlayButton(false);
    playersLabel->SetText(Format(Localisation::GetString(Localisation::PortalInfoAlert_LockedGroup_Title), {game->Level()}));
    unlockLabel->SetText(fmt::format("Unlock with {}x", keysCountToUnlock));
}

Task<> PortalInfoPopupController::UnlockWithKeys()
{
    // If the room wasn't unlocked, nothing here has changed and the lock stays.
    if(!co_await UnlockRoomWithKeys(game, keysCountToUnlock, DestroyToken())) co_return;
    ShowLock(false);
    LetIn();
}

Ref<PortalInfoPopupController> ShowPortalInfoPopup(Ref<Game> game, PopupMode mode, int keysCountToUnlock)
{
    // The callback gives the new popup its room and price in keys.
    return PopupsManager::Instance()->Open<PortalInfoPopupController>("PortalInfo", mode,
        [&](auto& popup) { popup.Initialize(game, keysCountToUnlock); });
}

}
