#pragma once
#include "engine/Event.h"
#include "model/DailyTasksData.h"
#include "progression/TasksCounter.h"

namespace bingo {

class Game;
class GameLoader;

enum class TaskState { Locked, InProgress, Reward, Completed };

// A goal that lives: from its start on it counts what the player does in its room, and it is completed when he has seen to its
// end what has brought it. A reward is its owner's business.
class DailyTask : public Object {
public:
    static Held<DailyTask> TryCreateTask(const TaskInfo& info); // none: nobody counts this kind, or its room is gone
    explicit DailyTask(const TaskInfo& info) : info(info), isCompleted(info.IsReached()) {}

    Event<> Changed; // it has come on, or is completed
    const TaskInfo& ToTaskInfo() const { return info; }
    bool IsCompleted() const { return isCompleted; }
    TaskState GetState() const;

    void Start();
    void Stop();
    void SetRewardWasCollected() { info.RewardWasCollected = true; }

    Ref<Game> GetRoom() const; // to which it is bound; none: any will do
    Ref<Game> GetGame() const; // where it would be played now
    Task<bool> LoadNeededScene(Held<GameLoader> loader, bool showPopup) const; // true: he is on his way

private:
    bool CountsHere() const;
    void OnCounted(const TasksCounter::Amounts& amounts, const std::string& scene);
    void OnMoment(TasksCounter::Moment moment);
    void Complete();

    TaskInfo info;
    bool isStarted = false, isCompleted;
};

}
