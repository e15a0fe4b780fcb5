#pragma once
#include "core/CardsConfig.h"
#include "engine/Button.h"
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "round/RoundRewards.h"
#include "round_ui/PatternView.h"
#include "ui/HudView.h"
#include "ui/PopupController.h"

namespace bingo {

class Player;
class PopupsManager;

// Before a round: which cards, how many, and what counts as a bingo? The round begins a moment after the choice.
class LetsPlayPopupController : public AnimatedPopupController {
public:
    Event<> Answered; // the cards are bought, or there are none: back to the lobby

    void Initialize(Ref<Game> game, Ref<Player> player, const CardsConfig& cardsConfig, int usersCount);
    int CurrentCardsCount() const { return cardsCount; }
    PatternsMode CurrentMode() const { return mode; }
    bingo::CardType CardType() const { return cardType; }
    int CardsPrice(int cards) const;

    void OnCardsClick();
    void OnPowerClick();
    void OnModeClick();

protected:
    void OnCloseClicked() override;

private:
    bool IsOpen(bingo::CardType type) const;
    void ShowChoice();

    Ref<Label> title, players, patternName;
    std::vector<Ref<Button>> cards, powers, modes;
    std::vector<Ref<Label>> prices, powerNames;
    Ref<PatternView> pattern;
    Ref<Game> game;
    Ref<Player> player;
    const CardsConfig* cardsConfig = nullptr; // a section of the configuration
    int cardsCount = 0;
    PatternsMode mode = PatternsMode::Standard;
    bingo::CardType cardType = bingo::CardType::Classic;

    BOOST_DESCRIBE_CLASS(LetsPlayPopupController, (AnimatedPopupController), (OnCardsClick, OnPowerClick, OnModeClick), (), (title, players, patternName,
        cards, powers, modes, prices, powerNames, pattern))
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

protected:
    void OnCloseClicked() override; // the rewards fly into their counters first

private:
    void AddTile(const std::string& icon, int amount, EntityType type);
    void LetFly(const SceneObject& from, const std::string& icon, EntityType type);
    Routine Collect();

    Ref<Label> title, text;
    Ref<SceneObject> tiles;
    Ref<HudView> hud;
    Template<> tile;
    struct Shown { Ref<SceneObject> object; std::string icon; EntityType type; };
    std::vector<Shown> shown;
    bool isCollecting = false;
    BOOST_DESCRIBE_CLASS(RoundRewardsPopupController, (AnimatedPopupController), (), (), (title, text, tiles, hud, tile))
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
    static Ref<LetsPlayPopupController> ShowLetsPlayPopup(PopupsManager& popups, Ref<Game> game, Ref<Player> player, const CardsConfig& cardsConfig, int usersCount);
    static Ref<CuePopupController> ShowCue(PopupsManager& popups, const std::string& text, float seconds, bool isSmall = false);
    static Ref<RoundRewardsPopupController> ShowRoundRewardsPopup(PopupsManager& popups, const RoundRewards& rewards, const std::vector<int>& places);
    static Ref<NewLevelPopupController> ShowNewLevelPopup(PopupsManager& popups, const RoundRewards::LevelUpReward& reward, const std::string& news);
};

}
