/*
 * Shows the daily tasks as a lobby icon, a list and a popup for each completed task. The icon and
 * the list redraw from DailyTasksManager whenever its StateChanged is raised, and hand the
 * player's clicks back to it. The list keeps one view per task in the same order. Its two forms
 * share UpdateTasks and differ in PutTasks, which lays the rows out, and MoveToCurrentTask, which
 * brings the first open one into sight.
 */
#include "progression/DailyTasksPopup.h"
#include "core/AudioManager.h"
#include "core/TimeManager.h"
#include "engine/Class.h"
#include "engine/Grid.h"
#include "engine/Panel.h"
#include "model/Player.h"
#include "monetization/VIPPopups.h"
#include "progression/DailyTasksManager.h"
#include "ui/PopupsManager.h"
#include "ui/RewardCounters.h"
#include "ui/RewardPopup.h"
#include "ui/ScrollButtons.h"
#include "ui/TimerController.h"

namespace bingo {

REGISTER(DailyTaskIconController);
REGISTER(VIPLobbyDailyTaskIconController);
REGISTER(DailyTasksPopupController);
REGISTER(DailyTasksPopupControllerOrlenta);
REGISTER(DailyTaskCompletedPopupController);

// ---- In the lobby

void DailyTaskIconController::OnFirstFrame()
{
    DailyTasksManager::Instance()->StateChanged.Add(this, &DailyTaskIconController::UpdateView);
    UpdateView();
}

void DailyTaskIconController::UpdateView()
{
    auto tasks = DailyTasksManager::Instance();
    int open = tasks->TasksCount();
    badge->SetActive(open > 0);
    count->SetText(std::to_string(open));
    // No open tasks can also mean that there are no tasks yet, as before the tutorial ends; the
    // mark needs a list that isn't empty.
    checkMark->SetActive(open == 0 && !tasks->DailyTasks().empty());
}

// During the tutorial, the player has no tasks.
void DailyTaskIconController::View_Clicked()
{
    if(auto tasks = DailyTasksManager::Instance(); tasks->HasStarted()) tasks->ShowTasks();
}

// The badge and count are still updated for players outside the club; only the click leads
// elsewhere.
void VIPLobbyDailyTaskIconController::View_Clicked()
{
    if(Player::Instance()->InVIPClub()) DailyTaskIconController::View_Clicked();
    else OfferVIPClub();
}

// ---- The list

Ref<DailyTasksPopupController> ShowDailyTasksPopup()
{
    return PopupsManager::Instance()->Open<DailyTasksPopupController>("DailyTasks", PopupMode::Unique);
}

void DailyTasksPopupController::OnCreated()
{
    auto tasks = DailyTasksManager::Instance();
    tasks->StateChanged.Add(this, &DailyTasksPopupController::UpdateTasks);
    sequenceView->CollectClicked.Add(this, &DailyTasksPopupController::OnCollectClicked);
    // Must exist before UpdateTasks, which sets its time.
    timer = New<TimerController>(timerView, nullptr, timeLeft, this, TimeManager::Instance());
    UpdateTasks();
}

void DailyTasksPopupController::OnFirstFrame()
{
    AnimatedPopupController::OnFirstFrame();
    MoveToCurrentTask();
}

std::size_t DailyTasksPopupController::FirstOpen() const
{
    auto& tasks = DailyTasksManager::Instance()->DailyTasks();
    // Gives the number of tasks when all are completed, so callers must check the result before
    // using it as an index.
    return std::size_t(std::ranges::find(tasks, false, [](auto& task) { return task->IsCompleted(); }) - tasks.begin());
}

void DailyTasksPopupController::UpdateTasks()
{
    auto manager = DailyTasksManager::Instance();
    auto& tasks = manager->DailyTasks();
    // The views are rebuilt only when the number of tasks changes. A new day with as many tasks as
    // the last reuses the rows and fills them with new data.
    if(views.size() != tasks.size()) {
        for(auto& view : views) view->Owner().Destroy();
        views.clear();
        PutTasks();
    }
    // Relies on PutTasks adding exactly one view for each task, in the order of the list.
    for(std::size_t i = 0; i < tasks.size(); ++i) views[i]->Initialize(tasks[i]->ToTaskInfo(), tasks[i]->GetState());
    sequenceView->UpdateView(manager->DailyTasksSequence(), manager->GetTasksSequenceReward());
    timer->SetTime(manager->NextTime());
    auto current = manager->CurrentTask();
    // No current task means that all are done. Otherwise the words depend on whether the current
    // one has any progress.
    words->SetText(!current ? "All done!\nSee you tomorrow." : current->ToTaskInfo().CurrentValue > 0 ? "You're on your way.\nGo on!"
        : "One after the other.\nI keep count.");
}

Ref<TaskView> DailyTasksPopupController::Add(Ref<SceneObject> parent, Vector3 at)
{
    // The new view goes to the end of views, so the order of the calls decides which task it
    // shows.
    auto view = views.emplace_back(AddChild(row, parent));
    view->Owner().SetPosition(at);
    view->PlayButtonClicked.Add(this, &DailyTasksPopupController::OnPlayClicked);
    return view;
}

namespace { constexpr std::size_t TasksOnPage = 3; }

void DailyTasksPopupController::PutTasks()
{
    for(auto& former : pages->Children()) {
        former->SetActive(false);
        former->Destroy();
    }
    auto count = DailyTasksManager::Instance()->DailyTasks().size();
    Ref<SceneObject> current;
    for(std::size_t i = 0; i < count; ++i) {
        if(i % TasksOnPage == 0) current = AddChild(page, pages);
        // The rows of a page stand at rowsApart, 0 and -rowsApart. Task 4, counted from 0, opens
        // no page: 4 % 3 is 1, so it goes to height 0 on the second page.
        Add(current, {0, rowsApart * (1 - float(i % TasksOnPage))});
    }
    // The pages are arranged once all are there, and only then are the buttons tied to them.
    pages->Get<Grid>()->Reposition();
    buttons->Initialize(pages->Get<CentreOnChild>());
}

void DailyTasksPopupController::MoveToCurrentTask()
{
    // Turns the task's index into its page: task 5 is on page 5 / 3 = 1, the second. When all are
    // done, the list stays where it is.
    if(auto open = FirstOpen(); open < views.size()) buttons->CenterImmediately(int(open / TasksOnPage));
}

void DailyTasksPopupController::OnPlayClicked()
{
    HideInternal(true);
    DailyTasksManager::Instance()->PlayTask();
}

void DailyTasksPopupController::OnCollectClicked()
{
    AudioManager::PlaySound("CoinsLand");
    // The list is hidden first, as CollectSequence opens a reward popup that waits in the queue.
    HideInternal(true);
    DailyTasksManager::Instance()->CollectSequence();
}

// ---- The list to scroll through

void DailyTasksPopupControllerOrlenta::PutTasks()
{
    auto count = DailyTasksManager::Instance()->DailyTasks().size();
    // Rows run down from 0 in a single column. UpdateTasks has already destroyed the former ones,
    // and there are no pages to clear.
    for(std::size_t i = 0; i < count; ++i) Add(list, {0, -rowsApart * float(i)});
    // The bounds measured for the former rows no longer hold, and MoveToCurrentTask reads them to
    // limit its scrolling.
    scrollView->ForgetBounds();
}

// Scrolls to the first open task.
void DailyTasksPopupControllerOrlenta::MoveToCurrentTask()
{
    constexpr float Strength = 800;
    scrollView->ResetPosition();
    auto open = FirstOpen();
    // The first row is in sight after the reset, and with all tasks done there is nothing to
    // scroll to.
    if(open == 0 || open >= views.size()) return;
    auto& panel = scrollView->Owner();
    // How far the content reaches beyond the visible part, and 0 if it all fits. With content 900
    // high, a view of 600 and rows 200 apart, task 2 would need 400 but the list moves only 300,
    // so it stops at its end.
    float rest = std::max(0.f, scrollView->Bounds().Size().y - scrollView->GetPanel().BaseClipRegion().Size().y);
    SpringPanel::Begin(panel, panel.Position() + Vector3(0, std::min(rowsApart * float(open), rest)), Strength);
}

// ---- One is done

Ref<DailyTaskCompletedPopupController> ShowTaskCompletePopup(const TaskInfo& task, const RewardDictionary& reward)
{
    return PopupsManager::Instance()->Open<DailyTaskCompletedPopupController>("DailyTaskCompleted", PopupMode::WaitingInQueue,
        [&](auto& popup) { popup.Setup(task, reward); });
}

void DailyTaskCompletedPopupController::Setup(const TaskInfo& task, const RewardDictionary& reward)
{
    // The state is given as Reward, whatever the task's own record says: the manager has paid it
    // before this popup opens.
    taskView->Initialize(task, TaskState::Reward);
    if(prize) prize->Initialize(reward);
}

void DailyTaskCompletedPopupController::Show()
{
    AnimatedPopupController::Show();
    AudioManager::PlaySound("StickerSetCompleted");
    // The counters are paid from the prize view, so Setup must have filled it before the popup is
    // shown.
    if(prize) counters->Pay(*prize);
}

Ref<RewardPopupController> ShowTaskReward(const RewardDictionary& reward, bool isBig)
{
    return ShowClaimedRewardPopup(reward, 1, PopupMode::WaitingInQueue, isBig);
}

}
