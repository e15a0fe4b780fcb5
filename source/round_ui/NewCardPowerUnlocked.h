#pragma once
#include "engine/Label.h"
#include "round_ui/CardInfoPopup.h"
#include "round_ui/CardPowerIcon.h"
#include "ui/PopupController.h"

namespace bingo {

// A new level has opened a card power, which his next cards will have: what it gives, and what a card costs then.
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
