/*
 * Counts one goal from the amounts that TasksCounter reports and completes it in two steps.
 * OnCounted raises the value, and OnMoment completes the task once the value is reached and the
 * moment for its kind has come. Both raise Changed, so the owner must listen before it calls
 * Start. The rest finds the room where the goal can be played.
 */
#include "progression/DailyTask.h"
#include "content/ScenesManager.h"
#include "core/GameContext.h"
#include "engine/Math.h"
#include "lobby/GameLoader.h"
#include "progression/BingoScenesProvider.h"

namespace bingo {

Held<DailyTask> DailyTask::TryCreateTask(const TaskInfo& info)
{
    // A task tied to a room can't be created before GameContext has its GameFlow.
    bool hasRoom = info.Scene.empty() || (GameContext::GameFlow && GameContext::GameFlow->GetGameByScene(info.Scene));
    return TasksCounter::IsKnown(info.Name) && hasRoom ? New<DailyTask>(info) : nullptr;
}

TaskState DailyTask::GetState() const
{
    if(isCompleted) return info.RewardWasCollected ? TaskState::Completed : TaskState::Reward;
    return isStarted ? TaskState::InProgress : TaskState::Locked;
}

void DailyTask::Start()
{
    isStarted = true;
    if(info.IsReached()) return Complete();
    TasksCounter::Instance()->Counted.Add(this, &DailyTask::OnCounted);
    TasksCounter::Instance()->MomentCame.Add(this, &DailyTask::OnMoment);
}

void DailyTask::Stop()
{
    TasksCounter::Instance()->Counted.Remove(this, &DailyTask::OnCounted);
    TasksCounter::Instance()->MomentCame.Remove(this, &DailyTask::OnMoment);
}

void DailyTask::OnCounted(const TasksCounter::Amounts& amounts, const std::string& scene)
{
    auto found = amounts.find(info.Name);
    if(isCompleted || found == amounts.end() || found->second <= 0) return;
    // The amount is skipped only if both scenes are named and differ; an empty one on either side
    // matches.
    if(!info.Scene.empty() && !scene.empty() && scene != info.Scene) return;
    // The sum is made in 64 bits and capped, so that a huge amount can't wrap the int into a
    // negative value.
    info.CurrentValue = int(std::min<std::int64_t>(info.CurrentValue + found->second, std::numeric_limits<int>::max()));
    Changed();
}

void DailyTask::OnMoment(TasksCounter::Moment moment)
{
    if(!isCompleted && info.IsReached() && moment == TasksCounter::MomentOf(info.Name)) Complete();
}

void DailyTask::Complete()
{
    isCompleted = true;
    Changed();
}

// ---- Its room

Ref<Game> DailyTask::GetRoom() const { return GameContext::GameFlow ? GameContext::GameFlow->GetGameByScene(info.Scene) : nullptr; }

Ref<Game> DailyTask::GetGame() const
{
    if(!info.Scene.empty()) return GetRoom();
    // Asks with what is left: with 7 of 10 pieces found, a room that still has 3 missing is
    // enough.
    auto scene = BingoScenesProvider::Instance()->TryGetScene("", SceneType::Previous, info.Name, info.NeededValue - info.CurrentValue);
    // A scene was found, so GameFlow exists: TryGetScene gives no value without it.
    return scene ? GameContext::GameFlow->GetGameByScene(*scene) : nullptr;
}

bool DailyTask::CountsHere() const
{
    auto& scenes = *ScenesManager::Instance();
    return scenes.IsGame() && (info.Scene.empty() || scenes.LoadedScene() == info.Scene);
}

Task<bool> DailyTask::LoadNeededScene(Held<GameLoader> loader, bool showPopup) const
{
    if(CountsHere()) return Done(false); // he can play on where he is
    auto game = GetGame();
    return game ? loader->Load(game, XPMode::Classic, 0, showPopup) : Done(false);
}

}
