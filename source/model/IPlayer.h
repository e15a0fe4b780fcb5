#pragma once
#include "core/PowerUpType.h"
#include "core/XPMode.h"

namespace bingo {

struct RewardItems;

// The player as a round sees him: how far he is, and what he can be given.
class IPlayer {
public:
    virtual ~IPlayer() = default;

    virtual int Level() const = 0;
    virtual XPMode ExperienceMode() const = 0;
    virtual bool AddXp(std::int64_t points) = 0; // true when that gained a level
    virtual std::int64_t Bingo() const = 0; // chips
    virtual int PowerupsCount() const = 0;

    // "Context" tells the analytics where a thing came from. Without it nothing is reported.
    virtual void AddBingos(std::int64_t count, const std::string& context, bool realMoney) = 0;
    virtual void AddCoins(std::int64_t count, const std::string& context, bool realMoney) = 0;
    virtual void AddPowerups(int count, PowerUpType type, const std::string& context, bool realMoney) = 0;
    virtual void AddReward(const RewardItems& reward, bool realMoney, const std::string& context) = 0;

    // ---- By room
    virtual void AddSpecialPattern(const std::string& game, int count) = 0;
    virtual int GetSpecialPatterns(const std::string& game) const = 0;
    virtual void AddPartPuzzle(int mask, const std::string& game) = 0;
    virtual int GetPuzzlesCount(const std::string& game) const = 0;
    virtual bool HasCompletePuzzle(const std::string& game, int additionalPuzzles) const = 0;
    virtual int GetRandomMissingPuzzlePart(const std::string& game, int additionalPuzzles) const = 0; // -1 when none is missing
};

}
