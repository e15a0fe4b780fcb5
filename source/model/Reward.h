#pragma once
#include "core/Price.h"
#include "core/PowerUpType.h"

namespace bingo {

// One thing that a round pays: so much of a kind, with the power-up or the room that it is for.
struct Reward {
    int Count = -1; // not set
    EntityType Type = EntityType::undefined;
    bingo::PowerUpType PowerUpType = bingo::PowerUpType::Undefined;
    std::string GameName = {};
    bool operator==(const Reward&) const = default;

    static std::string GetSpriteName(EntityType type); // nothing for a kind without an icon
};

}
