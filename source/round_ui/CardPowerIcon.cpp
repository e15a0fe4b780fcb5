/*
 * Draws a card power as one picture or as a fan of several that share the same picture. The type
 * and the count are set independently, and the number of pictures present limits the fan.
 */
#include "round_ui/CardPowerIcon.h"
#include "engine/Class.h"
#include "engine/Tween.h"

namespace bingo {

REGISTER(CardPowerIcon);

std::string CardPowerIcon::PictureOf(CardType type)
{
    switch(type) {
        case CardType::Super: return "power_super";
        case CardType::Mega: return "power_mega";
        case CardType::Legendary: return "power_legendary";
        case CardType::Superior: return "power_superior";
        // Classic and any type without a picture of its own, such as None, end here.
        default: return "power_classic";
    }
}

void CardPowerIcon::SetCount(int count)
{
    constexpr float Apart = 46, Turn = -7;
    for(int i = 0; i < int(pictures.size()); ++i) {
        // Places are counted from the middle of the fan. For 3 pictures they are -1, 0 and 1, so x
        // is -46, 0 and 46, the outer ones sit 8 lower, and they turn by 7, 0 and -7.
        float place = float(i) - float(count - 1) / 2;
        pictures[std::size_t(i)]->SetActive(i < count);
        pictures[std::size_t(i)]->Owner().SetPosition({place * Apart, -std::abs(place) * 8});
        pictures[std::size_t(i)]->Owner().SetTurn(place * Turn);
    }
}

void CardPowerIcon::SetCardType(CardType type)
{
    currentCardType = type;
    for(auto& picture : pictures) picture->SetPicture(PictureOf(type));
}

void CardPowerIcon::ChangeCardType(CardType type)
{
    // An unchanged type must not replay the animation.
    if(type == currentCardType) return;
    SetCardType(type);
    float delay = 0;
    for(auto& picture : pictures) {
        picture->Owner().SetScale({0.1f, 1, 1});
        ScaleTween::Begin(picture->Owner(), 0.3f, {1, 1, 1}, delay)->SetEase(Ease::Back);
        delay += 0.04f;
    }
}

}
