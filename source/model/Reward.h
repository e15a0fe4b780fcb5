#pragma once
#include "core/Price.h"
#include "core/PowerUpType.h"

namespace bingo {

// One part of what a round pays: an amount of one kind, if needed with its power-up or room.
struct Reward {
    int Count = -1; // not set
    EntityType Type = EntityType::undefined;
    bingo::PowerUpType PowerUpType = bingo::PowerUpType::Undefined;
    std::string GameName = {};
    bool operator==(const Reward&) const = default;

    static std::string GetSpriteName(EntityType type); // empty for a kind without an icon
};

}
