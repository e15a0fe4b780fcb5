#pragma once
#include "engine/Event.h"
#include "model/DailyTasksData.h"
#include "progression/TasksCounter.h"

namespace bingo {

class Game;
class GameLoader;

enum class TaskState { Locked, InProgress, Reward, Completed };

// A goal in progress. Once started, it counts what the player does in its room. When the value is reached, the task still waits
// until the player has seen the popups about it, and only then is completed. Its owner gives the reward.
class DailyTask : public Object {
public:
    static Held<DailyTask> TryCreateTask(const TaskInfo& info); // none: its kind is unknown, or its room is gone
    explicit DailyTask(const TaskInfo& info) : info(info), isCompleted(info.IsReached()) {}

    Event<> Changed; // there is progress, or it is completed
    const TaskInfo& ToTaskInfo() const { return info; }
    bool IsCompleted() const { return isCompleted; }
    TaskState GetState() const;

    void Start();
    void Stop();
    void SetRewardWasCollected() { info.RewardWasCollected = true; }

    Ref<Game> GetRoom() const; // the only one that counts; none: all rooms do
    Ref<Game> GetGame() const; // where it would be played now
    Task<bool> LoadNeededScene(Held<GameLoader> loader, bool showPopup) const; // true: the player goes there

private:
    bool CountsHere() const;
    void OnCounted(const TasksCounter::Amounts& amounts, const std::string& scene);
    void OnMoment(TasksCounter::Moment moment);
    void Complete();

    TaskInfo info;
    bool isStarted = false, isCompleted;
};

}
