/*
 * Runs the daily goals from their creation to their payment. EnsureTasksStarted loads the stored
 * or first tasks, and Renew replaces them when the local day changes. One task at a time is
 * started; when its Changed event reports completion, it is stopped and paid, and the next open
 * one starts. Payments also queue news, which Tell shows popup by popup when no round is in the
 * way. Changes to the tasks or the sequence are saved to the player, whose own changes come back
 * through OnPlayerChanged.
 */
#include "progression/DailyTasksManager.h"
#include "analytics/Analytic.h"
#include "content/ScenesManager.h"
#include "core/BingoConfig.h"
#include "core/PersistenceManager.h"
#include "core/TimeManager.h"
#include "engine/Class.h"
#include "engine/Raised.h"
#include "lobby/GameLoader.h"
#include "model/Player.h"
#include "model/RewardUtility.h"
#include "monetization/GameLogicAdapter.h"
#include "progression/BingoScenesProvider.h"
#include "progression/DailyTasksPopup.h"
#include "progression/LevelReward.h"
#include "progression/QuestManager.h"
#include "progression/TasksGenerator.h"
#include "round_ui/AfterRound.h"
#include "round_ui/GameController.h"
#include "ui/PopupExtensions.h"
#include "ui/PopupsManager.h"
#include "ui/RewardPopup.h"

namespace bingo {

REGISTER(DailyTasksManager);
REGISTER_SECTION(BingoTasksConfig)

void BingoTasksConfig::Initialize(const ITagConfigProvider& tags)
{
    tags.Read("daily_tasks", *this);
    for(auto& task : DifficultTemplates) task.IsBigReward = true;
}

namespace { constexpr auto PopupWasShownKey = "DailyTasksPopupWasShown"; }

void DailyTasksManager::Initialize(Ref<BingoConfig> newConfig) { SetConfig(newConfig); }
void DailyTasksManager::SetConfig(Ref<BingoConfig> newConfig) { config = newConfig->Get<BingoTasksConfig>(); }

void DailyTasksManager::EnsureTasksStarted()
{
    // Later calls end here, so the handlers below are added once.
    if(std::exchange(isStarted, true)) return;
    auto player = Player::Instance();
    SetData(player->DailyTasks() ? *player->DailyTasks() : TasksGenerator::GetFirstTimeTasks(config));
    // The stored tasks may be from an earlier day, so the day is checked right after loading them.
    Renew();
    TimeManager::Instance()->LocalDayChanged.Add(this, &DailyTasksManager::Renew);
    player->EntitiesChanged.Add(this, &DailyTasksManager::OnPlayerChanged);
    if(auto scenes = ScenesManager::Instance()) scenes->LevelLoaded.Add(this, &DailyTasksManager::OnLevelLoaded);
}

// ---- The day

// Reached tasks are paid before the new ones replace them, even if midnight comes during a round.
void DailyTasksManager::Renew()
{
    int days = TimeManager::Instance()->GetLocalDaysCount(sequence.StartDate);
    bool isNewDay = TimeManager::IsNewDay(days - sequence.DayIndex);
    if(isNewDay) {
        // Stopping comes first, so that no further progress reaches the old task while it is being
        // paid. A task can be ready here though it isn't completed, because it was still waiting
        // for its moment.
        StopCurrentTask();
        for(auto& task : tasks) if(task->ToTaskInfo().IsReady()) AddReward(*task);
    }
    bool isOver = sequence.DaysCount <= 0 || sequence.NeededValue <= 0; // also in data of an older version
    if(isNewDay && days < sequence.DayIndex) { // the clock was ahead: the sequence goes on from today
        sequence.StartDate = TimeManager::UnixTime();
        // For example, with DayIndex 4 and only 2 days counted, the start moves to now and the
        // count to 0, while the sequence keeps its CurrentValue.
        days = 0;
    }
    if(isNewDay) {
        sequence.DayIndex = days;
        // Days count from 0, so a sequence of 7 days covers 0 to 6 and is over at 7. The payments
        // above have already raised CurrentValue, so a goal reached on the old day still counts
        // towards completion.
        isOver |= days >= sequence.DaysCount || sequence.IsCompleted();
        SetData(TasksGenerator::GenerateTasksForNextDay(config, isOver ? std::nullopt : std::optional(sequence)));
    } else if(isOver) {
        // The day hasn't changed, so today's tasks stay and only the unusable sequence is
        // replaced.
        sequence = TasksGenerator::CreateSequence(config);
        Save();
    }
}

// A stored task of an unknown kind is dropped, but paid if it was reached.
void DailyTasksManager::SetData(const DailyTasksData& data)
{
    // The old task must lose its handlers before the list is rebuilt, or it would go on reporting
    // to this manager.
    StopCurrentTask();
    tasks.clear();
    // Must be set before the loop, since Pay adds to the CurrentValue of this sequence.
    sequence = data.DailyTasksSequence;
    for(auto& stored : data.DailyTasks) {
        if(auto task = DailyTask::TryCreateTask(stored)) tasks.push_back(task);
        else if(stored.IsReady()) Pay(stored, tasks.size());
    }
    // Pays tasks that were reached before they were stored but not yet rewarded. The constructor
    // of DailyTask takes them as completed, so SelectCurrentTask would pass them by.
    for(auto& task : tasks) if(task->GetState() == TaskState::Reward) AddReward(*task);
    SelectCurrentTask();
    Save();
    StateChanged();
}

DailyTasksData DailyTasksManager::GetData() const
{
    DailyTasksData data{sequence, {}};
    for(auto& task : tasks) data.DailyTasks.push_back(task->ToTaskInfo());
    return data;
}

void DailyTasksManager::Save()
{
    auto& stored = Player::Instance()->DailyTasks();
    if(auto data = GetData(); !stored || *stored != data) Player::Instance()->SetDailyTasks(data);
}

// The server may have sent other tasks.
void DailyTasksManager::OnPlayerChanged(const PlayerFields& fields, bool)
{
    auto& stored = Player::Instance()->DailyTasks();
    // Data equal to what the manager holds ends here; otherwise its own saves could rebuild the
    // tasks.
    if(!fields.Contains(PlayerField::DailyTasks) || !stored || *stored == GetData()) return;
    // Passes a copy, because SetData ends with a save that can replace the player's record.
    SetData(DailyTasksData(*stored));
    Renew();
}

int DailyTasksManager::TasksCount() const { return int(std::ranges::count_if(tasks, [](auto& task) { return !task->IsCompleted(); })); }
std::int64_t DailyTasksManager::NextTime() const { return TimeManager::Instance()->GetNextLocalDayTime(); }

// ---- One after the other

void DailyTasksManager::SelectCurrentTask()
{
    auto open = std::ranges::find_if(tasks, [](auto& task) { return !task->IsCompleted(); });
    if(open == tasks.end()) return;
    currentTask = *open;
    // Must come before Start, which raises Changed at once if the value is already reached.
    currentTask->Changed.Add(this, &DailyTasksManager::OnTaskChanged);
    currentTask->Start();
}

void DailyTasksManager::StopCurrentTask()
{
    // Clears the member first; the local handle keeps the task alive until its handlers are
    // removed.
    auto task = std::exchange(currentTask, nullptr);
    if(!task) return;
    task->Changed.Remove(this, &DailyTasksManager::OnTaskChanged);
    task->Stop();
}

void DailyTasksManager::OnTaskChanged()
{
    if(currentTask->IsCompleted()) {
        // StopCurrentTask empties currentTask, so this handle is needed to pay the task
        // afterwards.
        auto completed = currentTask;
        StopCurrentTask();
        AddReward(*completed);
        SelectCurrentTask();
    }
    Save();
    StateChanged();
}

// ---- Rewards

RewardDictionary DailyTasksManager::GetTaskReward(bool isBigReward) const
{
    if(isBigReward) return LevelReward(config.DifficultTasksRewardMultiplier, config.DifficultTasksRewardBoosters);
    return LevelReward(config.StandardTasksRewardMultiplier, config.StandardTasksRewardBoosters);
}

RewardDictionary DailyTasksManager::GetTasksSequenceReward() const
{
    return LevelReward(config.TasksSequenceRewardMultiplier, config.TasksSequenceRewardBoosters);
}

void DailyTasksManager::AddReward(DailyTask& task)
{
    auto index = std::ranges::find(tasks, &task, &Held<DailyTask>::Get) - tasks.begin();
    // Keeps a copy of the task and its reward, so the news can still be shown after the day's list
    // has been replaced.
    Reached reached{task.ToTaskInfo(), Pay(task.ToTaskInfo(), std::size_t(index))};
    task.SetRewardWasCollected();
    // The reward is already given at this point; without a popup manager, only the news is
    // dropped.
    if(!PopupsManager::Instance()) return;
    news.push_back(reached);
    auto room = GameController::Instance();
    // News held back here stays in the queue until OnLevelLoaded or ShowNews calls Tell.
    if(!AfterRound::IsShowing() && !(room && room->InPlay())) Tell().Forget(); // during a round, no popup may cover the cards
}

RewardDictionary DailyTasksManager::Pay(const TaskInfo& task, std::size_t index)
{
    auto reward = GetTaskReward(task.IsBigReward);
    GameLogicAdapter::AddReward(reward, task.IsBigReward ? "daily_task_big" : "daily_task", false, false);
    // Raised before the event is sent, so its sequence_value includes this task: the third goal
    // reports 3.
    ++sequence.CurrentValue;
    Analytic::SendEvent("daily_task_completion", ParametersOf(task, index));
    return reward;
}

EventParameters DailyTasksManager::ParametersOf(const TaskInfo& task, std::size_t index) const
{
    return {{"description", task.Description}, {"task_day_index", int(index)}, {"sequence_value", sequence.CurrentValue},
        {"big_reward", task.IsBigReward}};
}

void DailyTasksManager::CollectSequence()
{
    if(!isStarted || !sequence.IsCompleted() || sequence.RewardWasCollected) return;
    auto reward = GetTasksSequenceReward();
    // Marked before the reward is given, so that a repeated call stops at the check above and
    // can't pay twice.
    sequence.RewardWasCollected = true;
    GameLogicAdapter::AddReward(reward, "daily_tasks_sequence", false, false);
    if(PopupsManager::Instance()) ShowTaskReward(reward, true);
    Analytic::SendEvent("daily_tasks_sequence_reward", {{"days_left", sequence.DaysCount - sequence.DayIndex}});
    Save();
    StateChanged();
}

// ---- What the player sees of it

bool DailyTasksManager::DailyTasksPopupWasShown() { return PersistenceManager::GetBool(PopupWasShownKey, false); }

Ref<DailyTasksPopupController> DailyTasksManager::ShowTasks()
{
    PersistenceManager::SetBool(PopupWasShownKey, true);
    return ShowDailyTasksPopup();
}

void DailyTasksManager::PlayTask()
{
    if(!currentTask) return;
    auto index = std::ranges::find(tasks, currentTask) - tasks.begin();
    Analytic::SendEvent("daily_task_play_clicked", ParametersOf(currentTask->ToTaskInfo(), std::size_t(index)));
    // The running load is kept, because ShowNews waits for it too.
    entering = currentTask->LoadNeededScene(GameLoader::Create(GamePreviewMode::DailyTask), true);
}

// Shows the completed tasks one after the other, and then the list, where the player sees his next task.
Task<> DailyTasksManager::Tell()
{
    // One call does the telling at a time. News added meanwhile is picked up by the loop that is
    // already running.
    if(isTelling || news.empty()) co_return;
    Raised telling(isTelling);
    while(!news.empty()) {
        auto [task, reward] = news.front();
        // Copied and removed before the first wait, since AddReward may append to the vector while
        // a popup is open.
        news.erase(news.begin());
        co_await Closed(ShowTaskCompletePopup(task, reward), DestroyToken());
        if(!BingoScenesProvider::Instance()->EntersAtOnce()) co_await Closed(ShowTaskReward(reward, task.IsBigReward), DestroyToken());
        auto quests = QuestManager::Instance();
        // The list waits for the last piece of news, so three completed tasks lead to one list at
        // the end. During a quest game it isn't shown.
        if(news.empty() && !(quests && quests->IsPlayingQuestGame())) co_await Closed(ShowTasks(), DestroyToken());
    }
}

Task<> DailyTasksManager::ShowNews(CancelToken token)
{
    Tell().Forget();
    // The player may start a task from the list that Tell shows. Then the telling ends while the
    // room is still loading, so both must be done.
    co_await Delay(Until([this] { return !isTelling && entering.IsDone(); }), token);
}

}
