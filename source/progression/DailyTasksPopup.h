#pragma once
#include "engine/ScrollView.h"
#include "progression/TaskViews.h"
#include "ui/PopupController.h"

namespace bingo {

class RewardCounters;
class RewardPopupController;
class ScrollButtons;
class TimerController;

// The way to the day's tasks, with the number of those that are still open, or a sign that all are done.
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

// In the club's lobby it is for members; other players are invited.
class VIPLobbyDailyTaskIconController : public DailyTaskIconController {
protected:
    void View_Clicked() override;

    BOOST_DESCRIBE_CLASS(VIPLobbyDailyTaskIconController, (DailyTaskIconController), (), (), ())
};

// The day's tasks, the time until the next ones, and the row of days. They lie on pages; the one that counts is seen first.
class DailyTasksPopupController : public AnimatedPopupController {
protected:
    void OnCreated() override;
    void OnFirstFrame() override;
    virtual void PutTasks(); // places for as many as there are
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

    BOOST_DESCRIBE_CLASS(DailyTasksPopupController, (AnimatedPopupController), (), (rowsApart), (words, timeLeft, timerView, sequenceView, row, page, pages, buttons))
};
Ref<DailyTasksPopupController> ShowDailyTasksPopup();

// In the other edition they are a list to scroll through.
class DailyTasksPopupControllerOrlenta : public DailyTasksPopupController {
protected:
    void PutTasks() override;
    void MoveToCurrentTask() override;

private:
    Ref<ScrollView> scrollView;
    Ref<SceneObject> list;

    BOOST_DESCRIBE_CLASS(DailyTasksPopupControllerOrlenta, (DailyTasksPopupController), (), (), (scrollView, list))
};

// A task is done, and paid.
class DailyTaskCompletedPopupController : public AnimatedPopupController {
public:
    void Setup(const TaskInfo& task, const RewardDictionary& reward);
    void Show() override;

private:
    Ref<TaskView> taskView;
    Optional<RewardView> prize; // where no other window hands it over
    Optional<RewardCounters> counters;
    BOOST_DESCRIBE_CLASS(DailyTaskCompletedPopupController, (AnimatedPopupController), (), (), (taskView, prize, counters))
};
Ref<DailyTaskCompletedPopupController> ShowTaskCompletePopup(const TaskInfo& task, const RewardDictionary& reward);
Ref<RewardPopupController> ShowTaskReward(const RewardDictionary& reward, bool isBig);

}
