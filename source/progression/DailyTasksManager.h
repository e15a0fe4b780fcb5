#pragma once
#include "analytics/IBingoAnalytic.h"
#include "core/RewardDictionary.h"
#include "core/Singleton.h"
#include "model/PlayerField.h"
#include "progression/DailyTask.h"
#include "progression/TasksConfig.h"

namespace bingo {

class BingoConfig;
class DailyTasksPopupController;

// A few goals for every local day, to be reached one after the other: only the first open one counts. Each is paid as soon as it
// is completed. Several days form a sequence, which has its own reward for enough goals.
class DailyTasksManager : public Singleton<DailyTasksManager> {
public:
    Event<> StateChanged;

    void Initialize(Ref<BingoConfig> config);
    void SetConfig(Ref<BingoConfig> config); // today's tasks stay
    void EnsureTasksStarted(); // after the tutorial; before, there are no tasks
    bool HasStarted() const { return isStarted; }

    // ---- The day
    const std::vector<Held<DailyTask>>& DailyTasks() const { return tasks; }
    Ref<DailyTask> CurrentTask() const { return currentTask; } // none: all are done
    int TasksCount() const; // still open
    const bingo::DailyTasksSequence& DailyTasksSequence() const { return sequence; }
    std::int64_t NextTime() const; // when the next day's tasks come
    RewardDictionary GetTaskReward(bool isBigReward) const;
    RewardDictionary GetTasksSequenceReward() const;

    // ---- What the player wants
    Ref<DailyTasksPopupController> ShowTasks();
    void PlayTask(); // the current one
    void CollectSequence();
    static bool DailyTasksPopupWasShown();
    Task<> ShowNews(CancelToken token); // of completed tasks; ends when the player has seen it all

private:
    struct Reached { TaskInfo Task; RewardDictionary Reward; };

    void SetData(const DailyTasksData& data);
    DailyTasksData GetData() const;
    void Save();
    void Renew();
    void OnPlayerChanged(const PlayerFields& fields, bool);
    void OnLevelLoaded() { Tell().Forget(); } // news that the player hasn't seen in the room

    void SelectCurrentTask();
    void StopCurrentTask();
    void OnTaskChanged();
    void AddReward(DailyTask& task);
    RewardDictionary Pay(const TaskInfo& task, std::size_t index);
    EventParameters ParametersOf(const TaskInfo& task, std::size_t index) const;
    Task<> Tell();

    BingoTasksConfig config;
    bingo::DailyTasksSequence sequence;
    std::vector<Held<DailyTask>> tasks;
    Held<DailyTask> currentTask;
    std::vector<Reached> news; // completed tasks that the player hasn't heard of yet
    Task<bool> entering = Done(false); // a task's room
    bool isStarted = false, isTelling = false;

    BOOST_DESCRIBE_CLASS(DailyTasksManager, (Component), (), (), ())
};

}
