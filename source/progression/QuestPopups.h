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

// A progress bar that fills with an animation. Its label shows both numbers, or a percentage.
class QuestProgressBarView : public Component {
public:
    Event<> ProgressBarFilled;
    void ProgressFill(int currentValue, int maxValue); // from empty

protected:
    void OnEnabled() override; // the bar fills each time the player sees it anew

private:
    Routine Fill(float to);
    std::string ConvertToProgressString(float step) const;

    Ref<Label> count;
    bool isPercent = false;
    int maxValue = 1;
    float reached = 0;
    RoutineHandle filling;
    BOOST_DESCRIBE_CLASS(QuestProgressBarView, (Component), (), (), (count, isPercent))
};

// A quest task with its progress bar and its star, which lights up when the bar is full.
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

// The progress of the room's tasks, before each round of a quest. It takes the place of what is shown there otherwise.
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

// The popup before a quest's room: its tasks, and behind a button all that the room's ordinary popup shows.
class QuestMissionPopupController : public PortalInfoPopupController {
public:
    void Setup(Ref<Game> game, const std::vector<TaskInfo>& questTasks);
    void OnMoreInfoClick();

protected:
    bool IsLocked() const override { return false; } // the quest has opened it
    // A quest's room costs no advertisement.
    void ShowPlayButton(bool isShown) override { GameLoadPopupController::ShowPlayButton(isShown); }

private:
    std::vector<Ref<QuestProgressBlockView>> tasks;
    Ref<SceneObject> mission;
    std::vector<Ref<SceneObject>> collections; // what the room's ordinary popup shows
    BOOST_DESCRIBE_CLASS(QuestMissionPopupController, (PortalInfoPopupController), (OnMoreInfoClick), (), (tasks, mission, collections))
};
Ref<QuestMissionPopupController> ShowQuestMissionPopup(Ref<Game> game, const std::vector<TaskInfo>& tasks, PopupMode mode);

// Tells that a room is completed or a new one open. It closes by itself.
class QuestRoomPopupController : public CuePopupController {
public:
    void Setup(const Game& game, const std::string& text);

private:
    Ref<QuestPortraitView> room;
    BOOST_DESCRIBE_CLASS(QuestRoomPopupController, (CuePopupController), (), (), (room))
};
Ref<QuestRoomPopupController> ShowQuestRoomUnlockedPopup(Ref<Game> game);
Ref<QuestRoomPopupController> ShowQuestRoomCompletedPopup(Ref<Game> game);

// Announces a new quest and leads to its map. It asks the player for the map's downloads.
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
Ref<QuestPromoController> ShowQuestPromoPopup(const Mould& promo); // the quest's own; without it, the common one

// The quest's time has run out: shows how far the player has come.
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

// Waits for the download of the map, and then opens it.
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
Ref<CuePopupController> ShowQuestAmazingCompletedPopup(); // for the whole quest
Ref<CuePopupController> ShowQuestAmazingPopup();
Ref<CuePopupController> ShowQuestCompletedPopup();
Ref<RewardPopupController> ShowQuestRewardPopup(const QuestNews& news); // out of a section's chest, or the quest's golden one

}
