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

// A question or a notice. Only its own button says Ok; every other way out is Cancel.
class MessagePopupController : public AnimatedPopupController {
public:
    void Initialize(const std::string& title, const std::string& text, const std::string& ok, const std::string& cancel = "");
    bool IsOk() const { return isOk; }
    void OnOkClick();

private:
    Ref<Label> title, text, okLabel, cancelLabel;
    Ref<SceneObject> okButton, cancelButton;
    bool isOk = false;
    BOOST_DESCRIBE_CLASS(MessagePopupController, (AnimatedPopupController), (OnOkClick), (), (title, text, okLabel, cancelLabel, okButton, cancelButton))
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
    static Ref<MessagePopupController> ShowMessage(PopupsManager& popups, const std::string& title, const std::string& text, const std::string& ok, const std::string& cancel = "");
    static Ref<RoundRewardsPopupController> ShowRoundRewardsPopup(PopupsManager& popups, const RoundRewards& rewards, const std::vector<int>& places);
    static Ref<NewLevelPopupController> ShowNewLevelPopup(PopupsManager& popups, const RoundRewards::LevelUpReward& reward, const std::string& news);
};

}
