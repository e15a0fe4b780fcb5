#include "progression/DailyTasksManager.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "core/MathUtility.h"
#include "core/TimeManager.h"
#include "engine/Class.h"
#include "engine/Format.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "model/PuzzlesUtility.h"
#include "round_ui/GameController.h"

namespace bingo {

REGISTER(DailyTasksManager);

namespace {

constexpr std::pair<PowerUpType, const char*> BoosterKinds[]{{PowerUpType::InstantBingo, "UseXInstantBingoBoosters"},
    {PowerUpType::DoubleWildCell, "UseXDoubleWildBoosters"}, {PowerUpType::WildCell, "UseXWildBoosters"}, {PowerUpType::DoubleXp, "UseXDoubleXPBoosters"},
    {PowerUpType::DoubleMoney, "UseXDoublePayoutBoosters"}, {PowerUpType::ChestCell, "UseXChestBoosters"}, {PowerUpType::MoneyCell, "UseXCoinCellBoosters"}};

// A configuration may name kinds that a later version of the game counts.
bool IsKnown(const TaskTemplate& task)
{
    static const std::set<std::string> kinds{"DaubXNumbers", "PlayXRounds", "CollectXChests", "UseXBoosters", "ClaimBingoXTimes", "ClaimBingo2TimesInOneRound",
        "ClaimBingo3TimesInOneRound", "Claim1PlaceOrBetterBingoXTimes", "Claim5PlaceOrBetterBingoXTimes", "Claim10PlaceOrBetterBingoXTimes",
        "ClaimBingoWithoutBoostersInRound", "EarnXCoins", "EarnXBingoChips", "CollectXPuzzlePieces", "LevelUp"};
    return kinds.contains(task.Name) || std::any_of(std::begin(BoosterKinds), std::end(BoosterKinds), [&](auto& kind) { return task.Name == kind.second; });
}

BingoTasksConfig Config()
{
    BingoTasksConfig config;
    ReadJson(boost::json::value(GameContext::BingoConfig->TasksConfig), config);
    for(auto& task : config.DifficultTemplates) task.IsBigReward = true;
    return config;
}

// No kind twice on one day, as long as there are others.
void Draw(std::vector<TaskTemplate>& day, std::vector<TaskTemplate> from, int count)
{
    std::erase_if(from, [&](auto& task) { return !IsKnown(task) || (task.FirstTask && !day.empty()); });
    while(count-- > 0 && !from.empty()) {
        std::vector<float> weights;
        for(auto& task : from) weights.push_back(task.Weight);
        day.push_back(MathUtility::SelectRandomValue(std::as_const(from), weights));
        std::erase_if(from, [&](auto& task) { return task.FirstTask || task.Name == day.back().Name; });
    }
}

// None: every room will do.
Ref<Game> RoomFor(const TaskTemplate& task)
{
    if(task.SceneType == SceneType::Any || !GameContext::GameFlow) return {};
    std::vector<Ref<Game>> open;
    for(auto& game : GameContext::GameFlow->Games()) {
        if(game->Level() > Player::Instance()->Level()) continue;
        if(task.SceneType == SceneType::Specific && game->Name == task.Scene) return game;
        open.push_back(game);
    }
    if(open.empty() || task.SceneType == SceneType::Specific) return {};
    return task.SceneType == SceneType::Last ? open.back() : MathUtility::SelectRandomValue(open);
}

TaskInfo MakeTask(const TaskTemplate& task)
{
    auto room = RoomFor(task);
    return {.Name = task.Name, .Scene = room ? room->Name : "", .NeededValue = task.NeededValue,
        .Description = Format(task.Description, {room ? room->Title : "any room"}), .IsBigReward = task.IsBigReward};
}

}

// ---- The day

void DailyTasksManager::EnsureTasksStarted()
{
    if(std::exchange(isStarted, true)) return;
    Renew();
    TimeManager::Instance()->LocalDayChanged.Add(this, &DailyTasksManager::Renew);
    GameController::RoundBegins.Add(this, &DailyTasksManager::Watch);
    owned = Owned();
    Player::Instance()->EntitiesChanged.Add(this, &DailyTasksManager::OnPlayerChanged);
}

void DailyTasksManager::Renew()
{
    auto player = Player::Instance();
    auto time = TimeManager::Instance();
    DailyTasksSequence sequence{.StartDate = time->GetUtcTime(), .IsFirstTimeTasks = true};
    if(auto& data = player->DailyTasks()) {
        sequence = data->DailyTasksSequence;
        int days = time->GetLocalDaysCount(sequence.StartDate);
        if(days <= sequence.DayIndex) return;
        for(std::size_t i = 0; i < Tasks().size(); ++i) Collect(i);
        sequence.DayIndex = days;
    }
    player->SetDailyTasks({sequence, TasksOfDay(sequence)});
}

std::vector<TaskInfo> DailyTasksManager::TasksOfDay(const DailyTasksSequence& sequence) const
{
    auto config = Config();
    std::vector<TaskTemplate> day;
    if(sequence.IsFirstTimeTasks && std::size_t(sequence.DayIndex) < config.FirstTasks.size()) day = config.FirstTasks[std::size_t(sequence.DayIndex)];
    else {
        Draw(day, config.StandardTemplates, config.StandardTasksInDayCount);
        Draw(day, config.DifficultTemplates, config.DifficultTasksInDayCount);
    }
    std::vector<TaskInfo> tasks;
    for(auto& task : day) if(IsKnown(task)) tasks.push_back(MakeTask(task));
    return tasks;
}

// ---- Rewards

std::vector<TaskInfo> DailyTasksManager::Tasks() const
{
    auto& data = Player::Instance()->DailyTasks();
    return data ? data->DailyTasks : std::vector<TaskInfo>();
}

int DailyTasksManager::ReadyCount() const
{
    auto tasks = Tasks();
    return int(std::count_if(tasks.begin(), tasks.end(), IsReady));
}

RewardItems DailyTasksManager::GetTaskReward(bool isBigReward) const
{
    auto config = Config();
    auto player = Player::Instance();
    int coins = GameContext::BingoConfig->LevelsConfig.GetConfigForLevel(player->ExperienceMode(), player->Level()).LevelUpRewardCoins;
    if(isBigReward) return {.Coins = coins * config.DifficultTasksRewardMultiplier, .Powerups = config.DifficultTasksRewardBoosters};
    return {.Coins = coins * config.StandardTasksRewardMultiplier, .Powerups = config.StandardTasksRewardBoosters};
}

void DailyTasksManager::Collect(std::size_t index)
{
    auto player = Player::Instance();
    auto data = player->DailyTasks();
    if(!data || index >= data->DailyTasks.size() || !IsReady(data->DailyTasks[index])) return;
    auto& task = data->DailyTasks[index];
    task.RewardWasCollected = true;
    player->SetDailyTasks(*data);
    player->AddReward(GetTaskReward(task.IsBigReward), false, task.IsBigReward ? "daily_task_big" : "daily_task");
}

// ---- What counts

void DailyTasksManager::Watch(BingoRound& round, const Game& game)
{
    room = game.Name;
    bingos = 0;
    powerUpWasUsed = false;
    round.CellDaubed.Add(this, &DailyTasksManager::OnCellDaubed);
    round.CellProfited.Add(this, &DailyTasksManager::OnCellProfited);
    round.Events.CardBingo.Add(this, &DailyTasksManager::OnCardBingo);
    round.Events.PowerUpWasUsed.Add(this, &DailyTasksManager::OnPowerUpWasUsed);
    round.Finished.Add(this, &DailyTasksManager::OnFinished);
}

void DailyTasksManager::OnCellDaubed(int, GridPosition, BingoRound::Why why)
{
    if(why != BingoRound::Why::Gift) Count({{"DaubXNumbers", 1}});
}

void DailyTasksManager::OnCellProfited(int, GridPosition, const PowerUpData* powerUp, BingoRound::Why)
{
    if(powerUp && powerUp->powerUpType == PowerUpType::ChestCell) Count({{"CollectXChests", 1}});
}

void DailyTasksManager::OnCardBingo(int, int place)
{
    ++bingos;
    Amounts amounts{{"ClaimBingoXTimes", 1}};
    for(int last : {1, 5, 10}) if(place <= last) amounts[fmt::format("Claim{}PlaceOrBetterBingoXTimes", last)] = 1;
    Count(amounts);
}

void DailyTasksManager::OnPowerUpWasUsed(PowerUpType type)
{
    powerUpWasUsed = true;
    Amounts amounts{{"UseXBoosters", 1}};
    for(auto& [booster, kind] : BoosterKinds) if(booster == type) amounts[kind] = 1;
    Count(amounts);
}

void DailyTasksManager::OnFinished(bool)
{
    Count({{"PlayXRounds", 1}, {"ClaimBingo2TimesInOneRound", bingos >= 2}, {"ClaimBingo3TimesInOneRound", bingos >= 3},
        {"ClaimBingoWithoutBoostersInRound", bingos > 0 && !powerUpWasUsed}});
}

DailyTasksManager::Amounts DailyTasksManager::Owned()
{
    auto player = Player::Instance();
    int pieces = 0;
    for(auto& [game, mask] : player->Puzzles()) pieces += PuzzlesUtility::GetPuzzlesCount(mask);
    return {{"EarnXCoins", player->Coins()}, {"EarnXBingoChips", player->Bingo()}, {"CollectXPuzzlePieces", pieces}, {"LevelUp", player->Level()}};
}

void DailyTasksManager::OnPlayerChanged(const PlayerFields&, bool isExternal)
{
    auto grown = Owned();
    auto before = std::exchange(owned, grown);
    for(auto& [kind, amount] : grown) amount -= before[kind];
    if(!isExternal) Count(grown);
}

void DailyTasksManager::Count(const Amounts& amounts)
{
    auto data = Player::Instance()->DailyTasks();
    if(!data) return;
    bool hasCounted = false;
    for(auto& task : data->DailyTasks) {
        auto found = amounts.find(task.Name);
        if(IsCompleted(task) || found == amounts.end() || found->second <= 0 || (!task.Scene.empty() && task.Scene != room)) continue;
        task.CurrentValue = int(std::min<std::int64_t>(task.CurrentValue + found->second, task.NeededValue));
        hasCounted = true;
    }
    if(hasCounted) Player::Instance()->SetDailyTasks(*data);
}

}
