#pragma once
#include "model/DailyTasksData.h"
#include "progression/TasksConfig.h"

namespace bingo {

// Draws a day's tasks, and creates new sequences of days.
class TasksGenerator {
public:
    static DailyTasksData GetFirstTimeTasks(const BingoTasksConfig& config); // of a new player
    // Without a sequence, it begins a new one.
    static DailyTasksData GenerateTasksForNextDay(const BingoTasksConfig& config, const std::optional<DailyTasksSequence>& currentSequence);
    static DailyTasksSequence CreateSequence(const BingoTasksConfig& config);
    // Replaces impossible tasks.
    static std::vector<TaskInfo> CreateTasks(const BingoTasksConfig& config, const std::vector<TaskTemplate>& templates);

private:
    static DailyTasksData Announce(DailyTasksData data);
};

}
