#pragma once
#include "engine/Label.h"
#include "round_ui/CardInfoPopup.h"
#include "round_ui/CardPowerIcon.h"
#include "ui/PopupController.h"

namespace bingo {

// Shows the card power that a new level has unlocked, with its advantages and the new price of a
// card. The player's next cards will have it.
class NewCardPowerUnlockedController : public AnimatedPopupController {
public:
    void Initialize(CardType cardType, int roomCardPrice);
    void Show() override;

private:
    Ref<Label> nameLabel, priceLabel;
    Ref<CardPowerIcon> card;
    Ref<CardPowerGains> gains;
    BOOST_DESCRIBE_CLASS(NewCardPowerUnlockedController, (AnimatedPopupController), (), (), (nameLabel, priceLabel, card, gains))
};
Ref<NewCardPowerUnlockedController> ShowNewCardPowerUnlocked(CardType cardType, int roomCardPrice, PopupMode mode);

}
