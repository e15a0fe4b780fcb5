#pragma once
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "ui/PopupController.h"

namespace bingo {

class ExoticBingoButton;
class ExoticGame;
class GameLoader;
class PackDoor;
class RoomPicture;
class ScrollButtons;

// A wonder room: its card in the book of these rooms, or its small picture on the lobby's button.
class PortalItemView : public Component {
public:
    void Initialize(Ref<ExoticGame> game);
    virtual void OnPlayClick();

protected:
    void Enter(GameLoader& loader);

private:
    Held<ExoticGame> game; // kept, because a new configuration can replace it
    Ref<RoomPicture> roomPicture;
    Ref<Sprite> frame;
    Ref<Label> title;
    Optional<Label> price, puzzleLabel;
    std::vector<Ref<Sprite>> sockets; // the things that are collected there
    int places = 1; // the space that it takes on a page
    Optional<SceneObject> playButton;
    Optional<PackDoor> download; // shown until the room is on the device

    BOOST_DESCRIBE_CLASS(PortalItemView, (Component), (OnPlayClick), (),
        (roomPicture, frame, title, puzzleLabel, price, sockets, places, playButton, download))
};

// In the other edition, a video may open the room.
class PortalItemViewOrlenta : public PortalItemView {
public:
    void OnPlayClick() override;

    BOOST_DESCRIBE_CLASS(PortalItemViewOrlenta, (PortalItemView), (), (), ())
};

// The book of the wonder rooms: all rooms with their own rules, on several pages. A card takes one, two or four places, on the
// first page with enough space. In one edition, the lobby's button stays visible above the popup and closes it.
class ExoticBingoController : public AnimatedPopupController {
public:
    void Setup(Ref<ExoticBingoButton> button);
    int SetDepth(int depth) override;

protected:
    void OnCloseClicked() override;
    void OnDestroyed() override;

private:
    void PutCards();

    Ref<SceneObject> pages;
    Ref<ScrollButtons> buttons;
    Template<> page, comingSoon;
    Template<PortalItemView> card1, card2, card4;
    int columns = 3; // on a page; each has two places
    bool liftsButton = true;
    Ref<ExoticBingoButton> button;

    BOOST_DESCRIBE_CLASS(ExoticBingoController, (AnimatedPopupController), (), (),
        (pages, buttons, page, comingSoon, card1, card2, card4, columns, liftsButton))
};
Ref<ExoticBingoController> ShowExoticBingo(Ref<ExoticBingoButton> button);

// The lobby's button that opens the book. It shows some of the rooms, beginning with the one that the player visited last.
class ExoticBingoButton : public Component {
public:
    bool LoadGameAutomatically = true; // a tap on a room's picture enters the room; false: it opens the book
    void OnExoticClick();

    void Lift(int depth); // above the popup
    void PutBack();

protected:
    void OnCreated() override;
    void OnFirstFrame() override { UpdateGames(); }

private:
    void UpdateGames();

    std::vector<Ref<PortalItemView>> portals;
    Ref<SceneObject> arrow;
    Ref<ExoticBingoController> popup;

    BOOST_DESCRIBE_CLASS(ExoticBingoButton, (Component), (OnExoticClick), (), (portals, arrow))
};

}
