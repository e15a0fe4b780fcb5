#pragma once
#include "core/RewardItems.h"
#include "core/Singleton.h"
#include "model/DailyTasksData.h"
#include "model/PlayerField.h"
#include "progression/TasksConfig.h"
#include "round/BingoRound.h"

namespace bingo {

class Game;

// A few goals for every local day. All of them count at once in whatever room the player is, and each holds its reward
// ready until he takes it; what he has left lying is paid when the next day's goals come.
class DailyTasksManager : public Singleton<DailyTasksManager> {
public:
    void EnsureTasksStarted(); // the lobby is open: there are tasks from now on
    void Watch(BingoRound& round, const Game& game);

    std::vector<TaskInfo> Tasks() const;
    int ReadyCount() const; // rewards to take
    RewardItems GetTaskReward(bool isBigReward) const;
    void Collect(std::size_t task); // nothing unless it is ready

    static bool IsCompleted(const TaskInfo& task) { return task.CurrentValue >= task.NeededValue; }
    static bool IsReady(const TaskInfo& task) { return IsCompleted(task) && !task.RewardWasCollected; }

private:
    void Renew();
    std::vector<TaskInfo> TasksOfDay(const DailyTasksSequence& sequence) const;
    using Amounts = std::map<std::string, std::int64_t>; // by kind
    void Count(const Amounts& amounts);
    static Amounts Owned(); // whose growth counts

    void OnCellDaubed(int card, GridPosition at, BingoRound::Why why);
    void OnCellProfited(int card, GridPosition at, const PowerUpData* powerUp, BingoRound::Why why);
    void OnCardBingo(int card, int place);
    void OnPowerUpWasUsed(PowerUpType type);
    void OnFinished(bool);
    void OnPlayerChanged(const PlayerFields&, bool isExternal);

    bool isStarted = false;
    Amounts owned;
    std::string room; // of the last round, with what was done in it
    int bingos = 0;
    bool powerUpWasUsed = false;

    BOOST_DESCRIBE_CLASS(DailyTasksManager, (Component), (), (), ())
};

}
