#include "model/Reward.h"

namespace bingo {

std::string Reward::GetSpriteName(EntityType type)
{
    switch(type) {
    case EntityType::money: return "icon_money";
    case EntityType::xp: return "icon_xp";
    case EntityType::powerup: return "icon_powerup";
    case EntityType::partPuzzle: return "icon_puzzle";
    case EntityType::bingo: return "icon_bingo";
    case EntityType::partPattern: return "icon_pattern";
    default: return "";
    }
}

}
