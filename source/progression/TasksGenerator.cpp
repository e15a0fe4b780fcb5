/*
 * Builds the tasks of one day from weighted templates and keeps those for which a scene can be
 * found. Both public ways to a day, the scripted first days and the random ones, pass through
 * CreateTasks, which replaces what can't be played, and then through Announce, which reports the
 * result to analytics. Nothing is stored here: the caller keeps the returned sequence and advances
 * its day.
 */
#include "progression/TasksGenerator.h"
#include "analytics/Analytic.h"
#include "core/MathUtility.h"
#include "core/TimeManager.h"
#include "progression/BingoScenesProvider.h"
#include "progression/TasksCounter.h"

namespace bingo {

namespace {

using Templates = std::vector<TaskTemplate>;

// The result points into the given list, so that list must outlive it. Null means that no template
// has both a positive weight and a known kind.
const TaskTemplate* Draw(const Templates& from)
{
    std::vector<const TaskTemplate*> known;
    std::vector<float> weights;
    for(auto& task : from)
        if(task.Weight > 0 && TasksCounter::IsKnown(task.Name)) known.push_back(&task), weights.push_back(task.Weight);
    return known.empty() ? nullptr : MathUtility::SelectRandomValue(std::as_const(known), weights);
}

// Draws are independent, so one template can come up twice in a day. If nothing can be drawn, the
// day just stays shorter.
void Draw(Templates& day, const Templates& from, int count)
{
    while(count-- > 0) if(auto drawn = Draw(from)) day.push_back(*drawn);
}

// No value: the task can't be played now, or not at this index.
std::optional<TaskInfo> TryCreate(const TaskTemplate& task, std::size_t index)
{
    if((task.FirstTask && index > 0) || !TasksCounter::IsKnown(task.Name)) return {};
    auto scene = BingoScenesProvider::Instance()->TryGetScene(task.Scene, task.SceneType, task.Name, task.NeededValue);
    if(!scene) return {};
    return TaskInfo{.Name = task.Name, .Scene = *scene, .NeededValue = task.NeededValue, .Description = task.Description,
        .IsBigReward = task.IsBigReward};
}

}

DailyTasksData TasksGenerator::GetFirstTimeTasks(const BingoTasksConfig& config)
{
    if(config.FirstTasks.empty()) return GenerateTasksForNextDay(config, {});
    DailyTasksSequence sequence{.DaysCount = int(config.FirstTasks.size()), .StartDate = TimeManager::UnixTime(), .IsFirstTimeTasks = true};
    // Tasks with a big reward don't add to the goal: two days of three tasks, one of them big in
    // each, need 4.
    for(auto& day : config.FirstTasks) sequence.NeededValue += int(std::ranges::count(day, false, &TaskTemplate::IsBigReward));
    return Announce({sequence, CreateTasks(config, config.FirstTasks.front())});
}

DailyTasksSequence TasksGenerator::CreateSequence(const BingoTasksConfig& config)
{
    // The upper bound is raised to the lower one, so a config with a smaller maximum still gives a
    // valid range.
    int days = MathUtility::GetRandom(config.MinDaysCount, std::max(config.MinDaysCount, config.MaxDaysCount));
    // Difficult tasks are left out here too: 7 days with 3 standard tasks need 21.
    return {.NeededValue = days * config.StandardTasksInDayCount, .DaysCount = days, .StartDate = TimeManager::UnixTime()};
}

DailyTasksData TasksGenerator::GenerateTasksForNextDay(const BingoTasksConfig& config, const std::optional<DailyTasksSequence>& currentSequence)
{
    auto sequence = currentSequence ? *currentSequence : CreateSequence(config);
    Templates day;
    // Past the last scripted day, a first-time sequence goes on with random tasks instead of
    // reading beyond the list.
    if(sequence.IsFirstTimeTasks && std::size_t(sequence.DayIndex) < config.FirstTasks.size())
        day = config.FirstTasks[std::size_t(sequence.DayIndex)];
    else {
        Draw(day, config.StandardTemplates, config.StandardTasksInDayCount);
        Draw(day, config.DifficultTemplates, config.DifficultTasksInDayCount);
    }
    return Announce({sequence, CreateTasks(config, day)});
}

// An impossible task is drawn again. If that finds none, the first possible one of the list is taken. If there is none, the
// day has fewer tasks.
std::vector<TaskInfo> TasksGenerator::CreateTasks(const BingoTasksConfig& config, const Templates& templates)
{
    constexpr int Redraws = 50;
    std::vector<TaskInfo> tasks;
    for(auto& wanted : templates) {
        // The replacement comes from the pool of the same reward size, so the day keeps its mix.
        auto& others = wanted.IsBigReward ? config.DifficultTemplates : config.StandardTemplates;
        // The index counts the tasks made so far, not the templates tried. If the first template
        // yields nothing, the next one is still at index 0 and may be a FirstTask.
        auto task = TryCreate(wanted, tasks.size());
        for(int i = 0; i < Redraws && !task; ++i)
            if(auto drawn = Draw(others)) task = TryCreate(*drawn, tasks.size());
        // Weights are ignored here, so even a template with weight 0 can fill the gap.
        for(auto other = others.begin(); other != others.end() && !task; ++other) task = TryCreate(*other, tasks.size());
        if(task) tasks.push_back(*task);
    }
    return tasks;
}

DailyTasksData TasksGenerator::Announce(DailyTasksData data)
{
    auto& sequence = data.DailyTasksSequence;
    EventParameters parameters{{"days_count", sequence.DaysCount}, {"day_index", sequence.DayIndex}, {"needed_value", sequence.NeededValue},
        {"tasks_count", int(data.DailyTasks.size())}};
    for(std::size_t i = 0; i < data.DailyTasks.size(); ++i) parameters[fmt::format("task_{}", i)] = data.DailyTasks[i].Description;
    Analytic::SendEvent("daily_tasks_creation", parameters);
    return data;
}

}
