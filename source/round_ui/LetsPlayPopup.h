#pragma once
#include "core/CardsConfig.h"
#include "engine/Button.h"
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "model/PatternsMode.h"
#include "round_ui/PatternView.h"
#include "ui/PopupController.h"

namespace bingo {

class Game;
class Player;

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

}
