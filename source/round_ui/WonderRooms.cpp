/*
 * Runs the rooms with rules of their own: it explains them, offers an advertisement before some
 * rounds, and builds the round. CreateRound adds the room's error rate for bots to the setup and
 * passes it to CreateOwnRound, where each kind of room picks its cards and its round. A
 * demonstration takes the same path, then orders the calls by ShownAs. In progress rooms
 * CountBingo gathers the bingos by track until ShowBonus takes them.
 */
#include "round_ui/WonderRooms.h"
#include "core/Application.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "core/PersistenceManager.h"
#include "engine/Class.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "model/RoundStatistic.h"
#include "monetization/OffersManager.h"
#include "progression/QuestManager.h"
#include "round/MultiBingoRound.h"
#include "round_ui/AfterRound.h"
#include "round_ui/ExoticOffers.h"
#include "round_ui/GameUI.h"
#include "round_ui/HowToPlayPopup.h"
#include "round_ui/SpecialBonusPopup.h"
#include "ui/PopupExtensions.h"

namespace bingo {

REGISTER(UpgradeGameController);
REGISTER(TwoColumnsGameController);
REGISTER(CityFlightGameController);
REGISTER(AIGameController);
REGISTER(MultiBingoGameController);

namespace {
bool IsInQuest() { return QuestManager::Instance() && QuestManager::Instance()->IsPlayingQuestGame(); }
}

Task<bool> CustomLogicGameController::ShowStartRoundPopup()
{
    if(auto key = Game()->Name + "HowToPlay"; !PersistenceManager::GetBool(key, false)) {
        // Set before the wait, so that a popup that is never closed still counts as seen.
        PersistenceManager::SetBool(key, true);
        co_await Closed(ShowHowToPlay(), DestroyToken());
        co_return true;
    }
    auto player = Player::Instance();
    // The order matters: the flag is only set here, after the explanation and for players outside
    // the club. On a first visit the round after the explanation is therefore free of the offer
    // too, and the next one is the first that can have it.
    if(player->InVIPClub() || !std::exchange(notFirstTime, true) || IsInQuest()) co_return true;
    if(!ExoticBingoUtility::CanShowOffer(*player, *OffersManager::Instance())) co_return true;
    auto answered = co_await Closed(ShowWatchVideoAdToContinuePopup(), DestroyToken());
    // Only Cancel gives false. A popup that ends without an answer counts as a yes.
    co_return !answered || answered->DialogResult() != WatchVideoAdToContinuePopupController::Result::Cancel;
}

void CustomLogicGameController::CreateCombinationsView(const std::vector<BingoLine>&) { Ui().Combinations().InitializeToCustomLogic(Game()); }

// ---- How to play

void CustomLogicGameController::OnFirstFrame()
{
    GameController::OnFirstFrame();
    Ui().Combinations().RulesAsked.Add(this, &CustomLogicGameController::OnRulesAsked);
}

Ref<HowToPlayExoticBingoPopupController> CustomLogicGameController::ShowHowToPlay()
{
    return ShowHowToPlayExoticBingoPopup(dynamic_cast<const ExoticGame&>(*Game()), rules, this);
}

Held<BingoRound> CustomLogicGameController::CreateDemonstration()
{
    // A copy, so that the changed percentages stay out of the room's own configuration.
    auto room = *Game()->BingoRoomConfig();
    room.BingosPerRoomPersentMin = room.BingosPerRoomPersentMax = 100 * MultiBingoRound::MaxBingoCount;
    auto shown = CreateRound({.game = GameContext::BingoConfig->BingoGameConfig, .room = room, .timeBetweenCalls = 0.9f, .powerups = {},
        .others = {}, .player = std::make_shared<UserData>()});
    auto& card = shown->Cards().front().data;
    auto numbers = card.GetNumbers();
    // The numbers come from this card, so Find has an answer for each. Equal ranks keep their
    // order. With a walker, a number beside the centre gets 1 and the one at (0, 0) gets 4, so it
    // is called later.
    std::ranges::stable_sort(numbers, {}, [&](int number) { return ShownAs(card, *card.Find(number)); });
    shown->TrySetUncalledNumbersOrder(numbers);
    return shown;
}

std::optional<ScenarioLocation> CustomLogicGameController::GetOfferLocation(bool wasLevelUp) const
{
    if(Application::Instance()->Mode().main == ApplicationMode::Light) return {};
    auto usual = GameController::GetOfferLocation(wasLevelUp);
    if(IsInQuest()) return usual;
    // An empty answer equals neither location and is passed on as it is.
    return usual == ScenarioLocation::LevelUp ? ScenarioLocation::LevelUpExotic
        : usual == ScenarioLocation::GameRoundOver ? ScenarioLocation::GameRoundOverExotic : usual;
}

Held<BingoRound> CustomLogicGameController::CreateRound(const BingoRound::Setup& setup)
{
    auto& room = dynamic_cast<const ExoticGame&>(*Game());
    auto own = setup;
    own.botErrorProbability = room.BotsErrorRate;
    return CreateOwnRound(own, room);
}

void ProgressGameController::OnFirstFrame()
{
    CustomLogicGameController::OnFirstFrame();
    Ui().ToProgressGameMode();
}

Held<BingoRound> ProgressGameController::CreateOwnRound(const BingoRound::Setup& setup, const ExoticGame& room)
{
    // The function keeps this controller and a reference to the room, so both must outlive the
    // provider's last call of it.
    auto cards = New<ProgressCardProvider>(false, [&] { return CreateProgressData(room); });
    return New<ProgressRound>(setup, *cards, *New<BasicBallsSequenceProvider>(), room.BotsPowerups);
}

int ProgressGameController::ShownAs(const CardData& card, GridPosition at) const
{
    // Numbers without a kind get the largest rank and come last. A subclass that negates the rank
    // brings them first, and the negated value still fits an int.
    return card.Progress->KindOf(card.At(at).number).value_or(std::numeric_limits<int>::max());
}

void ProgressGameController::CountBingo(int card)
{
    auto festival = GameContext::BingoConfig->EventsConfig.GetGameEventForGame(Game()->Name);
    if(!festival) return;
    auto track = std::size_t(dynamic_cast<ProgressRound&>(*Round()).Progress(card).GetBingoProgressIndex());
    // Only ever grows. With one entry so far, a bingo on track 2 makes it three, and track 1 stays
    // at 0.
    bingosByTrack.resize(std::max(bingosByTrack.size(), track + 1));
    ++bingosByTrack[track];
    Player::Instance()->Statistic().AddGameEventProgress(*festival, int(track));
}

Task<> ProgressGameController::ShowBonus(Ref<AfterRound> after)
{
    // Emptied even without a festival, so that the next round counts from nothing.
    auto brought = std::exchange(bingosByTrack, {});
    auto festival = GameContext::BingoConfig->EventsConfig.GetGameEventForGame(Game()->Name);
    if(!festival) co_return;
    co_await Closed(ShowSpecialBonusPopup(*festival, brought, PopupMode::Default), after->Token);
}

std::shared_ptr<IProgressData> UpgradeGameController::CreateProgressData(const ExoticGame& room) const
{
    return std::make_shared<UpgradeData>(int(room.Loots.size()), stepsForProgress, progressCountForBingo);
}

Held<BingoRound> AIGameController::CreateOwnRound(const BingoRound::Setup& setup, const ExoticGame& room)
{
    // The walker starts in the free centre.
    auto cards = New<ProgressCardProvider>(true, [&] { return CreateProgressData(room); });
    return New<WalkerRound>(setup, *cards, *New<BasicBallsSequenceProvider>(), room.BotsPowerups, figure);
}

Held<BingoRound> MultiBingoGameController::CreateOwnRound(const BingoRound::Setup& setup, const ExoticGame&)
{
    return New<MultiBingoRound>(setup, *New<BasicCardProvider>(), *New<BasicBallsSequenceProvider>());
}

}
