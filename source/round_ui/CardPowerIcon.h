#pragma once
#include "core/CardType.h"
#include "engine/Sprite.h"

namespace bingo {

using namespace engine;

// The picture of a card power, or several of it: a small booth card, richer from one power to the next.
class CardPowerIcon : public Component {
public:
    static std::string PictureOf(CardType type);
    void SetCount(int count); // they stand as a fan
    void SetCardType(CardType type);
    void ChangeCardType(CardType type); // the cards turn over

private:
    std::vector<Ref<Sprite>> pictures;
    CardType currentCardType = CardType::Classic;
    BOOST_DESCRIBE_CLASS(CardPowerIcon, (Component), (), (), (pictures))
};

}
