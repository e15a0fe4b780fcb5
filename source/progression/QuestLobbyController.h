#pragma once
#include "content/PackDoor.h"
#include "engine/Animator.h"
#include "engine/Label.h"
#include "engine/ScrollView.h"
#include "engine/Sprite.h"
#include "engine/Template.h"
#include "progression/QuestManager.h"
#include "ui/RewardViews.h"

namespace bingo {

class QuestPicture;

// A stop on the map: a room, with a star for each of its tasks.
class QuestRoomView : public Component {
public:
    Event<QuestRoomView*> Clicked;
    void Initialize(RoomCoordinates room, int number, Ref<Game> game, int tasks);
    void Show(const QuestBoard& board);
    void ShowStars(int count);

    RoomCoordinates Room() const { return room; }
    Ref<bingo::Game> Game() const { return game; }
    // The last star stands for all further tasks.
    Sprite& Star(int index) const { return *stars[std::min(std::size_t(index), stars.size() - 1)]; }
    void OnRoomClick() { Clicked(this); }

private:
    void LetIn();
    void OnOpened();

    Ref<QuestPicture> portrait;
    Ref<Sprite> frame, stop;
    Ref<Label> number;
    std::vector<Ref<Sprite>> stars;
    RoomCoordinates room;
    Held<bingo::Game> game; // stays alive if a new configuration brings other rooms
    Optional<PackDoor> download; // for a room that isn't on the device
    BOOST_DESCRIBE_CLASS(QuestRoomView, (Component), (OnRoomClick), (), (portrait, frame, stop, number, stars, download))
};

// The chest at the end of a section.
class QuestBoxView : public Component {
public:
    Event<QuestBoxView*> Clicked;
    void Initialize(int section, const std::string& picture);
    void Show(bool isOpened);
    void Open(); // with an animation
    int Section() const { return section; }
    bool IsOpened() const { return isOpened; }
    void OnBoxClick() { Clicked(this); }

private:
    Ref<Sprite> chest;
    std::string picture;
    int section = 0;
    bool isOpened = false;
    BOOST_DESCRIBE_CLASS(QuestBoxView, (Component), (OnBoxClick), (), (chest))
};

// The time that is left for the quest.
class QuestTimerView : public Component {
public:
    void Initialize(DateTime finishDate);

private:
    Routine Show(DateTime finishDate);
    RoutineHandle showing;
    BOOST_DESCRIBE_CLASS(QuestTimerView, (Component), (), (), ())
};

// The quest's map: a way through the night, on which the player's picture walks from stop to stop. When he comes from a
// room, he sees his new stars fly, and what they open.
class QuestLobbyController : public Component {
public:
    void OnBackClick();
    void OnSettingsClick();
    void OnLeftClick() { CentreOn(Middle() - SectionLength, false); }
    void OnRightClick() { CentreOn(Middle() + SectionLength, false); }

protected:
    void OnCreated() override;
    void OnFirstFrame() override;
    void LateUpdate() override;

private:
    static constexpr float SectionLength = 1280;

    void OnBackKey();
    void OnQuestChanged();
    void BuildWay();
    void BuildSection(int section, const QuestBoard& board);
    Vector3 PlaceOf(RoomCoordinates room) const; // on the way; the index after a section's last room is its chest
    void Span();
    void LightWay(); // up to the player
    void CentreOn(float x, bool atOnce);
    float Middle() const; // of the visible part of the way
    std::pair<float, float> Ends() const; // the range of Middle()
    void OnRoomClicked(QuestRoomView* room);
    void OnBoxClicked(QuestBoxView* box);
    void Tell(const SceneObject& about, const std::string& text, const RewardDictionary& reward = {});
    Routine HideTip();

    Routine ShowNews();
    Routine ShowStars(QuestRoomView& room);
    Routine OpenChest();
    Routine GoOn(); // to the next stop
    Routine FlyStar(QuestRoomView& room, int star);
    Routine Walk(RoomCoordinates to);
    void ShowCount();

    Ref<ScrollView> way;
    Ref<SceneObject> stops, player, front, counter, leftButton, rightButton;
    Ref<Label> title, stars, finalReward;
    Ref<QuestTimerView> timer;
    Ref<Animator> tip;
    Ref<Sprite> tipPaper;
    Ref<Label> tipText;
    Ref<RewardView> tipReward;
    Template<Sprite> path;
    Template<QuestRoomView> room;
    Template<QuestBoxView> box;
    Template<> flyingStar;

    std::vector<Ref<Sprite>> lights; // of each section
    std::vector<std::vector<Ref<QuestRoomView>>> rooms;
    std::vector<Ref<QuestBoxView>> boxes;
    QuestNews news;
    std::string quest; // the name of the one that is shown
    RoomCoordinates at;
    int shownStars = 0;
    bool isBusy = true; // something is being shown
    RoutineHandle tipRoutine;

    BOOST_DESCRIBE_CLASS(QuestLobbyController, (Component), (OnBackClick, OnSettingsClick, OnLeftClick, OnRightClick), (),
        (way, stops, player, front, counter, leftButton, rightButton, title, stars, finalReward, timer, tip, tipPaper, tipText, tipReward,
        path, room, box, flyingStar))
};

}
