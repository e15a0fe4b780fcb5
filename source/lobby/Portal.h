#pragma once
#include "engine/Button.h"
#include "engine/Label.h"
#include "engine/Sprite.h"

namespace bingo {

using namespace engine;

class AssetBundlesLoadersQueue;
class Game;

// A room's picture. One that doesn't ship is fetched by the queue of the screen on which it stands, and given back while it is
// out of sight.
class RoomPicture : public Component {
public:
    void Show(const Game& game, const std::string& pack); // the address of the pack in which it may lie. Later another room may follow
    void SetColour(Colour value) { picture->SetColour(value); }

protected:
    void Update() override;
    void OnDisabled() override { GiveBack(); }

private:
    void GiveBack();
    void ShowPicture();
    void OnPackLoaded(const std::string& url);

    Ref<Sprite> picture;
    Ref<SceneObject> splash; // meanwhile
    std::string missingEvent; // what is told of a pack that lacks it
    std::string pictureName, packUrl;
    Ref<AssetBundlesLoadersQueue> queue;
    bool holdsPack = false;

    BOOST_DESCRIBE_CLASS(RoomPicture, (Component), (), (), (picture, splash, missingEvent))
};

// A room's picture in its frame, under its name.
class RoomBooth : public Component {
public:
    void Show(const Game& game, bool isLocked = false);

private:
    Ref<RoomPicture> roomPicture;
    Ref<Sprite> frame;
    Ref<SceneObject> lightSign; // over a frame in the room's own colour: its name stays readable
    Ref<Label> roomName;
    Colour lockedColour{255, 255, 255, 115};

    BOOST_DESCRIBE_CLASS(RoomBooth, (Component), (), (), (roomPicture, frame, lightSign, roomName, lockedColour))
};

// A booth of the fair: the way into one room. It says whether the room is open to the player, what opens it before its
// time, and how far he has come there.
class Portal : public Component {
public:
    Event<Portal*> Click;

    virtual void Setup(Ref<Game> game, int keysCountToUnlock); // no keys: the room is open
    Ref<Game> PortalGame() const { return game; }
    int KeysCountToUnlock() const { return keysCountToUnlock; }
    Ref<Button> PlayButton() const { return playButton; }
    bool IsOpened() const { return isOpened; } // to the player
    void OnPortalClick() { Click(this); }

protected:
    void OnFirstFrame() override;
    virtual void UpdateLock();

private:
    void ShowLock() { UpdateLock(); }

    bool isOpened = false;
    Ref<RoomBooth> booth;
    Ref<Label> price, levelLabel, unlockPriceLabel, puzzleLabel, patternLabel;
    Ref<Button> playButton;
    Ref<SceneObject> lockedView, progressView, pattern, newMark;
    Ref<Game> game;
    int keysCountToUnlock = 0;

    BOOST_DESCRIBE_CLASS(Portal, (Component), (OnPortalClick), (), (booth, price, levelLabel, unlockPriceLabel, puzzleLabel, patternLabel,
        playButton, lockedView, progressView, pattern, newMark))
};

// The last booth is still being built: the time until it opens, or the level that its room will need.
class ComingSoonPortal : public Component {
protected:
    void OnFirstFrame() override;

private:
    Routine CountDown();
    void ShowTime();

    Ref<Sprite> picture;
    Ref<Label> levelLabel, timer;

    BOOST_DESCRIBE_CLASS(ComingSoonPortal, (Component), (), (), (picture, levelLabel, timer))
};

}
