#pragma once
#include "round/Card.h"

namespace bingo {

struct BingoRoomConfig;

// What there is of power-ups, and where they land.
class PowerUpsHelper {
public:
    static PowerUpType GetRandomPowerUp();
    static float GetPowerUpWeight(PowerUpType type); // who has the companion gets fewer that daub and win by themselves: it helps, too
    // A fresh copy. Where no line wins, an instant bingo is a larger daub.
    static std::shared_ptr<PowerUpData> GetPowerUp(PowerUpType type, const BingoRoomConfig& room, bool hasInstantBingos);
    static bool IsCellFreeForPowerUp(const CellData& cell, PowerUpProfitType profit);

    static void TakeCell(CellData& cell, const std::shared_ptr<const PowerUpData>& powerUp);
    // Marks the cells of one card that the power-up takes, and says which.
    static std::vector<GridPosition> TakeCells(CardData& card, const std::shared_ptr<const PowerUpData>& powerUp);
};

// The player's power-ups, as one round sees them.
class PowerupsGameCollection {
public:
    void UpdateData(const std::map<PowerUpType, int>& owned);
    void Remove(PowerUpType type);
    PowerUpType GetRandomPowerUp() const; // by chance, of those that are left; Undefined without any
    int Count() const;

private:
    std::map<PowerUpType, int> counts;
};

}
