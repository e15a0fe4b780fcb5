#include "companion/EnergyState.h"
#include "core/PersistenceManager.h"
#include "engine/DateTime.h"

namespace bingo {

namespace {
constexpr auto CurrentKey = "econ_energy_v2_current", LastTickKey = "econ_energy_v2_last_tick_unix";
}

EnergyState::EnergyState(const EconomyConfig& settings) : config(settings)
{
    config.capSegments = std::max(config.capSegments, 1);
    config.tickMinutes = std::clamp(config.tickMinutes, 1, 24 * 60);
    current = std::clamp(PersistenceManager::GetInt(CurrentKey, config.capSegments), 0, config.capSegments);
    lastTick = PersistenceManager::GetLong(LastTickKey, 0);
    ReplenishIfDue();
}

void EnergyState::ReplenishIfDue()
{
    auto ticks = (engine::DateTime::UtcNow().ToUnixTime() - lastTick) / (config.tickMinutes * 60);
    if(current >= config.capSegments || ticks <= 0) return;
    current = int(std::min<std::int64_t>(config.capSegments, current + ticks));
    lastTick += ticks * config.tickMinutes * 60; // what has passed of the next one counts
    Save();
}

bool EnergyState::TryCharge(int cost)
{
    if(cost <= 0) return true;
    ReplenishIfDue();
    if(!CanCharge(cost)) return false;
    current -= cost;
    lastTick = engine::DateTime::UtcNow().ToUnixTime();
    Save();
    return true;
}

void EnergyState::Save()
{
    PersistenceManager::SetInt(CurrentKey, current);
    PersistenceManager::SetLong(LastTickKey, lastTick);
    PersistenceManager::Save();
}

}
