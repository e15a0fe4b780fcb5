#pragma once
#include "model/DailyTasksData.h"
#include "progression/TasksConfig.h"

namespace bingo {

// Draws a day's tasks, and begins the rows of days in which they stand.
class TasksGenerator {
public:
    static DailyTasksData GetFirstTimeTasks(const BingoTasksConfig& config); // of a new player
    static DailyTasksData GenerateTasksForNextDay(const BingoTasksConfig& config, const std::optional<DailyTasksSequence>& currentSequence); // none: a new one
    static DailyTasksSequence CreateSequence(const BingoTasksConfig& config);
    static std::vector<TaskInfo> CreateTasks(const BingoTasksConfig& config, const std::vector<TaskTemplate>& templates); // each of them possible

private:
    static DailyTasksData Announce(DailyTasksData data);
};

}
