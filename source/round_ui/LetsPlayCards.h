#pragma once
#include "core/CardsConfig.h"
#include "engine/Button.h"
#include "engine/Label.h"

namespace bingo {

using namespace engine;

class BingoConfig;
class CardPowerIcon;
class Game;
class LetsPlayCardsPower;
class Player;

// The player's choice of cards. The price is for all of them, in bingo chips.
struct CardBuyButtonClickedEventArgs {
    bingo::CardType CardType;
    int BingoPrice, CardsCount;
};

// A card power, with its state and price for this player in this room.
struct CardInfoModel {
    bingo::CardType CardType;
    bool IsActive, IsFree; // unlocked; bought permanently
    int FullPrice;         // of one card
    const bingo::CardTypeConfig* CardTypeConfig;
};

// The button for one, two or more cards.
class LetsPlayCard : public Component {
public:
    Event<LetsPlayCard*> AmountSelected;
    void OnClick() { AmountSelected(this); }

    void Initialize(int amount, int pricePerCard, CardType type);
    void UpdateCardType(CardType type, int pricePerCard);
    int CardAmount() const { return cardAmount; }

private:
    void ShowPrice(int pricePerCard);

    Ref<Label> countLabel, priceLabel;
    Ref<SceneObject> chip;
    Ref<CardPowerIcon> cardPowerIcon;
    int cardAmount = 0;
    BOOST_DESCRIBE_CLASS(LetsPlayCard, (Component), (OnClick), (), (countLabel, priceLabel, chip, cardPowerIcon))
};

// The choice of a card power and a number of cards. Knows which powers the player can use, which
// one is preselected, and the prices.
class LetsPlayCards : public Component {
public:
    Event<const CardBuyButtonClickedEventArgs&> CardBuyButtonClicked;
    Event<CardType, const std::vector<CardInfoModel>&> CardInfoClicked;

    void Initialize(const BingoConfig& config, Ref<Game> game);
    void SetCardPower(CardType type);
    void UpdateCardsView(); // after the player has bought a card power

    int PriceOf(CardType type) const; // of one card
    std::vector<CardType> AvailableCardTypes() const;
    int SelectedCardsCount() const { return selectedCardsCount; }
    Ref<Button> GetPlusButton() const;

protected:
    void OnFirstFrame() override;

private:
    bool IsFree(CardType type) const;
    bool IsUnlocked(CardType type) const;
    CardType PreferredCardType(const std::vector<CardType>& available) const;

    void OnAmountSelected(LetsPlayCard* card);
    void OnCardTypeChanged(CardType type);
    void OnInfoButtonClicked(CardType type);

    std::vector<Ref<LetsPlayCard>> cards; // for one, two, ...
    Ref<LetsPlayCardsPower> cardsPowerSelector;

    Ref<Player> player;
    Ref<const BingoConfig> config;
    Ref<Game> game;
    CardType selectedCardType = CardType::Classic;
    int selectedCardsCount = 0;
    BOOST_DESCRIBE_CLASS(LetsPlayCards, (Component), (), (), (cards, cardsPowerSelector))
};

}
