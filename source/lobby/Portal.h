#pragma once
#include "engine/Button.h"
#include "engine/Label.h"
#include "engine/Sprite.h"

namespace bingo {

using namespace engine;

class AssetBundlesLoadersQueue;
class Game;

// A room's picture. If it is in a pack, the pack is only held while the picture is on the screen.
class RoomPicture : public Component {
public:
    void Show(const Game& game, const std::string& pack); // pack: the address of the picture's pack; empty: it ships
    void SetColour(Colour value) { picture->SetColour(value); }

protected:
    void Update() override;
    void OnDisabled() override { GiveBack(); }

private:
    void GiveBack();
    void ShowPicture();
    void OnPackLoaded(const std::string& url);

    Ref<Sprite> picture;
    Ref<SceneObject> splash; // shown until the picture is there
    std::string missingEvent; // reported if the pack doesn't contain the picture
    std::string pictureName, packUrl;
    Ref<AssetBundlesLoadersQueue> queue;
    bool holdsPack = false;

    BOOST_DESCRIBE_CLASS(RoomPicture, (Component), (), (), (picture, splash, missingEvent))
};

// A room's picture with a frame and the room's name.
class RoomBooth : public Component {
public:
    void Show(const Game& game, bool isLocked = false);

private:
    Ref<RoomPicture> roomPicture;
    Ref<Sprite> frame;
    Ref<SceneObject> lightSign; // makes the name readable on a frame in the room's own colour
    Ref<Label> roomName;
    Colour lockedColour{255, 255, 255, 115};

    BOOST_DESCRIBE_CLASS(RoomBooth, (Component), (), (), (roomPicture, frame, lightSign, roomName, lockedColour))
};

// A room's booth in the lobby. It shows whether the room is open to the player, how many keys would
// unlock it, and his progress there.
class Portal : public Component {
public:
    Event<Portal*> Click;

    virtual void Setup(Ref<Game> game, int keysCountToUnlock); // 0 keys: the room is open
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

// The booth of a room that will open soon. It shows the remaining time, or the level that the room will need.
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
