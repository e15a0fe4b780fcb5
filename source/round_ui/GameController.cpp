#include "round_ui/GameController.h"
#include "analytics/Analytic.h"
#include "application/ApplicationManager.h"
#include "content/ScenesManager.h"
#include "core/AudioManager.h"
#include "core/BingoConfig.h"
#include "core/FormatUtility.h"
#include "core/GameContext.h"
#include "core/Localisation.h"
#include "core/TimeManager.h"
#include "engine/Class.h"
#include "engine/Clocks.h"
#include "engine/Tween.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "model/RoundStatistic.h"
#include "round/ClassicRound.h"
#include "round/Opponents.h"
#include "round/SoundsUtility.h"
#include "round_ui/CuePopups.h"
#include "round_ui/LetsPlayPopup.h"
#include "system/SettingsPopup.h"
#include "ui/MessagePopup.h"
#include "ui/PopupsManager.h"
#include "ui/Tweens.h"

namespace bingo {

REGISTER(GameController);

namespace {

constexpr float CueSeconds = 0.9f;
}

void GameController::OnCreated()
{
    instance = this;
    player = Player::Instance();
    config = GameContext::BingoConfig;
    PopupsManager::Instance()->BackKeyReleased.Add(this, &GameController::OnBackKey);
    powerUpView->ButtonClicked.Add(this, &GameController::OnPowerUpClicked);
    companion->HintsChanged.Add(this, &GameController::ShowHints);
    companion->BallThrown.Add(this, &GameController::OnCompanionBallThrown);
    companion->ClockThrown.Add(this, &GameController::OnCompanionClockThrown);
    autoDaubersManager->ModeChanged.Add(this, &GameController::ShowHints);
    cards->LayoutChanged.Add(this, &GameController::OnLayoutChanged);
    cards->MagicBallDropped.Add(this, &GameController::OnMagicBallDropped);
    player->EntitiesChanged.Add(this, &GameController::OnPlayerChanged);
}

void GameController::OnDestroyed()
{
    SetCanPauseGame(true);
    if(game && HasBoughtCards()) analytics->BreakOff(round.Get());
    if(game) analytics->LeaveRoom();
    answered.Cancel();
    roundEnded.Cancel();
    if(letsPlay) letsPlay->HideInternal(false);
}

void GameController::OnFirstFrame()
{
    game = ScenesManager::Instance()->GetCurrentGame();
    analytics = std::make_unique<RoundAnalytics>(player, game);
    if(game) analytics->EnterRoom();
    roundGroup->SetActive(false);
    powerUpView->SetActive(false);
    AudioManager::ChangePlaylist(playlistName);
    Play().Forget();
}

bool GameController::HasBoughtCards() const { return InPlay() || (letsPlay && letsPlay->CurrentCardsCount() > 0); }

// ---- One round after the other

Task<> GameController::Play()
{
    try {
        co_await Welcome();
        while(!goesToLobby && !isLeaving && co_await PrepareRound()) {
            StartRound();
            co_await roundEnded.Answer();
            co_await PayRound();
        }
    }
    catch(const Cancelled&) { throw; }
    catch(...) { Analytic::ReportError("error_round", "the room can't go on:", "GAME_LOGIC"); } // he isn't left in an empty room
    Leave();
}

Task<bool> GameController::PrepareRound()
{
    auto room = game ? game->BingoRoomConfig() : nullptr;
    if(!room) co_return false;
    auto popup = letsPlay = ShowLetsPlayPopup(game, *config);
    if(!popup) co_return false;
    hud->Show(true);
    answered = {};
    popup->TimeOut.Add(this, &GameController::OnAnswered);
    popup->LeaveClicked.Add(this, &GameController::OnBackKey);
    co_await answered.Answer();
    usersCount = popup->UsersCount();
    selectedCards = popup->CurrentCardsCount();
    selectedMode = popup->CurrentMode();
    cardType = popup->CardType();
    cardsPrice = popup->CardsPrice();
    PopupsManager::Instance()->HidePopup(popup, true);
    co_return selectedCards > 0;
}

Held<BingoRound> GameController::CreateRound(const BingoRound::Setup& setup)
{
    auto cardProvider = std::exchange(CardProvider, nullptr);
    auto ballsProvider = std::exchange(BallsSequenceProvider, nullptr);
    if(!cardProvider) cardProvider = New<BasicCardProvider>();
    if(!ballsProvider) ballsProvider = New<BasicBallsSequenceProvider>();
    return New<ClassicRound>(setup, *cardProvider, *ballsProvider);
}

void GameController::StartRound()
{
    auto& power = config->CardsConfig.GetCardConfig(cardType);
    auto setup = MakeSetup(power);
    GameInitialization(*this, setup);
    CreateCombinationsView(setup.lines);
    round = CreateRound(setup);
    rewards = std::make_unique<RoundRewards>(*player, *config, setup.room, power, *GameContext::GameFlow);
    SetX2Powerups();
    roundEnded = {};
    SetCanPauseGame(false);
    analytics->StartRound(selectedCards, cardsPrice, selectedMode, cardType);
    player->Statistic().Set(&PlayerStatistic::LastGame, game->Name);
    player->Statistic().Set(&PlayerStatistic::LastPlayedCardType, cardType);

    ballsView->Clear();
    topUsers->Clear();
    tableOfNumbers->BeginGame(*round, round->OthersCount() + 1);
    roundGroup->SetActive(true);
    cards->BeginGame(round, cardPrefab, tallCardPrefab);
    if(!roundOverExtension) roundOverExtension = RoundOverExtensionRegistry::Create(*this);
    round->SetExtension(roundOverExtension);
    roundOverExtension->HandleRoundStarted();

    hud->Hide();
    AudioManager::PlaySound("RoundStart");
    StartRoutine(SayGo());
    ListenToRound();
    companion->Watch(round);
    autoDaubersManager->Watch(round);
    RoundBegins(*round, *game);
    round->Begin();
    roundStatistic = CreateStatistic();
    magicBall->StartRound();
    ShowCounters();
}

BingoRound::Setup GameController::MakeSetup(const CardTypeConfig& power) const
{
    BingoRound::Setup setup{.game = config->BingoGameConfig, .room = *game->BingoRoomConfig(), .cards = selectedCards, .timeBetweenCalls = player->GetTimeBetweenCalls(),
        .botErrorProbability = config->LevelsConfig.GetConfigForLevel(player->ExperienceMode(), player->Level()).BotsErrorRate,
        .countSteps = config->PowerupsConfig.CountSteps, .powerUpCooldown = int(power.BoosterCooldownTime), .freeCells = power.FreeCells, .powerups = player->Powerups(),
        .others = SeatOpponents(usersCount, *config), .player = SeatPlayer(player, *config)};
    if(selectedMode != PatternsMode::Special) return setup;
    setup.lines = {{game->SpecialPattern.Name, {}}};
    for(auto [column, row] : game->SpecialPattern.GetValue()) setup.lines.front().GridPositions.push_back({column, row});
    return setup;
}

void GameController::ListenToRound()
{
    round->BallCalled.Add(this, &GameController::OnBallCalled);
    round->LastNumberComes.Add(this, &GameController::OnLastNumberComes);
    round->CellDaubed.Add(this, &GameController::OnCellDaubed);
    round->CellProfited.Add(this, &GameController::OnCellProfited);
    round->PowerUpFlies.Add(this, &GameController::OnPowerUpFlies);
    round->PowerUpLanded.Add(this, &GameController::OnPowerUpLanded);
    round->MultiplierUsed.Add(this, &GameController::OnMultiplierUsed);
    round->BingoTaken.Add(this, &GameController::OnBingoTaken);
    round->ExtraTimePossible.Add(this, &GameController::ShowLegacyExtraTimePopup);
    round->Finished.Add(this, &GameController::OnFinished);
    round->Events.NumberWasUnmarked.Add(this, &GameController::OnNumberWasUnmarked);
    round->Events.BingoIsReady.Add(this, &GameController::OnBingoIsReady);
    round->Events.CardBingo.Add(this, &GameController::OnCardBingo);
    round->Events.CardBlocked.Add(this, &GameController::OnCardBlocked);
    round->Events.CardUnblocked.Add(this, &GameController::OnCardUnblocked);
    round->Events.PowerUpWasUsed.Add(this, &GameController::OnPowerUpWasUsed);
    round->Events.PowerUpIsReady.Add(this, &GameController::OnPowerUpIsReady);
}

Routine GameController::SayGo()
{
    auto ready = ShowReadyPopup(CueSeconds);
    co_await Until([ready] { return !ready; });
    if(InPlay()) ShowGoMessagePopup(CueSeconds);
}

// While he plays, nothing may come between him and his cards.
void GameController::SetCanPauseGame(bool value)
{
    if(auto application = ApplicationManager::Instance()) application->SetCanPauseGame(value, "Round");
}

void GameController::CreateCombinationsView(const std::vector<BingoLine>& lines)
{
    if(selectedMode == PatternsMode::Special) combinationView->InitializeToSpecialMode(game);
    else combinationView->InitializeToStandardMode(lines, game->Name);
}

Held<RoundStatistic> GameController::CreateStatistic()
{
    std::vector<std::vector<int>> numbers;
    for(auto& card : round->Cards()) numbers.push_back(card.data.GetNumbers());
    return New<RoundStatistic>(round->Events, *player, numbers, selectedMode, IsLastAvailableGame());
}

bool GameController::IsLastAvailableGame() const
{
    auto& rooms = *GameContext::GameFlow;
    bool isVIP = player->ExperienceMode() == XPMode::VIP;
    auto& all = isVIP ? rooms.GamesVIP() : rooms.Games();
    int open = isVIP ? rooms.GetUnlockedGamesAmountVIP(player->Level()) : rooms.GetUnlockedGamesAmount(player->Level());
    return open > 0 && std::size_t(open) <= all.size() && game == all[std::size_t(open) - 1].Get();
}

void GameController::OnPlayerChanged(const PlayerFields& fields, bool)
{
    if(!InPlay()) return;
    if(fields.Contains(PlayerField::Powerups) && player->PowerupsCount() > round->PowerUpsLeft()) {
        round->AddPowerUps(player->Powerups());
        ShowCounters();
    }
    if(fields.Contains(PlayerField::Purchases)) SetX2Powerups();
}

void GameController::SetX2Powerups()
{
    auto now = TimeManager::UnixTime();
    rewards->X2Xp |= now < player->Purchases().X2Xp;
    rewards->X2Puzzles |= now < player->Purchases().X2Puzzle;
}

void GameController::OnLayoutChanged()
{
    bool isNarrow = cards->IsNarrow();
    companion->Stand(!isNarrow);
    ShowHints();
    for(auto& object : onlyWide) object->SetActive(!isNarrow);
    bingosSign->SetPosition(isNarrow ? Vector3(-1112, 620) : Vector3(1132, 390));
    combinationView->Owner().SetPosition(isNarrow ? Vector3(540, -624) : Vector3(1176, -24));
    ballsView->SetCompact(isNarrow);
    powerUpView->SetCompact(isNarrow);
    magicBall->SetCompact(isNarrow);
    tableOfNumbers->SetCompact(isNarrow);
    hud->SetCompact(isNarrow);
}

void GameController::OnBackKey()
{
    if(HasBoughtCards()) AskToLeave().Forget();
    else Leave();
}

Task<> GameController::AskToLeave()
{
    EventParameters parameters{{"game", game ? game->Name : "Unknown"}};
    Analytic::SendEvent("round_exit_popup_show", parameters);
    auto answer = co_await ConfirmGameExitPopupController::Ask(Localisation::GetString(Localisation::ConfirmGameExit_Description), DestroyToken());
    bool leaves = answer == ConfirmGameExitPopupController::Result::Quit;
    Analytic::SendEvent(leaves ? "round_exit_popup_exit" : "round_exit_popup_resume", parameters);
    if(leaves) Leave();
}

void GameController::OnMenuClick()
{
    if(auto popup = ShowSettingsPopup(InPlay() ? "Leave the round" : "To the lobby")) popup->WayOutChosen.Add(this, &GameController::OnBackKey);
}

// ---- What happens in the round

void GameController::Update()
{
    if(!round) return;
    round->TimeBetweenCalls = player->GetTimeBetweenCalls(); // he may change it at any time
    round->Update(clocks.Delta());
}

void GameController::ShowCounters()
{
    bingosLeft->SetText(std::to_string(round->CountLeftBingo()));
    ballsLeft->SetText(std::to_string(round->UncalledNumbers().size()));
    prize->SetText(FormatUtility::FormatWithThousandsSeparator(rewards->Resources().Coins));
    powerUpView->Show(*round);
}

void GameController::ShowHints()
{
    bool isHinted = companion->PointsOut() || autoDaubersManager->CurrentMode() == AutoDaubersManager::Mode::DaubHint;
    for(auto& card : cards->Cards()) card->ShowHints(isHinted);
}

void GameController::OnLastNumberComes() { AudioManager::PlayVoice("And"); }

void GameController::OnBallCalled(const BallData& ball)
{
    ballsView->CallNextNumber(ball);
    ShowHints();
    SoundsUtility::PlayNumberVoice(config->SoundsConfiguration, ball, round->CalledBallsCount(), player->GameSpeed());
    ShowCounters();
}

void GameController::OnCellDaubed(int card, GridPosition at, BingoRound::Why why)
{
    auto& cell = cards->Cards()[std::size_t(card)]->Cell(at);
    if(why == BingoRound::Why::Gift) return;
    if(why == BingoRound::Why::MagicBall) magicBall->LandOn(cell.Owner());
    AudioManager::PlaySound(why == BingoRound::Why::Tap ? "Daubing" : why == BingoRound::Why::MagicBall ? "MagicBallDrop" : "PowerupLand");
    if(!round->Cards()[std::size_t(card)].data.At(at).numberWasCalled) return;
    AddChild(daubEffect, effects)->SetWorldPosition(cell.Owner().WorldPosition());
}

void GameController::OnNumberWasUnmarked(int, int) { AudioManager::PlaySound("UnDaubing"); }

void GameController::OnPowerUpFlies(int card, GridPosition at, const PowerUpData& powerUp)
{
    auto& cell = cards->Cards()[std::size_t(card)]->Cell(at);
    auto item = AddChild(flyingPowerUp, effects);
    item->GetBelow<Sprite>()->SetPicture(PowerUpUIController::PictureOf(powerUp.powerUpType));
    item->SetWorldPosition(powerUpView->Owner().WorldPosition());
    item->SetScale(0.5f);
    ScaleTween::Begin(*item, 0.4f, {1, 1, 1})->SetEase(Ease::Back); // it rises from the button, then it flies
    auto flight = TweenTransformPosition::Begin(*item, BingoRound::FlySeconds - 0.4f, Ref(&cell.Owner()));
    flight->SetDelay(0.4f);
    flight->SetEase(Ease::InOut);
    cell.ExpectPowerUp(item);
}

void GameController::OnCellProfited(int card, GridPosition at, const PowerUpData* powerUp, BingoRound::Why why)
{
    auto& cell = cards->Cards()[std::size_t(card)]->Cell(at);
    auto profit = rewards->AddCellProfit(powerUp, why == BingoRound::Why::PowerUp);
    if(profit.coins > 0) {
        cell.PlayProfit(fmt::format("+{}", profit.coins));
        AudioManager::PlaySound("CoinLand");
    } else if(profit.isChest) {
        cell.PlayProfit("Chest!");
        AudioManager::PlaySound("ChestLand");
    } else cell.PlayProfit(fmt::format("+{} XP", profit.xp));
    ShowCounters();
}

void GameController::OnMultiplierUsed(PowerUpType type)
{
    bool isXp = type == PowerUpType::DoubleXp;
    int now = isXp ? ++rewards->XpMultiplier : ++rewards->CoinsMultiplier;
    if(isXp) ShowDoubleXpMessagePopup(CueSeconds, now);
    else ShowDoublePayoutMessagePopup(CueSeconds, now);
}

void GameController::OnBingoIsReady(int)
{
    if(autoDaubersManager->CurrentMode() == AutoDaubersManager::Mode::DaubHint) AudioManager::PlaySound("BingoIsReady");
}

void GameController::OnCardBingo(int card, int place)
{
    player->Statistic().Set(&PlayerStatistic::Bingo, player->Statistic().Bingo + 1);
    AddChild(winEffect, effects)->SetWorldPosition(cards->Cards()[std::size_t(card)]->Owner().WorldPosition());
    AudioManager::PlaySound("BingoFanfare");
    SoundsUtility::PlayBingoPlaceSound(place);
}

void GameController::OnCardBlocked(int)
{
    player->Statistic().Set(&PlayerStatistic::BadCall, player->Statistic().BadCall + 1);
    AudioManager::PlaySound("FalseBingo");
}

void GameController::OnCardUnblocked(int) { AudioManager::PlaySound("CardUnlocked"); }
void GameController::OnPowerUpLanded(int, GridPosition) { AudioManager::PlaySound("PowerupLand"); }
void GameController::OnPowerUpIsReady() { AudioManager::PlaySound("PowerupReady"); }

void GameController::OnPowerUpClicked()
{
    if(round->PowerUpCharge() < 1) return AudioManager::PlaySound("Locked");
    AudioManager::PlaySound("PowerupClick");
    if(round->UsePowerUp()) return;
    Analytic::SendEvent("booster_no_free_cells");
    ShowCantUseBoosterPopup();
}

void GameController::OnPowerUpWasUsed(PowerUpType type)
{
    player->RemoveUsedPowerUp(type);
    ShowCounters();
}

void GameController::OnMagicBallDropped(int card, GridPosition at)
{
    if(round->DropMagicBall(card, at)) player->UseMagicBall();
}

void GameController::OnCompanionBallThrown(SceneObject& ball, int card, GridPosition at)
{
    TweenTransformPosition::Begin(ball, RoundCompanion::FlySeconds, Ref(&cards->Cards()[std::size_t(card)]->Cell(at).Owner()))->SetEase(Ease::InOut);
}

void GameController::OnCompanionClockThrown(SceneObject& clock)
{
    TweenTransformPosition::Begin(clock, RoundCompanion::FlySeconds, Ref(&ballsView->Owner()))->SetEase(Ease::InOut);
}

void GameController::OnBingoTaken(const UserData& user, int place)
{
    ShowCounters();
    SoundsUtility::PlayBingosLeftCountSound(round->CountLeftBingo());
    topUsers->AddUser(user, place);
    if(user.IsPlayer) return;
    SoundsUtility::PlayOthersGettingBingoSound(round->CountLeftBingo());
    if(!InPlay()) return;
    news->Initialize(user, place);
    news->Announce();
}

}
