#pragma once
#include "content/PackDoor.h"
#include "core/RewardDictionary.h"
#include "engine/Label.h"
#include "engine/ProgressBar.h"
#include "engine/Sprite.h"
#include "progression/DailyTask.h"
#include "ui/RewardViews.h"

namespace bingo {

class RoomPicture;

// A task's description. The name of a power-up in braces is shown as its icon.
class BingoTaskDescriptionView : public Component {
public:
    void UpdateView(const std::string& description);
    void SetWidth(float width) { text->SetSize({width, text->Size().y}); }
    void SetColour(Colour colour) { for(auto& label : {text, before, after}) label->SetColour(colour); }

private:
    Ref<Label> text, before, after;
    Ref<Sprite> booster;
    BOOST_DESCRIBE_CLASS(BingoTaskDescriptionView, (Component), (), (), (text, before, after, booster))
};

// A progress bar with both numbers.
class ProgressView : public Component {
public:
    void UpdateView(int current, int needed);

private:
    Ref<Label> count;
    BOOST_DESCRIBE_CLASS(ProgressView, (Component), (), (), (count))
};

// One of the day's tasks, with the picture of its room. Its look depends on the task's state.
class TaskView : public Component {
public:
    Event<> PlayButtonClicked;
    void Initialize(const TaskInfo& task, TaskState state);
    void OnPlayClick() { PlayButtonClicked(); }

private:

    Ref<Sprite> board;
    Ref<SceneObject> portrait;
    Ref<RoomPicture> roomPicture;
    Ref<Sprite> mark;
    Ref<BingoTaskDescriptionView> description;
    Ref<ProgressView> progress;
    Ref<RewardView> rewardView;
    Ref<SceneObject> playButton;
    Optional<PackDoor> download; // for a room that isn't on the device

    BOOST_DESCRIBE_CLASS(TaskView, (Component), (OnPlayClick), (), (board, portrait, roomPicture, mark, description, progress, rewardView,
        playButton, download))
};

// The sequence of days: its progress, and its reward until the player has collected it.
class DailyTasksSequenceView : public Component {
public:
    Event<> CollectClicked;
    void UpdateView(const DailyTasksSequence& sequence, const RewardDictionary& reward);
    void OnCollectClick() { CollectClicked(); }

private:
    Ref<Label> title, daysLeft;
    Ref<ProgressView> progress;
    Ref<SceneObject> collectButton, collectedView;
    Ref<RewardView> rewardView;

    BOOST_DESCRIBE_CLASS(DailyTasksSequenceView, (Component), (OnCollectClick), (),
        (title, daysLeft, progress, collectButton, collectedView, rewardView))
};

}
