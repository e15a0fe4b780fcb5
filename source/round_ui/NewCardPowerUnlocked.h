#pragma once
#include "engine/Label.h"
#include "round_ui/CardPowerIcon.h"
#include "ui/PopupController.h"

namespace bingo {

// A new level has opened a card power.
class NewCardPowerUnlockedController : public AnimatedPopupController {
public:
    void Initialize(CardType cardType);
    void Show() override;

private:
    Ref<Label> nameLabel;
    Ref<CardPowerIcon> card;
    BOOST_DESCRIBE_CLASS(NewCardPowerUnlockedController, (AnimatedPopupController), (), (), (nameLabel, card))
};
Ref<NewCardPowerUnlockedController> ShowNewCardPowerUnlocked(CardType cardType, PopupMode mode);

}
