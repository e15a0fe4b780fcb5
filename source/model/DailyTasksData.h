#pragma once
#include "engine/Common.h"

namespace bingo {

// One goal, as it is stored.
struct TaskInfo {
    std::string Name;  // the kind
    std::string Scene; // the room's; empty: it counts in any room
    int CurrentValue = 0, NeededValue = 0;
    std::string Description;
    bool IsBigReward = false, RewardWasCollected = false;

    bool IsReached() const { return CurrentValue >= NeededValue; }
    bool IsReady() const { return IsReached() && !RewardWasCollected; } // the reward hasn't been given yet
    bool operator==(const TaskInfo&) const = default;
};
BOOST_DESCRIBE_STRUCT(TaskInfo, (), (Name, Scene, CurrentValue, NeededValue, Description, IsBigReward, RewardWasCollected))

// The tasks of several days, with an extra reward for completing enough of them.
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
