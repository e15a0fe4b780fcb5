#include "round_ui/WonderRooms.h"
#include "core/PersistenceManager.h"
#include "engine/Class.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "monetization/OffersManager.h"
#include "round/MultiBingoRound.h"
#include "round_ui/HowToPlayPopup.h"
#include "ui/PopupExtensions.h"

namespace bingo {

REGISTER(UpgradeGameController);
REGISTER(TwoColumnsGameController);
REGISTER(CityFlightGameController);
REGISTER(AIGameController);
REGISTER(MultiBingoGameController);

Task<> CustomLogicGameController::Welcome()
{
    Player::Instance()->Statistic().Set(&PlayerStatistic::LastPlayedExoticGame, Game()->Name);
    auto key = Game()->Name + "HowToPlay";
    if(PersistenceManager::GetBool(key, false)) co_return;
    PersistenceManager::SetBool(key, true);
    co_await Closed(ShowHowToPlayExoticBingoPopup(dynamic_cast<const ExoticGame&>(*Game()), rules), DestroyToken());
}

ScenarioLocation CustomLogicGameController::GetOfferLocation(bool wasLevelUp) const
{
    return wasLevelUp ? ScenarioLocation::LevelUpExotic : ScenarioLocation::GameRoundOverExotic;
}

Held<BingoRound> CustomLogicGameController::CreateRound(const BingoRound::Setup& setup)
{
    auto& room = dynamic_cast<const ExoticGame&>(*Game());
    auto own = setup;
    own.botErrorProbability = room.BotsErrorRate;
    return CreateOwnRound(own, room);
}

Held<BingoRound> ProgressGameController::CreateOwnRound(const BingoRound::Setup& setup, const ExoticGame& room)
{
    auto cards = New<ProgressCardProvider>(false, [&] { return CreateProgressData(room); });
    return New<ProgressRound>(setup, *cards, *New<BasicBallsSequenceProvider>(), room.BotsPowerups);
}

std::shared_ptr<IProgressData> UpgradeGameController::CreateProgressData(const ExoticGame& room) const
{
    return std::make_shared<UpgradeData>(int(room.Loots.size()), stepsForProgress, progressCountForBingo);
}

Held<BingoRound> AIGameController::CreateOwnRound(const BingoRound::Setup& setup, const ExoticGame& room)
{
    auto cards = New<ProgressCardProvider>(true, [&] { return CreateProgressData(room); }); // he begins in the free centre
    return New<WalkerRound>(setup, *cards, *New<BasicBallsSequenceProvider>(), room.BotsPowerups, figure);
}

Held<BingoRound> MultiBingoGameController::CreateOwnRound(const BingoRound::Setup& setup, const ExoticGame&)
{
    return New<MultiBingoRound>(setup, *New<BasicCardProvider>(), *New<BasicBallsSequenceProvider>());
}

}
