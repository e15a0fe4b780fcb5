#pragma once
#include "core/RewardDictionary.h"
#include "engine/Label.h"
#include "engine/ProgressBar.h"
#include "engine/Sprite.h"
#include "model/DailyTasksData.h"
#include "model/PlayerField.h"
#include "ui/PopupController.h"
#include "ui/RewardViews.h"

namespace bingo {

// The way to the tasks, with the number of rewards that wait there.
class DailyTasksIcon : public Component {
public:
    void OnTasksClick();

protected:
    void OnFirstFrame() override;

private:
    void OnPlayerChanged(const PlayerFields& fields, bool) { if(fields.Contains(PlayerField::DailyTasks)) Show(); }
    void Show();

    Ref<SceneObject> badge;
    Ref<Label> readyCount;

    BOOST_DESCRIBE_CLASS(DailyTasksIcon, (Component), (OnTasksClick), (), (badge, readyCount))
};

// One line of the board.
class DailyTaskView : public Component {
public:
    void Show(std::size_t index, const TaskInfo& task, const RewardDictionary& reward);
    void OnTakeClick();

private:
    Ref<Sprite> board;
    Ref<Label> description, count;
    Ref<ProgressBar> progress;
    Ref<RewardView> rewardView;
    Ref<SceneObject> takeButton;
    std::size_t index = 0;

    BOOST_DESCRIBE_CLASS(DailyTaskView, (Component), (OnTakeClick), (), (board, description, count, progress, rewardView, takeButton))
};

class DailyTasksPopupController : public AnimatedPopupController {
public:

protected:
    void OnCreated() override;

private:
    void OnPlayerChanged(const PlayerFields& fields, bool) { if(fields.Contains(PlayerField::DailyTasks)) ShowTasks(); }
    void ShowTasks();
    Routine ShowTime();

    Ref<SceneObject> rows;
    Ref<Label> words, timeLeft;
    Template<DailyTaskView> row;
    std::vector<Ref<DailyTaskView>> views;

    BOOST_DESCRIBE_CLASS(DailyTasksPopupController, (AnimatedPopupController), (), (), (rows, words, timeLeft, row))
};
Ref<DailyTasksPopupController> ShowDailyTasksPopup();

// Goals were reached. Their reward is the player's when the popup has gone.
class DailyTaskCompletedPopupController : public AnimatedPopupController {
public:
    void Setup(const std::vector<TaskInfo>& tasks, const RewardDictionary& reward);
    static Task<> ShowIfReady(CancelToken token);

private:
    Ref<Label> descriptions;
    Ref<RewardView> rewardView;
    Ref<SceneObject> front;
    Template<> effect;
    BOOST_DESCRIBE_CLASS(DailyTaskCompletedPopupController, (AnimatedPopupController), (), (), (descriptions, rewardView, front, effect))
};
Ref<DailyTaskCompletedPopupController> ShowTaskCompletePopup(const std::vector<TaskInfo>& tasks, const RewardDictionary& reward);

}
