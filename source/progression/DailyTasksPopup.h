#pragma once
#include "engine/ScrollView.h"
#include "progression/TaskViews.h"
#include "ui/PopupController.h"

namespace bingo {

class RewardCounters;
class RewardPopupController;
class ScrollButtons;
class TimerController;

// The lobby's button for the day's tasks, with the number of open ones, or a tick if all are done.
class DailyTaskIconController : public Component {
public:
    void OnTasksClick() { View_Clicked(); }

protected:
    void OnFirstFrame() override;
    virtual void View_Clicked();

private:
    void UpdateView();

    Ref<SceneObject> badge, checkMark;
    Ref<Label> count;

    BOOST_DESCRIBE_CLASS(DailyTaskIconController, (Component), (OnTasksClick), (), (badge, checkMark, count))
};

// In the club's lobby, the button is for members; other players are invited to the club.
class VIPLobbyDailyTaskIconController : public DailyTaskIconController {
protected:
    void View_Clicked() override;

    BOOST_DESCRIBE_CLASS(VIPLobbyDailyTaskIconController, (DailyTaskIconController), (), (), ())
};

// The day's tasks, the time until the next ones, and the sequence of days. The tasks lie on pages, and the current one's
// page shows first.
class DailyTasksPopupController : public AnimatedPopupController {
protected:
    void OnCreated() override;
    void OnFirstFrame() override;
    virtual void PutTasks(); // creates a row for each task
    virtual void MoveToCurrentTask();

    Ref<TaskView> Add(Ref<SceneObject> parent, Vector3 at);
    std::size_t FirstOpen() const;

    std::vector<Ref<TaskView>> views;
    float rowsApart = 200;

private:
    void UpdateTasks();
    void OnPlayClicked();
    void OnCollectClicked();

    Ref<Label> words, timeLeft;
    Ref<SceneObject> timerView;
    Ref<DailyTasksSequenceView> sequenceView;
    Template<TaskView> row;
    Template<> page;
    Optional<SceneObject> pages;
    Optional<ScrollButtons> buttons;
    Held<TimerController> timer;

    BOOST_DESCRIBE_CLASS(DailyTasksPopupController, (AnimatedPopupController), (), (rowsApart),
        (words, timeLeft, timerView, sequenceView, row, page, pages, buttons))
};
Ref<DailyTasksPopupController> ShowDailyTasksPopup();

// In the other edition, the tasks are a list to scroll through.
class DailyTasksPopupControllerOrlenta : public DailyTasksPopupController {
protected:
    void PutTasks() override;
    void MoveToCurrentTask() override;

private:
    Ref<ScrollView> scrollView;
    Ref<SceneObject> list;

    BOOST_DESCRIBE_CLASS(DailyTasksPopupControllerOrlenta, (DailyTasksPopupController), (), (), (scrollView, list))
};

// Tells the player of a completed task and its reward.
class DailyTaskCompletedPopupController : public AnimatedPopupController {
public:
    void Setup(const TaskInfo& task, const RewardDictionary& reward);
    void Show() override;

private:
    Ref<TaskView> taskView;
    Optional<RewardView> prize; // in the edition without a separate reward popup
    Optional<RewardCounters> counters;
    BOOST_DESCRIBE_CLASS(DailyTaskCompletedPopupController, (AnimatedPopupController), (), (), (taskView, prize, counters))
};
Ref<DailyTaskCompletedPopupController> ShowTaskCompletePopup(const TaskInfo& task, const RewardDictionary& reward);
Ref<RewardPopupController> ShowTaskReward(const RewardDictionary& reward, bool isBig);

}
