#include "progression/DailyTasksManager.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "core/MathUtility.h"
#include "core/TimeManager.h"
#include "engine/Class.h"
#include "engine/Format.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "model/RewardUtility.h"
#include "monetization/GameLogicAdapter.h"

namespace bingo {

REGISTER(DailyTasksManager);
REGISTER_SECTION(BingoTasksConfig)

void BingoTasksConfig::Initialize(const ITagConfigProvider& tags)
{
    tags.Read("daily_tasks", *this);
    for(auto& task : DifficultTemplates) task.IsBigReward = true;
}

namespace {

const BingoTasksConfig& Config() { return GameContext::BingoConfig->Get<BingoTasksConfig>(); }

// No kind twice on one day, as long as there are others.
void Draw(std::vector<TaskTemplate>& day, std::vector<TaskTemplate> from, int count)
{
    std::erase_if(from, [&](auto& task) { return !TasksCounter::IsKnown(task.Name) || (task.FirstTask && !day.empty()); });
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
    counter->Counted.Add(this, &DailyTasksManager::Count);
    counter->Start();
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
    for(auto& task : day) if(TasksCounter::IsKnown(task.Name)) tasks.push_back(MakeTask(task));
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

RewardDictionary DailyTasksManager::GetTaskReward(bool isBigReward) const
{
    auto& config = Config();
    auto player = Player::Instance();
    int coins = GameContext::BingoConfig->LevelsConfig.GetConfigForLevel(player->ExperienceMode(), player->Level()).LevelUpRewardCoins;
    if(isBigReward) return RewardUtility::GetReward(0, coins * config.DifficultTasksRewardMultiplier, config.DifficultTasksRewardBoosters);
    return RewardUtility::GetReward(0, coins * config.StandardTasksRewardMultiplier, config.StandardTasksRewardBoosters);
}

void DailyTasksManager::Collect(std::size_t index)
{
    auto player = Player::Instance();
    auto data = player->DailyTasks();
    if(!data || index >= data->DailyTasks.size() || !IsReady(data->DailyTasks[index])) return;
    auto& task = data->DailyTasks[index];
    task.RewardWasCollected = true;
    player->SetDailyTasks(*data);
    GameLogicAdapter::AddReward(GetTaskReward(task.IsBigReward), task.IsBigReward ? "daily_task_big" : "daily_task", false, false);
}

void DailyTasksManager::Count(const TasksCounter::Amounts& amounts)
{
    auto data = Player::Instance()->DailyTasks();
    if(!data) return;
    bool hasCounted = false;
    for(auto& task : data->DailyTasks) hasCounted |= counter->Count(task, amounts);
    if(hasCounted) Player::Instance()->SetDailyTasks(*data);
}

}
