/*
 * Starts a round, drives it frame by frame, and turns its events into prizes, counters, statistics
 * and popups. StartRound builds a setup from the config, the player and the choices already made,
 * creates the round and its rewards, subscribes to its events and then begins it. Update passes
 * time on to the round, while the handlers write into rewards and wonPlaces, from which ShowPrizes
 * works out the coins on display. OnFinished closes the statistic and sets roundEnded, so that
 * payment can follow.
 */
#include "analytics/Analytic.h"
#include "backend/PlayFabManager.h"
#include "core/AudioManager.h"
#include "core/BingoConfig.h"
#include "core/DebugManager.h"
#include "core/GameContext.h"
#include "core/TimeManager.h"
#include "engine/Clocks.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "model/RoundStatistic.h"
#include "monetization/OffersManager.h"
#include "round/ClassicRound.h"
#include "round/Opponents.h"
#include "round/RoundAnalytics.h"
#include "round_ui/CuePopups.h"
#include "round_ui/GameController.h"
#include "round_ui/GameUI.h"
#include "round_ui/RoundOverPopups.h"
#include "ui/MessagePopup.h"
#include "ui/PopupExtensions.h"
#include "ui/PopupsManager.h"

// The part of GameController that runs a round, from its start to its end.
namespace bingo {

void GameController::StartRound()
{
    auto& power = config->CardsConfig.GetCardConfig(cardType);
    auto setup = MakeSetup(power);
    selectedMode = ModeOf(selectedMode);
    GameInitialization(*this, setup);
    CreateCombinationsView(setup.lines);
    round = CreateRound(setup);
    // New rewards for each round, so multipliers and bonuses don't carry over. They must exist
    // before SetX2Powerups and ShowPrizes, which use them.
    rewards = New<RoundRewards>(*player, *config, setup.room, power, *GameContext::GameFlow);
    wonPlaces.clear();
    SetX2Powerups();
    // A fresh signal, made before the round begins. The old one is already set and would end the
    // wait for this round at once.
    roundEnded = {};
    SetCanPauseGame(false);
    analytics->StartRound(selectedCards, cardsPrice, selectedMode, cardType);
    player->Statistic().Set(&PlayerStatistic::LastGame, game->Name);
    player->Statistic().Set(&PlayerStatistic::LastPlayedCardType, cardType);

    // An extension that arrived in an earlier round is kept and attached to the new round here;
    // Update only looks for one while there is none.
    if(roundOverExtension) {
        round->SetExtension(roundOverExtension);
        roundOverExtension->HandleRoundStarted();
    }
    // Subscribed before Begin, so that nothing the round reports from its start is missed.
    ListenToRound();
    ui->BeginRound(round);
    RoundBegins(*round, *game);
    round->Begin();
    roundStatistic = CreateStatistic();
    ui->ShowCounters();
    ShowPrizes();
}

BingoRound::Setup GameController::MakeSetup(const CardTypeConfig& power) const
{
    auto& level = config->LevelsConfig.GetConfigForLevel(player->ExperienceMode(), player->Level());
    BingoRound::Setup setup{.game = config->BingoGameConfig, .room = *game->BingoRoomConfig(), .cards = selectedCards,
        .timeBetweenCalls = player->GetTimeBetweenCalls(),
        .botErrorProbability = level.BotsErrorRate,
        .countSteps = config->PowerupsConfig.CountSteps, .powerUpCooldown = int(power.BoosterCooldownTime), .freeCells = power.FreeCells,
        .powerups = player->Powerups(), .others = SeatOpponents(usersCount, *config, SeatsAllKnownPlayers()), .player = SeatPlayer(player, *config)};
    // Other modes go on with the setup as it is. The special mode changes the bots' error rate and
    // replaces the lines.
    if(selectedMode != PatternsMode::Special) return setup;
    // A level without a rate of its own for patterns uses the ordinary one.
    setup.botErrorProbability = level.BotsPatternErrorRate.value_or(level.BotsErrorRate);
    // The whole pattern becomes a single line under its own name. A pattern with the cells (0, 0),
    // (2, 2) and (4, 4) gives one line with three positions, not three lines.
    setup.lines = {{game->SpecialPattern.Name, {}}};
    for(auto [column, row] : game->SpecialPattern.GetValue()) setup.lines.front().GridPositions.push_back({column, row});
    return setup;
}

void GameController::ListenToRound()
{
    round->CellProfited.Add(this, &GameController::OnCellProfited);
    round->MultiplierUsed.Add(this, &GameController::OnMultiplierUsed);
    round->ExtraTimePossible.Add(this, &GameController::ShowLegacyExtraTimePopup);
    round->Finished.Add(this, &GameController::OnFinished);
    round->Events.CardBingo.Add(this, &GameController::OnCardBingo);
    round->Events.CardBlocked.Add(this, &GameController::OnCardBlocked);
    round->Events.PowerUpWasUsed.Add(this, &GameController::OnPowerUpWasUsed);
}

void GameController::Update()
{
    if(!round) return;
    // The owl can arrive in the middle of a round.
    if(!roundOverExtension && (roundOverExtension = RoundOverExtensionRegistry::Create(*this))) round->SetExtension(roundOverExtension);
    round->TimeBetweenCalls = player->GetTimeBetweenCalls(); // the player can change it at any time
    round->Update(clocks.Delta());
}

// ---- What a kind of room has of its own, if it doesn't say otherwise

Held<BingoRound> GameController::CreateRound(const BingoRound::Setup& setup)
{
    // Both providers are taken out of their members, so they serve one round only. The next round
    // gets the basic ones unless new providers have been set.
    auto cardProvider = std::exchange(CardProvider, nullptr);
    auto ballsProvider = std::exchange(BallsSequenceProvider, nullptr);
    if(!cardProvider) cardProvider = New<BasicCardProvider>();
    if(!ballsProvider) ballsProvider = New<BasicBallsSequenceProvider>();
    return New<ClassicRound>(setup, *cardProvider, *ballsProvider);
}

void GameController::CreateCombinationsView(const std::vector<BingoLine>& lines)
{
    if(selectedMode == PatternsMode::Special) ui->Combinations().InitializeToSpecialMode(game);
    else ui->Combinations().InitializeToStandardMode(lines, game->Name);
}

Held<RoundStatistic> GameController::CreateStatistic()
{
    std::vector<std::vector<int>> numbers;
    // One list of numbers for each card, in the order of the round's cards.
    for(auto& card : round->Cards()) numbers.push_back(card.data.GetNumbers());
    return New<RoundStatistic>(round->Events, *player, numbers, selectedMode, IsLastAvailableGame());
}

bool GameController::IsLastAvailableGame() const
{
    auto& rooms = *GameContext::GameFlow;
    bool isVIP = player->ExperienceMode() == XPMode::VIP;
    auto& all = isVIP ? rooms.GamesVIP() : rooms.Games();
    int open = isVIP ? rooms.GetUnlockedGamesAmountVIP(player->Level()) : rooms.GetUnlockedGamesAmount(player->Level());
    // The number of open rooms gives the index of the last one: with 3 open, it is all[2]. The
    // test for 0 comes first, since 0 - 1 would wrap round to a huge index, and a number beyond
    // the list gives false.
    return open > 0 && std::size_t(open) <= all.size() && game == all[std::size_t(open) - 1].Get();
}

std::optional<ScenarioLocation> GameController::GetOfferLocation(bool wasLevelUp) const
{
    if(!wasLevelUp) return ScenarioLocation::GameRoundOver;
    return player->ExperienceMode() == XPMode::VIP ? ScenarioLocation::LevelUpVIP : ScenarioLocation::LevelUp;
}

// ---- What he does, wins and buys meanwhile

void GameController::OnCellProfited(int card, GridPosition at, const PowerUpData* powerUp, BingoRound::Why why)
{
    // AddCellProfit books the profit and also returns what is to be shown on the cell. ShowPrizes
    // comes after it, so that the new coins are in the total.
    ui->ShowProfit(card, at, rewards->AddCellProfit(powerUp, why == BingoRound::Why::PowerUp));
    ShowPrizes();
}

void GameController::OnMultiplierUsed(PowerUpType type)
{
    bool isXp = type == PowerUpType::DoubleXp;
    // Raised before it is read, so the popup names the new value: going from 1 to 2 shows "2x".
    // Only the coins' multiplier changes the prizes on display.
    int now = isXp ? ++rewards->XpMultiplier : ++rewards->CoinsMultiplier;
    if(!isXp) ShowPrizes();
    if(isXp) ShowDoubleXpMessagePopup(GameUI::CueSeconds, now);
    else ShowDoublePayoutMessagePopup(GameUI::CueSeconds, now);
}

void GameController::OnPowerUpClicked()
{
    // A charge below 1 isn't full yet, and the click only makes a sound.
    if(round->PowerUpCharge() < 1) return AudioManager::PlaySound("Locked");
    AudioManager::PlaySound("PowerupClick");
    // When the round refuses the power-up, the event is sent and the hint appears beside the
    // button.
    if(round->UsePowerUp()) return;
    Analytic::SendEvent("booster_no_free_cells");
    ShowCantUseBoosterPopup(ui->PowerUp());
}

void GameController::OnPowerUpWasUsed(PowerUpType type)
{
    // A tutorial lends the player some that he doesn't own.
    if(player->GetPowerupsCount(type) > 0) player->RemoveUsedPowerUp(type);
}

void GameController::OnMagicBallDropped(int card, GridPosition at)
{
    // The player pays with a magic ball only if the round has accepted the drop.
    if(round->DropMagicBall(card, at)) player->UseMagicBall();
}

void GameController::OnCardBingo(int card, int place)
{
    // A card can win more than once, so its places are collected in a list. It must be extended
    // before ShowPrizes reads it.
    wonPlaces[card].push_back(place);
    ShowPrizes();
    player->Statistic().Set(&PlayerStatistic::Bingo, player->Statistic().Bingo + 1);
    CountBingo(card);
}

// Bingos are paid at the end, with the multiplier at that time. So a double payout also raises the prizes of earlier bingos.
void GameController::ShowPrizes()
{
    // Everything is added up anew at each call. With 40 coins collected, bingos worth 100 and 50
    // on one card and 30 on another, the cards show 150 and 30, and the total is 220.
    std::int64_t all = rewards->Resources().Coins;
    for(auto& [card, places] : wonPlaces) {
        int coins = 0;
        for(int place : places) coins += rewards->CoinsForBingo(place);
        ui->ShowBingoPrize(card, coins);
        all += coins;
    }
    ui->ShowPrize(all);
}

void GameController::OnCardBlocked(int) { player->Statistic().Set(&PlayerStatistic::BadCall, player->Statistic().BadCall + 1); }

void GameController::OnPlayerChanged(const PlayerFields& fields, bool)
{
    if(!InPlay()) return;
    // Power-ups are added only when the player owns more than the round has left, as after a
    // purchase: 8 against 5 passes, 5 against 5 doesn't. A round that keeps its own power-ups is
    // left alone.
    if(fields.Contains(PlayerField::Powerups) && !round->KeepsPowerUps && player->PowerupsCount() > round->PowerUpsLeft()) {
        round->AddPowerUps(player->Powerups());
        ui->ShowCounters();
    }
    if(fields.Contains(PlayerField::Purchases)) SetX2Powerups();
}

void GameController::SetX2Powerups()
{
    auto now = TimeManager::UnixTime();
    // The flags are only ever switched on here. A bonus that was active at the start, or bought
    // during the round, therefore counts for the whole round even if its time runs out before the
    // end.
    rewards->X2Xp |= now < player->Purchases().X2Xp;
    rewards->X2Puzzles |= now < player->Purchases().X2Puzzle;
}

// ---- Its end

Task<> GameController::AskForExtraTime()
{
    DebugManager::ResetTimeScale();
    if(roundOverExtension) roundOverExtension->LogRoundOverDiagnostics();
    auto popup = ShowRoundOverExtraTimePopup();
    // If the popup can't be opened, the round finishes at once instead of waiting for an answer.
    if(!popup) co_return round->Finish(true);
    auto answer = RoundOverResult::NoExtraTime;
    try { answer = (co_await Closed(popup, DestroyToken()))->Result(); }
    catch(const Cancelled&) { if(DestroyToken().IsCancelled()) throw; } // the popup was closed without an answer
    if(answer == RoundOverResult::HasExtraTime) StartExtraTime(true);
    else round->Finish(false);
}

void GameController::StartExtraTime(bool spendBalance)
{
    // Guards the balance: no extra time is taken from the player once the round is over.
    if(!InPlay()) return;
    if(spendBalance) {
        if(!player->InVIPClub()) player->SetExtraTimes(player->ExtraTimes() - 1);
        AudioManager::PlaySound("ExtraTimeBell");
        ShowExtraTimeMessage();
    }
    round->StartExtraTime();
    ui->ShowCounters();
}

Routine GameController::ShowRoundOverTransition(float duration)
{
    auto popup = ShowRoundOverPopup(duration);
    co_await Until([popup] { return !popup; });
}

void GameController::OnFinished(bool showRoundOver)
{
    showsRoundOver = showRoundOver;
    ui->StopRound();
    player->Statistic().AddRoundStatistic(roundStatistic.Get());
    // Sent after the round has been added, so the server gets totals that include it. The test has
    // to come before the next line clears the pointer.
    if(roundStatistic) PlayFabManager::Instance()->UpdateStatistic(player->Statistic());
    roundStatistic = nullptr;
    auto& popups = *PopupsManager::Instance();
    if(auto word = popups.FindPopup<CantUseBoosterController>()) word->HideInternal(false);
    // The player can't lose his cards any more.
    if(auto question = popups.FindPopup<ConfirmGameExitPopupController>()) question->OnResumeClick();
    // The last step, since the waiting Play goes on to PayRound, which needs showsRoundOver and
    // the finished statistics.
    roundEnded.Set();
}

}
