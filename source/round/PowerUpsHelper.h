#pragma once
#include "round/Card.h"

namespace bingo {

struct BingoRoomConfig;

// Creates power-ups and chooses the cells that they land on.
class PowerUpsHelper {
public:
    static PowerUpType GetRandomPowerUp();
    // With the companion, power-ups that daub or win are rarer, because it helps, too.
    static float GetPowerUpWeight(PowerUpType type);
    // A new copy. In rooms without instant bingos, that power-up daubs three cells instead.
    static std::shared_ptr<PowerUpData> GetPowerUp(PowerUpType type, const BingoRoomConfig& room, bool hasInstantBingos);
    static bool IsCellFreeForPowerUp(const CellData& cell, PowerUpProfitType profit);

    static void TakeCell(CellData& cell, const std::shared_ptr<const PowerUpData>& powerUp);
    // Chooses the power-up's cells on one card, marks them, and returns them.
    static std::vector<GridPosition> TakeCells(CardData& card, const std::shared_ptr<const PowerUpData>& powerUp);
};

// The power-ups that are left to a player in a round.
class PowerupsGameCollection {
public:
    void UpdateData(const std::map<PowerUpType, int>& owned);
    void Remove(PowerUpType type);
    PowerUpType GetRandomPowerUp() const; // Undefined if none is left
    int Count() const;

private:
    std::map<PowerUpType, int> counts;
};

}
