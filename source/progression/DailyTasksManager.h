#pragma once
#include "core/RewardDictionary.h"
#include "core/Singleton.h"
#include "progression/TasksConfig.h"
#include "progression/TasksCounter.h"

namespace bingo {

// A few goals for every local day. All of them count at once in whatever room the player is, and each holds its reward
// ready until he takes it; what he has left lying is paid when the next day's goals come.
class DailyTasksManager : public Singleton<DailyTasksManager> {
public:
    void EnsureTasksStarted(); // the lobby is open: there are tasks from now on

    std::vector<TaskInfo> Tasks() const;
    int ReadyCount() const; // rewards to take
    RewardDictionary GetTaskReward(bool isBigReward) const;
    void Collect(std::size_t task); // nothing unless it is ready

    static bool IsCompleted(const TaskInfo& task) { return TasksCounter::IsCompleted(task); }
    static bool IsReady(const TaskInfo& task) { return TasksCounter::IsReady(task); }

private:
    void Renew();
    std::vector<TaskInfo> TasksOfDay(const DailyTasksSequence& sequence) const;
    void Count(const TasksCounter::Amounts& amounts);

    bool isStarted = false;
    Held<TasksCounter> counter = New<TasksCounter>();

    BOOST_DESCRIBE_CLASS(DailyTasksManager, (Component), (), (), ())
};

}
