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

// A room of the wonder kind, as its card in the book shows it, and a small door into it.
class PortalItemView : public Component {
public:
    void Initialize(Ref<ExoticGame> game);
    virtual void OnPlayClick();

protected:
    void Enter(GameLoader& loader);

private:
    Held<ExoticGame> game; // stays as it is shown, also when a new configuration brings others
    Ref<RoomPicture> roomPicture;
    Ref<Sprite> frame;
    Ref<Label> title;
    Optional<Label> price, puzzleLabel;
    std::vector<Ref<Sprite>> sockets; // what is collected there
    int places = 1; // that it takes on a page
    Optional<SceneObject> playButton;
    Optional<PackDoor> download; // of the room, while it isn't on the device

    BOOST_DESCRIBE_CLASS(PortalItemView, (Component), (OnPlayClick), (), (roomPicture, frame, title, puzzleLabel, price, sockets, places, playButton, download))
};

// In the other edition a video may open the room.
class PortalItemViewOrlenta : public PortalItemView {
public:
    void OnPlayClick() override;

    BOOST_DESCRIBE_CLASS(PortalItemViewOrlenta, (PortalItemView), (), (), ())
};

// The rooms with rules of their own, on pages to leaf through. A card takes one, two or four places, on the first page that has
// them. The lobby's button, where it stands free, shines on beside the book and closes it.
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
    int columns = 3; // of a page, with two places each
    bool liftsButton = true;
    Ref<ExoticBingoButton> button;

    BOOST_DESCRIBE_CLASS(ExoticBingoController, (AnimatedPopupController), (), (), (pages, buttons, page, comingSoon, card1, card2, card4, columns, liftsButton))
};
Ref<ExoticBingoController> ShowExoticBingo(Ref<ExoticBingoButton> button);

// The way to them from the lobby, with a look at some: first where the player was last.
class ExoticBingoButton : public Component {
public:
    bool LoadGameAutomatically = true; // by a small door; else that leads to the book, too
    void OnExoticClick();

    void Lift(int depth); // over the book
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
