/*
 * Maps a kind of reward to the name of its icon, with an empty text for the kinds that have none.
 */
#include "model/Reward.h"

namespace bingo {

std::string Reward::GetSpriteName(EntityType type)
{
    switch(type) {
    case EntityType::money: return "coin";
    case EntityType::xp: return "icon_xp";
    case EntityType::powerup: return "pow_rocket";
    case EntityType::partPuzzle: return "icon_puzzle";
    case EntityType::bingo: return "chip";
    case EntityType::partPattern: return "icon_pattern";
    case EntityType::magicBall: return "magic_ball";
    case EntityType::key: return "key";
    case EntityType::extraTime: return "icon_time";
    case EntityType::doubHint: return "icon_hint";
    case EntityType::autoDaub: return "icon_auto_daub";
    case EntityType::doubleXp: return "icon_xp_time";
    case EntityType::doublePuzzle: return "icon_puzzle_time";
    // These kinds are listed instead of using a default, so that a compiler can warn when an
    // enumerator is added without a case.
    case EntityType::undefined: case EntityType::chest: case EntityType::roulette: break;
    }
    return "";
}

}
