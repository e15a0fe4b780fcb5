#pragma once
#include "engine/Label.h"
#include "engine/Panel.h"
#include "engine/Sprite.h"
#include "engine/Template.h"

namespace bingo {

using namespace engine;

class Game;
class Player;

// The way into one room.
class PortalView : public Component {
public:
    void Initialize(Ref<Game> game, int playerLevel);
    void OnPlayClick();

private:
    Ref<Sprite> picture, frame;
    Ref<Label> title, price, levelLabel;
    Ref<SceneObject> playButton, lock;
    Ref<Game> game;

    BOOST_DESCRIBE_CLASS(PortalView, (Component), (OnPlayClick), (), (picture, frame, title, price, levelLabel, playButton, lock))
};

class LobbyController : public Component {
public:
    void OnSettingsClick();
    void OnGiftClick();

protected:
    void OnFirstFrame() override;

private:
    void SpanBooths(); // up to the screen's right edge
    void ShowGift();
    void OnBackKey() { AskToQuit().Forget(); }
    Task<> AskToQuit();
    Routine WatchGift();
    Ref<Panel> booths;
    Ref<SceneObject> portals, giftBadge;
    Ref<Label> giftTime;
    Template<PortalView> portal;

    BOOST_DESCRIBE_CLASS(LobbyController, (Component), (OnSettingsClick, OnGiftClick), (), (booths, portals, giftBadge, giftTime, portal))
};

}
