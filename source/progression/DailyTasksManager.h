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
// is completed. Some days make a row, with a reward of its own for enough goals.
class DailyTasksManager : public Singleton<DailyTasksManager> {
public:
    Event<> StateChanged;

    void Initialize(Ref<BingoConfig> config);
    void SetConfig(Ref<BingoConfig> config); // what the day has brought stays
    void EnsureTasksStarted(); // the player knows the game: there are tasks from now on
    bool HasStarted() const { return isStarted; }

    // ---- The day
    const std::vector<Held<DailyTask>>& DailyTasks() const { return tasks; }
    Ref<DailyTask> CurrentTask() const { return currentTask; } // none: all are done
    int TasksCount() const; // still open
    const bingo::DailyTasksSequence& DailyTasksSequence() const { return sequence; }
    std::int64_t NextTime() const; // when the next day's come
    RewardDictionary GetTaskReward(bool isBigReward) const;
    RewardDictionary GetTasksSequenceReward() const;

    // ---- What the player wants
    Ref<DailyTasksPopupController> ShowTasks();
    void PlayTask(); // the one that counts
    void CollectSequence();
    static bool DailyTasksPopupWasShown();
    Task<> ShowNews(CancelToken token); // of what he has reached; done when he has seen it all

private:
    struct Reached { TaskInfo Task; RewardDictionary Reward; };

    void SetData(const DailyTasksData& data);
    DailyTasksData GetData() const;
    void Save();
    void Renew();
    void OnPlayerChanged(const PlayerFields& fields, bool);
    void OnLevelLoaded() { Tell().Forget(); } // what he has left unseen in a room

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
    std::vector<Reached> news; // that he has yet to see
    Task<bool> entering = Done(false); // the room of a task
    bool isStarted = false, isTelling = false;

    BOOST_DESCRIBE_CLASS(DailyTasksManager, (Component), (), (), ())
};

}
