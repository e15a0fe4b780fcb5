#include "progression/DailyTasksPopup.h"
#include "core/AudioManager.h"
#include "core/FormatUtility.h"
#include "core/TimeManager.h"
#include "engine/Class.h"
#include "engine/Tween.h"
#include "model/Player.h"
#include "model/RewardUtility.h"
#include "progression/DailyTasksManager.h"
#include "ui/PopupExtensions.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(DailyTasksIcon);
REGISTER(DailyTaskView);
REGISTER(DailyTasksPopupController);
REGISTER(DailyTaskCompletedPopupController);

namespace {

constexpr float RowsApart = 208;
constexpr Colour Ink{0x3a, 0x1a, 0x52}, DoneInk{0x3f, 0x7a, 0x68};

std::string OwlsWords(const std::vector<TaskInfo>& tasks)
{
    auto ready = std::count_if(tasks.begin(), tasks.end(), DailyTasksManager::IsReady);
    if(ready > 0) return ready == 1 ? "One is ready.\nWell done!" : fmt::format("{} are ready.\nWell done!", ready);
    if(std::all_of(tasks.begin(), tasks.end(), DailyTasksManager::IsCompleted)) return "All done!\nSee you tomorrow.";
    return "Play a round,\nI keep count.";
}

}

// ---- In the lobby

void DailyTasksIcon::OnFirstFrame()
{
    DailyTasksManager::Instance()->EnsureTasksStarted();
    Player::Instance()->EntitiesChanged.Add(this, &DailyTasksIcon::OnPlayerChanged);
    Show();
}

void DailyTasksIcon::Show()
{
    int ready = DailyTasksManager::Instance()->ReadyCount();
    badge->SetActive(ready > 0);
    readyCount->SetText(std::to_string(ready));
}

void DailyTasksIcon::OnTasksClick() { ShowDailyTasksPopup(); }

// ---- A task

void DailyTaskView::Show(std::size_t newIndex, const TaskInfo& task, const RewardDictionary& reward)
{
    index = newIndex;
    bool isReady = DailyTasksManager::IsReady(task), isDone = task.RewardWasCollected;
    board->SetPicture(isDone ? "task_done" : isReady ? "task_ready" : "task");
    description->SetText(task.Description);
    description->SetSize({isReady ? 510.f : 780.f, 64});
    description->SetColour(isDone ? DoneInk : Ink);
    description->Owner().SetPosition({description->Owner().Position().x, isDone ? 0.f : 33.f});
    progress->Owner().SetActive(!isDone);
    progress->SetValue(float(task.CurrentValue) / float(std::max(task.NeededValue, 1)));
    count->SetText(fmt::format("{} / {}", task.CurrentValue, task.NeededValue));
    rewardView->Initialize(reward);
    rewardView->Owner().SetPosition({isReady ? 100.f : 424.f, 6});
    rewardView->Get<Widget>()->SetAlpha(isDone ? 0.6f : 1);
    takeButton->SetActive(isReady);
}

void DailyTaskView::OnTakeClick()
{
    AudioManager::PlaySound("CoinsLand");
    DailyTasksManager::Instance()->Collect(index);
    Owner().SetScale(1.06f);
    ScaleTween::Begin(Owner(), 0.3f, {1, 1, 1})->SetEase(Ease::Back);
}

// ---- The board

Ref<DailyTasksPopupController> ShowDailyTasksPopup() { return PopupsManager::Instance()->Open<DailyTasksPopupController>("DailyTasks", PopupMode::Unique); }

void DailyTasksPopupController::OnCreated()
{
    Player::Instance()->EntitiesChanged.Add(this, &DailyTasksPopupController::OnPlayerChanged);
    ShowTasks();
    StartRoutine(ShowTime());
}

void DailyTasksPopupController::ShowTasks()
{
    auto manager = DailyTasksManager::Instance();
    auto tasks = manager->Tasks();
    while(views.size() < tasks.size()) {
        auto view = AddChild(row, rows);
        view->Owner().SetPosition({0, -RowsApart * float(views.size())});
        views.push_back(view);
    }
    for(std::size_t i = 0; i < views.size(); ++i) {
        views[i]->Owner().SetActive(i < tasks.size());
        if(i < tasks.size()) views[i]->Show(i, tasks[i], manager->GetTaskReward(tasks[i].IsBigReward));
    }
    words->SetText(OwlsWords(tasks));
}

Routine DailyTasksPopupController::ShowTime()
{
    for(;;) {
        auto left = std::int64_t(TimeManager::GetTimeToNextLocalDay().TotalSeconds());
        timeLeft->SetText("New tasks in " + FormatUtility::FormatToTime(left, FormatUtility::TimeFormat::HMS));
        co_await RealSeconds(1);
    }
}

// ---- Goals that were reached

Ref<DailyTaskCompletedPopupController> ShowTaskCompletePopup(const std::vector<TaskInfo>& tasks, const RewardDictionary& reward)
{
    return PopupsManager::Instance()->Open<DailyTaskCompletedPopupController>("DailyTaskCompleted", PopupMode::Default, [&](auto& popup) { popup.Setup(tasks, reward); });
}

void DailyTaskCompletedPopupController::Setup(const std::vector<TaskInfo>& tasks, const RewardDictionary& reward)
{
    std::string lines;
    for(auto& task : tasks) lines += (lines.empty() ? "" : "\n") + task.Description;
    descriptions->SetText(lines);
    rewardView->Initialize(reward);
    AddChild(effect, front);
    AudioManager::PlaySound("StickerSetCompleted");
}

Task<> DailyTaskCompletedPopupController::ShowIfReady(CancelToken token)
{
    auto manager = DailyTasksManager::Instance();
    auto tasks = manager->Tasks();
    std::erase_if(tasks, [](auto& task) { return !DailyTasksManager::IsReady(task); });
    if(tasks.empty()) co_return;
    RewardDictionary reward;
    for(auto& task : tasks) RewardUtility::AddReward(reward, manager->GetTaskReward(task.IsBigReward));
    if(!co_await Closed(ShowTaskCompletePopup(tasks, reward), token)) co_return;
    for(std::size_t i = 0; i < manager->Tasks().size(); ++i) manager->Collect(i);
}

}
