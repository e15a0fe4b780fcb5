#pragma once
#include "engine/Label.h"
#include "engine/Panel.h"
#include "engine/ProgressBar.h"
#include "engine/Sprite.h"
#include "engine/Template.h"
#include "engine/Figure.h"
#include "model/PlayerField.h"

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

// What the player owns, along the upper edge.
class HudView : public Component {
protected:
    void OnFirstFrame() override;

private:
    void Show();
    void OnPlayerChanged(const PlayerFields&, bool) { Show(); }

    Ref<Label> coins, bingos, keys, level, experience;
    Ref<ProgressBar> progress;
    Ref<Player> player;

    BOOST_DESCRIBE_CLASS(HudView, (Component), (), (), (coins, bingos, keys, level, experience, progress))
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
    Ref<Figure> owl;
    Template<PortalView> portal;

    BOOST_DESCRIBE_CLASS(LobbyController, (Component), (OnSettingsClick, OnGiftClick), (), (booths, portals, giftBadge, giftTime, owl, portal))
};

}
