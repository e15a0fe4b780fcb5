#pragma once
#include "core/CardType.h"
#include "engine/Button.h"
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "round/RoundRewards.h"
#include "ui/PopupController.h"

namespace bingo {

class Player;
class PopupsManager;

// Before a round: how many cards shall it be? The round begins a moment after the choice.
class LetsPlayPopupController : public AnimatedPopupController {
public:
    static constexpr int MostCards = 4;
    Event<> TimeOut; // the cards are bought
    Event<> Left;    // back to the lobby

    void Initialize(Ref<Game> game, Ref<Player> player, int usersCount);
    int CurrentCardsCount() const { return cardsCount; }
    int UsersCount() const { return usersCount; }
    int CardsPrice(int cards) const;
    void OnCardsClick();

protected:
    void OnCloseClicked() override;

private:
    Ref<Label> title, players;
    std::vector<Ref<Button>> cards;
    std::vector<Ref<Label>> prices;
    Ref<Game> game;
    Ref<Player> player;
    int cardsCount = 0, usersCount = 0;

    BOOST_DESCRIBE_CLASS(LetsPlayPopupController, (AnimatedPopupController), (OnCardsClick), (), (title, players, cards, prices))
};

// A word across the screen that goes by itself: "Ready?", "Go!", "Round over".
class CuePopupController : public AnimatedPopupController {
public:
    void Initialize(const std::string& text, float seconds);
    void Show() override;

private:
    Routine Leave();
    Ref<Label> label;
    float seconds = 1;
    BOOST_DESCRIBE_CLASS(CuePopupController, (AnimatedPopupController), (), (), (label))
};

// What the round has paid, and a new level when there is one.
class RoundRewardsPopupController : public AnimatedPopupController {
public:
    void Initialize(const RoundRewards& rewards, const std::vector<int>& places);

private:
    void AddTile(const std::string& icon, int amount);

    Ref<Label> title, text;
    Ref<SceneObject> tiles;
    Template<> tile;
    int count = 0;
    BOOST_DESCRIBE_CLASS(RoundRewardsPopupController, (AnimatedPopupController), (), (), (title, text, tiles, tile))
};

class NewLevelPopupController : public AnimatedPopupController {
public:
    void Initialize(const RoundRewards::LevelUpReward& reward, const std::string& news);

private:
    Ref<Label> level, text;
    BOOST_DESCRIBE_CLASS(NewLevelPopupController, (AnimatedPopupController), (), (), (level, text))
};

// The ways to open them. Nothing comes back when one can't be shown.
struct RoundPopups {
    static Ref<LetsPlayPopupController> ShowLetsPlayPopup(PopupsManager& popups, Ref<Game> game, Ref<Player> player, int usersCount);
    static Ref<CuePopupController> ShowCue(PopupsManager& popups, const std::string& text, float seconds);
    static Ref<RoundRewardsPopupController> ShowRoundRewardsPopup(PopupsManager& popups, const RoundRewards& rewards, const std::vector<int>& places);
    static Ref<NewLevelPopupController> ShowNewLevelPopup(PopupsManager& popups, const RoundRewards::LevelUpReward& reward, const std::string& news);
};

}
