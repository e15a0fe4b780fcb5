#pragma once
#include "engine/Common.h"

namespace bingo {

// One goal, as it is stored.
struct TaskInfo {
    std::string Name;  // the kind
    std::string Scene; // the room's; none: any room
    int CurrentValue = 0, NeededValue = 0;
    std::string Description;
    bool IsBigReward = false, RewardWasCollected = false;

    bool IsReached() const { return CurrentValue >= NeededValue; }
    bool IsReady() const { return IsReached() && !RewardWasCollected; } // he has yet to hear of it
    bool operator==(const TaskInfo&) const = default;
};
BOOST_DESCRIBE_STRUCT(TaskInfo, (), (Name, Scene, CurrentValue, NeededValue, Description, IsBigReward, RewardWasCollected))

// Some days of tasks, with a reward of their own for enough of them.
struct DailyTasksSequence {
    int CurrentValue = 0, NeededValue = 0;
    int DaysCount = 0, DayIndex = 0;
    std::int64_t StartDate = 0;
    bool RewardWasCollected = false, IsFirstTimeTasks = false;

    bool IsCompleted() const { return CurrentValue >= NeededValue; }
    bool operator==(const DailyTasksSequence&) const = default;
};
BOOST_DESCRIBE_STRUCT(DailyTasksSequence, (), (CurrentValue, NeededValue, DaysCount, DayIndex, StartDate, RewardWasCollected, IsFirstTimeTasks))

struct DailyTasksData {
    bingo::DailyTasksSequence DailyTasksSequence;
    std::vector<TaskInfo> DailyTasks;
    bool operator==(const DailyTasksData&) const = default;
};
BOOST_DESCRIBE_STRUCT(DailyTasksData, (), (DailyTasksSequence, DailyTasks))

}
