#pragma once
#include "engine/Common.h"

namespace bingo {

// The power of a round's cards: the better it is, the more a card costs and pays.
enum class CardType { None, Classic, Super, Mega, Legendary, Superior };
BOOST_DESCRIBE_ENUM(CardType, None, Classic, Super, Mega, Legendary, Superior)

inline constexpr std::array AllCardTypes{CardType::Classic, CardType::Super, CardType::Mega, CardType::Legendary, CardType::Superior};

}
