#pragma once
#include "model/DailyTasksData.h"
#include "model/PlayerField.h"
#include "round/BingoRound.h"
#include "round/ProgressData.h"

namespace bingo {

class Game;

// What the player does, told in the kinds of goals that it counts for. It watches every round, and what he owns.
class TasksCounter : public Object {
public:
    using Amounts = std::map<std::string, std::int64_t>; // by kind
    Event<const Amounts&> Counted;

    void Start();
    bool Count(TaskInfo& task, const Amounts& amounts) const; // true: it has come on. One that is bound to another room doesn't

    static bool IsKnown(const std::string& kind);
    static bool IsCompleted(const TaskInfo& task) { return task.CurrentValue >= task.NeededValue; }
    static bool IsReady(const TaskInfo& task) { return IsCompleted(task) && !task.RewardWasCollected; }

private:
    void OnRoundBegins(BingoRound& newRound, const Game& game);
    void OnCellDaubed(int card, GridPosition at, BingoRound::Why why);
    void OnCellProfited(int card, GridPosition at, const PowerUpData* powerUp, BingoRound::Why why);
    void OnCardBingo(int card, int place);
    void OnPowerUpWasUsed(PowerUpType type);
    void OnLootArrived(int card, IProgressData::Step won);
    void OnFinished(bool);
    static Amounts Owned(); // whose growth counts
    void OnPlayerChanged(const PlayerFields&, bool isExternal);

    Amounts owned;
    Ref<BingoRound> round; // the last one, with what was done in it
    std::string room;
    std::vector<std::string> loots;
    bool isPattern = false, powerUpWasUsed = false;
    int bingos = 0;
};

}
