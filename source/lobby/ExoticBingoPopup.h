#pragma once
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "ui/PopupController.h"

namespace bingo {

class ExoticGame;
class ScrollButtons;

// A room of the wonder kind, as its card in the book shows it.
class PortalItemView : public Component {
public:
    void Initialize(Ref<ExoticGame> game);
    virtual void OnPlayClick();

protected:
    Ref<ExoticGame> game;

private:
    Ref<Sprite> picture, frame;
    Ref<Label> title;
    Optional<Label> price;
    std::vector<Ref<Sprite>> sockets; // what is collected there
    int places = 1; // that it takes on a page

    BOOST_DESCRIBE_CLASS(PortalItemView, (Component), (OnPlayClick), (), (picture, frame, title, price, sockets, places))
};

// In the other edition a video may open the room.
class PortalItemViewOrlenta : public PortalItemView {
public:
    void OnPlayClick() override;

    BOOST_DESCRIBE_CLASS(PortalItemViewOrlenta, (PortalItemView), (), (), ())
};

// The rooms with rules of their own, on pages to leaf through. A card takes one, two or four places of its page.
class ExoticBingoController : public AnimatedPopupController {
public:
    void Setup();

private:
    Ref<SceneObject> pages;
    Ref<ScrollButtons> buttons;
    Template<> page, comingSoon;
    Template<PortalItemView> card1, card2, card4;

    BOOST_DESCRIBE_CLASS(ExoticBingoController, (AnimatedPopupController), (), (), (pages, buttons, page, comingSoon, card1, card2, card4))
};
Ref<ExoticBingoController> ShowExoticBingo();

// The way to them from the lobby, with a look at some: first where the player was last.
class ExoticBingoButton : public Component {
public:
    void OnExoticClick();

protected:
    void OnFirstFrame() override;

private:
    std::vector<Ref<PortalItemView>> portals;
    BOOST_DESCRIBE_CLASS(ExoticBingoButton, (Component), (OnExoticClick), (), (portals))
};

}
