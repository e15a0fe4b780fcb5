#pragma once
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "lobby/ExoticBingoPopup.h"
#include "lobby/GameLoadPopup.h"
#include "model/DailyTasksData.h"
#include "round_ui/CuePopups.h"
#include "ui/RewardViews.h"

namespace bingo {

class RewardPopupController;

// A bar that fills before the player's eyes, with its numbers on it.
class QuestProgressBarView : public Component {
public:
    void Show(int value, int maxValue); // from where it stands

private:
    Routine Fill(float to);
    Ref<Label> count;
    int maxValue = 1;
    RoutineHandle filling;
    BOOST_DESCRIBE_CLASS(QuestProgressBarView, (Component), (), (), (count))
};

// A task of a stop, and the star that it is worth.
class QuestTaskView : public Component {
public:
    void Show(const TaskInfo& task);

private:
    Ref<Sprite> star;
    Ref<Label> description;
    Ref<QuestProgressBarView> bar;
    BOOST_DESCRIBE_CLASS(QuestTaskView, (Component), (), (), (star, description, bar))
};

// Before each round, in place of what stands there: how far the stop's tasks are. Nothing outside of a quest.
class QuestProgressInfoView : public Component {
protected:
    void OnFirstFrame() override;

private:
    std::vector<Ref<QuestTaskView>> tasks;
    Optional<SceneObject> instead;
    BOOST_DESCRIBE_CLASS(QuestProgressInfoView, (Component), (), (), (tasks, instead))
};

// The door of a stop: its room, and what there is to do.
class QuestMissionPopupController : public GameLoadPopupController {
public:
    void Setup(Ref<ExoticGame> game, const std::vector<TaskInfo>& questTasks);

private:
    Ref<PortalItemView> room;
    std::vector<Ref<QuestTaskView>> tasks;
    BOOST_DESCRIBE_CLASS(QuestMissionPopupController, (GameLoadPopupController), (), (), (room, tasks))
};
Ref<QuestMissionPopupController> ShowQuestMissionPopup(Ref<ExoticGame> game, const std::vector<TaskInfo>& tasks, PopupMode mode);

// A stop is done, or a new one open. It goes by itself.
class QuestRoomPopupController : public CuePopupController {
public:
    void Setup(Ref<ExoticGame> game, const std::string& text, const std::string& voice);

private:
    Ref<PortalItemView> room;
    BOOST_DESCRIBE_CLASS(QuestRoomPopupController, (CuePopupController), (), (), (room))
};
Ref<QuestRoomPopupController> ShowQuestRoomUnlockedPopup(Ref<ExoticGame> game);
Ref<QuestRoomPopupController> ShowQuestRoomCompletedPopup(Ref<ExoticGame> game);

// A new quest has begun, and there is a way to it.
class QuestPromoController : public AnimatedPopupController {
public:
    void OnOpenClick();

protected:
    void OnCreated() override;

private:
    Ref<Label> title;
    Ref<RewardView> rewardView;
    BOOST_DESCRIBE_CLASS(QuestPromoController, (AnimatedPopupController), (OnOpenClick), (), (title, rewardView))
};
Ref<QuestPromoController> ShowQuestPromoPopup();

// The time has run out: how far the player has come.
class QuestOverController : public AnimatedPopupController {
protected:
    void OnFirstFrame() override;

private:
    Ref<Label> text;
    Ref<QuestProgressBarView> missions, chests, boosters;
    BOOST_DESCRIBE_CLASS(QuestOverController, (AnimatedPopupController), (), (), (text, missions, chests, boosters))
};
Ref<QuestOverController> ShowQuestOverPopup();
Ref<CuePopupController> ShowQuestStarMessage(); // in a round
Ref<CuePopupController> ShowQuestAmazingCompletedPopup();
Ref<RewardPopupController> ShowQuestRewardPopup(const RewardDictionary& reward, const std::string& title);

}
