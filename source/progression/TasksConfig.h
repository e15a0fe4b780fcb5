#pragma once
#include "core/ITagConfigProvider.h"

namespace bingo {

// Where a goal counts: in a given room, in the newest open one, in all rooms, or in a random open one.
enum class SceneType { Specific, Last, Any, Previous };
BOOST_DESCRIBE_ENUM(SceneType, Specific, Last, Any, Previous)

// A possible goal of a day or a quest.
struct TaskTemplate {
    float Weight = 0; // its chance among the others
    std::string Name; // the kind: what is counted
    std::string Scene;
    bingo::SceneType SceneType = bingo::SceneType::Specific;
    int NeededValue = 0;
    std::string Description; // a power-up's name in braces is shown as its icon
    bool FirstTask = false; // may only stand first in a day's list
    bool IsBigReward = false;
};
BOOST_DESCRIBE_STRUCT(TaskTemplate, (), (Weight, Name, Scene, SceneType, NeededValue, Description, FirstTask, IsBigReward))

// The tag "daily_tasks". The multipliers are for the coins that the player's next level brings.
struct BingoTasksConfig {
    int StandardTasksRewardMultiplier = 0, StandardTasksRewardBoosters = 0;
    int DifficultTasksRewardMultiplier = 0, DifficultTasksRewardBoosters = 0;
    int TasksSequenceRewardMultiplier = 0, TasksSequenceRewardBoosters = 0;
    int PromoLaunchNumber = 0;
    int StandardTasksInDayCount = 0, DifficultTasksInDayCount = 0;
    int MinDaysCount = 0, MaxDaysCount = 0; // of a sequence
    std::vector<std::vector<TaskTemplate>> FirstTasks; // a new player's first days
    std::vector<TaskTemplate> StandardTemplates, DifficultTemplates;

    void Initialize(const ITagConfigProvider& tags);
};
BOOST_DESCRIBE_STRUCT(BingoTasksConfig, (), (StandardTasksRewardMultiplier, StandardTasksRewardBoosters, DifficultTasksRewardMultiplier,
    DifficultTasksRewardBoosters, TasksSequenceRewardMultiplier, TasksSequenceRewardBoosters, PromoLaunchNumber, StandardTasksInDayCount,
    DifficultTasksInDayCount, MinDaysCount, MaxDaysCount, FirstTasks, StandardTemplates, DifficultTemplates))

}
