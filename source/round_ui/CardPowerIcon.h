#pragma once
#include "core/CardType.h"
#include "engine/Sprite.h"

namespace bingo {

using namespace engine;

// The picture of a card power, or a fan of several.
class CardPowerIcon : public Component {
public:
    static std::string PictureOf(CardType type);
    void SetCount(int count); // of pictures in the fan
    void SetCardType(CardType type);
    void ChangeCardType(CardType type); // with an animation

private:
    std::vector<Ref<Sprite>> pictures;
    CardType currentCardType = CardType::Classic;
    BOOST_DESCRIBE_CLASS(CardPowerIcon, (Component), (), (), (pictures))
};

}
