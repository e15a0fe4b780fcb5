#pragma once
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "lobby/PortalInfoPopup.h"
#include "model/DailyTasksData.h"
#include "model/PlayerField.h"
#include "round_ui/CuePopups.h"
#include "ui/RewardViews.h"

namespace bingo {

class BingoTaskDescriptionView;
class QuestPicture;
class QuestPortraitView;
struct QuestNews;
class RewardPopupController;

// A bar that fills before the player's eyes, with its numbers on it, or with how much of it that is.
class QuestProgressBarView : public Component {
public:
    Event<> ProgressBarFilled;
    void ProgressFill(int currentValue, int maxValue); // from empty

private:
    Routine Fill(float to);
    std::string ConvertToProgressString(float step) const;

    Ref<Label> count;
    bool isPercent = false;
    int maxValue = 1;
    RoutineHandle filling;
    BOOST_DESCRIBE_CLASS(QuestProgressBarView, (Component), (), (), (count, isPercent))
};

// A task of a stop, and the star that it is worth: it shines as soon as the bar is full.
class QuestProgressBlockView : public Component {
public:
    void Initialize(const TaskInfo& task);

protected:
    void OnCreated() override;

private:
    void OnFilled() { star->SetPicture("quest_star"); }

    Ref<Sprite> star;
    Ref<BingoTaskDescriptionView> description;
    Ref<QuestProgressBarView> bar;
    std::optional<TaskInfo> shown;
    BOOST_DESCRIBE_CLASS(QuestProgressBlockView, (Component), (), (), (star, description, bar))
};

// Before each round, in place of what stands there: how far the stop's tasks are. Nothing outside of a quest.
class QuestProgressInfoView : public Component {
protected:
    void OnFirstFrame() override;

private:
    void OnPlayerChanged(const PlayerFields& fields, bool) { if(fields.Contains(PlayerField::Quest)) ShowTasks(); }
    void ShowTasks();

    std::vector<Ref<QuestProgressBlockView>> tasks;
    Ref<QuestPicture> icon;
    Optional<SceneObject> instead;
    BOOST_DESCRIBE_CLASS(QuestProgressInfoView, (Component), (), (), (tasks, icon, instead))
};

// The door of a stop: what there is to do, and behind a button all that the room's own door tells.
class QuestMissionPopupController : public PortalInfoPopupController {
public:
    void Setup(Ref<Game> game, const std::vector<TaskInfo>& questTasks);
    void OnMoreInfoClick();

protected:
    bool IsLocked() const override { return false; } // the quest has opened it
    void ShowPlayButton(bool isShown) override { GameLoadPopupController::ShowPlayButton(isShown); } // and it costs no advertisement

private:
    std::vector<Ref<QuestProgressBlockView>> tasks;
    Ref<SceneObject> mission;
    std::vector<Ref<SceneObject>> collections; // what the room's own door tells
    BOOST_DESCRIBE_CLASS(QuestMissionPopupController, (PortalInfoPopupController), (OnMoreInfoClick), (), (tasks, mission, collections))
};
Ref<QuestMissionPopupController> ShowQuestMissionPopup(Ref<Game> game, const std::vector<TaskInfo>& tasks, PopupMode mode);

// A stop is done, or a new one open. It goes by itself.
class QuestRoomPopupController : public CuePopupController {
public:
    void Setup(const Game& game, const std::string& text);

private:
    Ref<QuestPortraitView> room;
    BOOST_DESCRIBE_CLASS(QuestRoomPopupController, (CuePopupController), (), (), (room))
};
Ref<QuestRoomPopupController> ShowQuestRoomUnlockedPopup(Ref<Game> game);
Ref<QuestRoomPopupController> ShowQuestRoomCompletedPopup(Ref<Game> game);

// A new quest has begun, and there is a way to it. What lies in packs is asked for here.
class QuestPromoController : public AnimatedPopupController {
public:
    void OnOpenClick() { download->Enter(); }
    int SetDepth(int depth) override;

protected:
    void OnCreated() override;
    void OnFirstFrame() override;

private:
    void Open();

    Ref<Label> title;
    Ref<RewardView> rewardView;
    Ref<SceneObject> openButton;
    Ref<PackDoor> download;
    BOOST_DESCRIBE_CLASS(QuestPromoController, (AnimatedPopupController), (OnOpenClick), (), (title, rewardView, openButton, download))
};
Ref<QuestPromoController> ShowQuestPromoPopup(const Mould& promo); // the quest's own; none: the one for all

// The time has run out: how far the player has come.
class QuestOverController : public AnimatedPopupController {
protected:
    void OnFirstFrame() override;

private:
    Ref<Label> text;
    Ref<QuestPicture> icon;
    Ref<QuestProgressBarView> missions, chests, boosters;
    BOOST_DESCRIBE_CLASS(QuestOverController, (AnimatedPopupController), (), (), (text, icon, missions, chests, boosters))
};
Ref<QuestOverController> ShowQuestOverPopup();

// The map's packs are on their way; then it opens by itself.
class QuestLoadingController : public AnimatedPopupController {
protected:
    void OnFirstFrame() override;

private:
    void Open();

    Ref<PackDoor> download;
    BOOST_DESCRIBE_CLASS(QuestLoadingController, (AnimatedPopupController), (), (), (download))
};
Ref<QuestLoadingController> ShowQuestLoading();

// ---- Words of praise
Ref<CuePopupController> ShowQuestAmazingCompletedPopup(); // the whole way is done
Ref<CuePopupController> ShowQuestAmazingPopup();
Ref<CuePopupController> ShowQuestCompletedPopup();
Ref<RewardPopupController> ShowQuestRewardPopup(const QuestNews& news); // out of a section's chest, or the quest's golden one

}
