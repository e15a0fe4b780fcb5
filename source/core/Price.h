/*
 * Pairs a kind of thing with an amount, for rewards and costs alike. A Price that nobody filled is
 * undefined with a count of 0.
 */
#pragma once
#include "engine/Type.h"

namespace bingo {

// What can be won or paid with.
enum class EntityType {
    undefined, money, xp, powerup, partPuzzle, chest, bingo, roulette, partPattern, magicBall, key, extraTime, doubHint, autoDaub,
    doubleXp, doublePuzzle
};
// A new kind has to be added here too, or the reflection doesn't know its name.
BOOST_DESCRIBE_ENUM(EntityType, undefined, money, xp, powerup, partPuzzle, chest, bingo, roulette, partPattern, magicBall, key, extraTime,
    doubHint, autoDaub, doubleXp, doublePuzzle)

struct Price {
    EntityType entityType = EntityType::undefined;
    int entityCount = 0;
    bool operator==(const Price&) const = default;
};
BOOST_DESCRIBE_STRUCT(Price, (), (entityType, entityCount))

}

// Stands outside bingo because a template of engine can't be specialized from within another,
// unrelated namespace.
template<> inline constexpr bool engine::JsonByName<bingo::EntityType> = true;
