/*
 * Decides which power-up comes up, what it does and which cells it occupies. GetPowerUp creates
 * the data for one use, and TakeCells puts that same shared object into free cells of a card.
 * PowerupsGameCollection tracks what is left to use, and draws from it with the weights that the
 * helper defines.
 */
#include "round/PowerUpsHelper.h"
#include "companion/AICompanionManager.h"
#include "core/MathUtility.h"
#include "core/RoomsConfig.h"

namespace bingo {

PowerUpType PowerUpsHelper::GetRandomPowerUp()
{
    std::vector<float> weights;
    // The weights must be in the order of AllPowerUpTypes, because the draw pairs the two lists by
    // position.
    for(auto type : AllPowerUpTypes) weights.push_back(GetPowerUpWeight(type));
    return MathUtility::SelectRandomValue(AllPowerUpTypes, weights);
}

float PowerUpsHelper::GetPowerUpWeight(PowerUpType type)
{
    // Without the companion all types are equally likely; the lower weights below apply only with
    // it.
    if(!AICompanionManager::IsCompanionInitialized()) return 1;
    switch(type) {
        case PowerUpType::InstantBingo: return 0.5f;
        case PowerUpType::WildCell:
        case PowerUpType::DoubleWildCell: return 0.25f;
        default: return 1;
    }
}

std::shared_ptr<PowerUpData> PowerUpsHelper::GetPowerUp(PowerUpType type, const BingoRoomConfig& room, bool hasInstantBingos)
{
    using Profit = PowerUpProfitType;
    auto make = [&](int cells, Profit profit, std::optional<Reward> reward = {}) {
        return std::make_shared<PowerUpData>(PowerUpData{type, profit, std::move(reward), cells, false});
    };
    switch(type) {
        case PowerUpType::InstantBingo: return hasInstantBingos ? make(2, Profit::Bingo) : make(3, Profit::Daub);
        case PowerUpType::MoneyCell:
            // The amount is drawn once per call, so all cells that share this object hold the same
            // sum.
            return make(3, Profit::Reward,
                Reward{MathUtility::GetRandom(room.CoinsRewardPerCoinCellDaubMin, room.CoinsRewardPerCoinCellDaubMax), EntityType::money});
        // With 0 cells a multiplier takes no place on a card: the loop in TakeCells ends at once.
        case PowerUpType::DoubleXp: return make(0, Profit::Multiplier, Reward{2, EntityType::xp});
        case PowerUpType::WildCell: return make(1, Profit::Daub);
        case PowerUpType::DoubleWildCell: return make(2, Profit::Daub);
        case PowerUpType::ChestCell: return make(3, Profit::Reward, Reward{1, EntityType::chest});
        case PowerUpType::DoubleMoney: return make(0, Profit::Multiplier, Reward{2, EntityType::money});
        default: throw std::out_of_range("there is no such power-up");
    }
}

// A daub may replace coins or a chest, which are paid when it lands.
bool PowerUpsHelper::IsCellFreeForPowerUp(const CellData& cell, PowerUpProfitType profit)
{
    if(cell.clickedPosition) return false;
    if(!cell.powerup) return true;
    // A WildCell can replace a MoneyCell, but not an instant bingo or another daub. Coins can't
    // replace a chest.
    return profit == PowerUpProfitType::Daub && cell.powerup->powerUpProfitType == PowerUpProfitType::Reward;
}

void PowerUpsHelper::TakeCell(CellData& cell, const std::shared_ptr<const PowerUpData>& powerUp)
{
    // The replaced reward is kept for its payment. After that the cell holds a daubing power-up
    // and is no longer free, so powerup2 isn't overwritten by a second replacement.
    if(cell.powerup) cell.powerup2 = cell.powerup;
    cell.powerup = powerUp;
}

std::vector<GridPosition> PowerUpsHelper::TakeCells(CardData& card, const std::shared_ptr<const PowerUpData>& powerUp)
{
    std::vector<GridPosition> free, taken;
    for(int x = 0; x < CardData::Side; ++x)
        for(int y = 0; y < CardData::Side; ++y)
            if(IsCellFreeForPowerUp(card.At({x, y}), powerUp->powerUpProfitType)) free.push_back({x, y});
    // A nearly full card can yield fewer cells than wanted, or none, so callers have to go by the
    // returned list. Each chosen cell leaves the free list first and can't be drawn twice.
    while(int(taken.size()) < powerUp->countCellsInCard && !free.empty()) {
        auto at = MathUtility::SelectRandomValue(free);
        std::erase(free, at);
        TakeCell(card.At(at), powerUp);
        taken.push_back(at);
    }
    return taken;
}

void PowerupsGameCollection::UpdateData(const std::map<PowerUpType, int>& owned)
{
    counts = owned;
    // Only positive counts stay, and Remove keeps it that way. GetRandomPowerUp relies on this
    // when it takes an empty map to mean that nothing is left.
    std::erase_if(counts, [](auto& entry) { return entry.first == PowerUpType::Undefined || entry.second <= 0; });
}

void PowerupsGameCollection::Remove(PowerUpType type)
{
    auto found = counts.find(type);
    // The last one of a type goes from 1 to 0 and its entry is erased. A type that isn't there is
    // ignored.
    if(found != counts.end() && --found->second <= 0) counts.erase(found);
}

PowerUpType PowerupsGameCollection::GetRandomPowerUp() const
{
    if(counts.empty()) return PowerUpType::Undefined;
    std::vector<PowerUpType> left;
    std::vector<float> weights;
    for(auto& [type, count] : counts) {
        // Each type enters once, however many are left. With the companion, ten WildCells against
        // one DoubleXp are weighted 0.25 to 1, so a WildCell comes up once in five draws on
        // average.
        left.push_back(type);
        weights.push_back(PowerUpsHelper::GetPowerUpWeight(type));
    }
    return MathUtility::SelectRandomValue(left, weights);
}

int PowerupsGameCollection::Count() const
{
    int sum = 0;
    for(auto& [type, count] : counts) sum += count;
    return sum;
}

}
