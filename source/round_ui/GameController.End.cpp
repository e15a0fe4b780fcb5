/*
 * Takes a round from its last moments to the next one or to the way out. OnFinished closes the
 * round's statistic and sets roundEnded; PayRound then pays the rewards and shows the popups one
 * after the other. The steps talk through shared flags: showsRoundOver chooses the opening,
 * wasX2RoundReward suppresses the offer, and goesToLobby and isLeaving cut short what would come
 * next.
 */
#include "round_ui/GameController.h"
#include "analytics/Analytic.h"
#include "backend/PlayFabManager.h"
#include "collections/BingoAlbumManager.h"
#include "content/ScenesManager.h"
#include "core/AudioManager.h"
#include "core/BingoConfig.h"
#include "engine/Tween.h"
#include "lobby/UnlockPopups.h"
#include "model/GameFlowManager.h"
#include "model/Player.h"
#include "model/RoundStatistic.h"
#include "monetization/OffersManager.h"
#include "progression/QuestManager.h"
#include "round_ui/CuePopups.h"
#include "round_ui/NewCardPowerUnlocked.h"
#include "round_ui/NewLevelPopup.h"
#include "round_ui/RoundOverPopups.h"
#include "round_ui/RoundRewardsPopup.h"
#include "round_ui/SpecialBonusPopup.h"
#include "ui/MessagePopup.h"
#include "ui/PopupExtensions.h"
#include "ui/PopupsManager.h"

// The end of a round, and all that follows from it.
namespace bingo {

namespace {
constexpr float RoundOverSeconds = 2, HideSeconds = 0.25f;
}

Task<> GameController::AskForExtraTime()
{
    roundOverExtension->LogRoundOverDiagnostics();
    auto popup = ShowRoundOverExtraTimePopup();
    if(!popup) co_return round->Finish(true);
    // No extra time is the default, so a popup that goes without an answer finishes the round like
    // a refusal. A cancellation is passed on only if this controller itself is being destroyed.
    auto answer = RoundOverResult::NoExtraTime;
    try { answer = (co_await Closed(popup, DestroyToken()))->Result(); }
    catch(const Cancelled&) { if(DestroyToken().IsCancelled()) throw; } // the popup has gone without an answer
    if(answer == RoundOverResult::HasExtraTime) StartExtraTime(true);
    else round->Finish(false);
}

void GameController::StartExtraTime(bool spendBalance)
{
    // The answer can arrive when the round is no longer in play; then nothing is spent.
    if(!InPlay()) return;
    if(spendBalance) {
        // Members of the VIP club keep their number of extra times.
        if(!player->InVIPClub()) player->SetExtraTimes(player->ExtraTimes() - 1);
        AudioManager::PlaySound("ExtraTimeBell");
        ShowExtraTimeMessage();
    }
    round->StartExtraTime();
    ShowCounters();
}

Routine GameController::ShowRoundOverTransition(float duration)
{
    auto popup = ShowRoundOverPopup(duration);
    // The captured reference becomes empty when the popup is gone, so the routine lasts as long as
    // the popup really does.
    co_await Until([popup] { return !popup; });
}

void GameController::OnFinished(bool showRoundOver)
{
    showsRoundOver = showRoundOver;
    magicBall->StopRound();
    // The statistic has to be handed over before the next line lets go of it.
    player->Statistic().AddRoundStatistic(roundStatistic.Get());
    roundStatistic = nullptr;
    if(auto question = PopupsManager::Instance()->FindPopup<ConfirmGameExitPopupController>()) question->OnResumeClick(); // no card can be lost any more
    // Comes last, because whoever waits for it goes on to payment and reads showsRoundOver.
    roundEnded.Set();
}

// ---- What it has brought. It is paid at once: the game may be put away before the player has seen it all. Whatever fails on
// the way is reported, and the next round comes.

Task<> GameController::PayRound()
{
    // Read before the rewards are added, so that ShowUnlockedLocation can look for rooms opened
    // since the level from before the payment.
    int oldLevel = player->Level();
    try {
        // The order matters: the rewards are generated, then added to the player, then reported,
        // and only then shown. A popup that fails later can't take them back.
        rewards->GenerateRoundRewards({game, selectedCards, round->UserPlacesNumbers(), selectedMode, cardType});
        rewards->AddRewardsToPlayer(game->Name);
        CountForFestival();
        analytics->EndRound(*round, *rewards);
        co_await ShowRoundRewards();
        co_await ShowAdditionalPopupsAsync(oldLevel);
        if(!goesToLobby && !isLeaving) co_await companion->AskAfterRound();
    }
    catch(const Cancelled&) { if(DestroyToken().IsCancelled()) throw; } // else a popup has gone by itself
    catch(...) { Analytic::ReportError("error_round_rewards", "what the round has brought can't be shown:", "GAME_LOGIC"); }
    // Also reached after a reported failure, so the ban on pausing never outlasts the round
    // because a popup broke.
    SetCanPauseGame(true);
    TrackRoundForSync();
}

Task<> GameController::ShowRoundRewards()
{
    if(showsRoundOver) {
        AudioManager::PlaySound("RoundOverChord");
        // Both branches hold the round on the screen for a while before HideRound; the other one
        // waits two seconds without a popup.
        co_await Closed(ShowRoundOverPopup(RoundOverSeconds), DestroyToken());
    } else co_await Delay(Seconds(RoundOverSeconds), DestroyToken()); // for the last bingo to be seen
    co_await HideRound();

    auto& level = rewards->GetLevelUpReward();
    RoundRewardsData data{.RewardsTypesData = rewards->WinPopupRewards(), .Game = game, .GameMode = selectedMode, .NotRewardedPatterns = rewards->NotRewardedPatterns(),
        .SpecialPatternTaskCount = config->RoomsConfig.SpecialPatternTaskCount, .NewPuzzleParts = rewards->NewPuzzleParts(), .Users = round->TopUsers(), .Resources = rewards->Resources(),
        .LevelUp = {.Coins = level.LevelCoins, .Bingos = level.LevelBingos}};
    // Cleared before the popup opens. If the popup gives nothing back, the value of the round
    // before can't suppress this round's offer.
    wasX2RoundReward = false;
    if(auto seen = co_await Closed(bingo::ShowRoundRewards(data, PopupMode::WaitingInQueue), DestroyToken())) {
        wasX2RoundReward = seen->WasX2Reward();
        goesToLobby = seen->GoesToLobby();
    }
    co_await Under(DestroyToken(), BingoAlbumManager::Instance()->ShowStickerPackPopupSequence(config->CardsConfig.GetCardConfig(cardType).StickerPack, "RoundOver"));

    auto festival = config->EventsConfig.GetGameEventForGame(game->Name);
    int bingos = int(round->UserPlacesNumbers().size());
    // The bonus popup needs a festival for this room, at least one bingo in this round, a
    // completed step, and a player who hasn't chosen the lobby.
    if(festival && bingos > 0 && !goesToLobby && HasFestivalPrize(*festival)) // how far he is, he sees before every round
        co_await Closed(ShowSpecialBonusPopup(*festival, {bingos}, PopupMode::WaitingInQueue), DestroyToken());
}

bool GameController::HasFestivalPrize(const GameEvent& festival) const
{
    auto progress = player->Statistic().GetProgressForEvent(festival);
    return festival.GetStep(progress.Step).IsCompleted(progress);
}

void GameController::CountForFestival()
{
    auto festival = config->EventsConfig.GetGameEventForGame(game->Name);
    // Adds progress once for each place the player has won: three bingos make three calls. Without
    // a festival the condition fails at once and nothing is counted.
    for(std::size_t i = 0; festival && i < round->UserPlacesNumbers().size(); ++i) player->Statistic().AddGameEventProgress(*festival, 0);
}

Task<> GameController::HideRound()
{
    auto fading = AlphaTween::Begin(*roundGroup, HideSeconds, 0);
    co_await Delay(Seconds(HideSeconds), DestroyToken());
    fading->Stop(); // or its last step would wait for the next round
    roundGroup->SetActive(false);
    // Full opacity is restored after the group is switched off, so the faded round doesn't flash
    // up and the next one starts visible.
    roundGroup->Get<Panel>()->SetAlpha(1);
}

Task<> GameController::ShowAdditionalPopupsAsync(int oldLevel)
{
    auto& level = rewards->GetLevelUpReward();
    // A new level of 0 means that none was reached, and the level popup is skipped.
    if(level.NewLevel > 0) {
        co_await Closed(ShowLevelUpPopup({.Coins = level.LevelCoins, .Bingos = level.LevelBingos}), DestroyToken());
        auto& owned = player->Purchases().Cards;
        // The card power is announced only if the player doesn't own it yet. It then becomes the
        // last played card type.
        if(auto power = level.NewCardPowerUnlocked; power && std::ranges::find(owned, *power) == owned.end()) {
            co_await Closed(ShowNewCardPowerUnlocked(*power, PopupMode::Default), DestroyToken());
            player->Statistic().Set(&PlayerStatistic::LastPlayedCardType, *power);
        }
    }

    auto quests = QuestManager::Instance();
    // ProcessEndOfRound runs only in a quest, and before the offer; its answer is kept and used
    // after the offer has closed.
    bool inQuest = quests && quests->IsPlayingQuestGame(), needToLoadQuestLobby = inQuest && quests->ProcessEndOfRound();
    // The comparison is strict: with a minimum of 3, the first offer comes when RoundsPlayed is 4.
    // A doubled reward skips the offer for this round.
    if(!wasX2RoundReward && player->Statistic().RoundsPlayed > config->BingoGameConfig.MinRoundsForOffer)
        co_await Under(DestroyToken(), OffersManager::Instance()->ShowOfferAsync(GetOfferLocation(level.NewLevel > 0)));
    if(needToLoadQuestLobby) {
        // Set before the quest lobby loads, so that Leave doesn't start a second way out.
        isLeaving = true;
        quests->LoadQuestLobby();
    } else if(!inQuest) co_await ShowUnlockedLocation(oldLevel);
}

ScenarioLocation GameController::GetOfferLocation(bool wasLevelUp) const
{
    if(!wasLevelUp) return ScenarioLocation::GameRoundOver;
    return player->ExperienceMode() == XPMode::VIP ? ScenarioLocation::LevelUpVIP : ScenarioLocation::LevelUp;
}

Task<> GameController::ShowUnlockedLocation(int oldLevel)
{
    auto opened = GameFlowManager::Instance()->CheckUnlockedGame(oldLevel);
    if(!opened || player->Purchases().HasUnlockedGame(opened->Name)) co_return; // he has opened it with keys
    auto news = co_await Closed(ShowUnlockedLocationPopup(opened, PopupMode::WaitingInQueue), DestroyToken());
    if(news) isLeaving = news->IsPlay(); // it takes him there
}

// The server hears of the profile every few rounds; more often when the player has several devices.
void GameController::TrackRoundForSync()
{
    auto& game = config->BingoGameConfig;
    // With an interval of 3, changes are sent after rounds 3, 6 and 9. An interval of 0 turns this
    // off and is tested first, as the remainder would otherwise divide by zero; a negative one
    // counts like its positive value.
    int every = player->PersonalData().Devices.size() >= 2 ? game.SynchronizeBalanceRoundsMultipleDevices : game.SynchronizeBalanceRounds;
    if(++roundsForSync; every && roundsForSync % std::abs(every) == 0) PlayFabManager::Instance()->TrySendChanges();
}

void GameController::Leave()
{
    // The exchange lets the first call through and stops later ones. It also stops if something
    // else has already set isLeaving.
    if(!std::exchange(isLeaving, true)) StartRoutine(GoToLobby());
}

Routine GameController::GoToLobby()
{
    co_await Until([] { return !ScenesManager::Instance()->IsLoading(); }); // he may turn round in the door
    auto quests = QuestManager::Instance();
    if(quests && quests->IsPlayingQuestGame()) quests->LoadQuestLobby();
    else ScenesManager::Instance()->LoadLastLobby();
}

}
