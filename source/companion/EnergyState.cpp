/*
 * Keeps a store of energy segments that refills with time and pays for help. The constructor reads
 * the stored values and credits the segments that have come due; TryCharge does so again before it
 * takes anything. Changes are written back at once through Save, so the next object starts from
 * them. The field lastTick is the time from which the next segment is counted, and 0 means that
 * none is known.
 */
#include "companion/EnergyState.h"
#include "companion/assist/AssistStateStore.h"
#include "core/PersistenceManager.h"
#include "engine/DateTime.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Resources.h"

namespace bingo {

namespace {

// Load asks only whether this key exists; the number stored under it isn't compared.
constexpr auto PrefVersion = "econ_energy_version";
constexpr int CurrentVersion = 2;

struct Keys { const char *current, *cap, *lastTick; };
constexpr Keys Now{"econ_energy_v2_current", "econ_energy_v2_cap", "econ_energy_v2_last_tick_unix"};
constexpr Keys Legacy{"econ_energy_current", "econ_energy_cap", "econ_energy_last_tick_unix"};

}

EconomyConfig EconomyConfig::LoadOrDefault()
{
    return engine::FromJson<EconomyConfig>(engine::Resources::Text("Configs/EconomyConfig").value_or("{}"));
}

EnergyState::EnergyState(const EconomyConfig& settings) : config(settings)
{
    // The limits come before Load, which takes capSegments as a default, and before
    // ReplenishIfDue, which divides by tickMinutes.
    config.capSegments = std::max(config.capSegments, 1);
    config.tickMinutes = std::clamp(config.tickMinutes, 1, 24 * 60);
    Load();
    ReplenishIfDue();
}

void EnergyState::Load()
{
    // A first start also takes this way: no key is found, the energy begins full, and Save sets
    // the version.
    bool isLegacy = !PersistenceManager::HasKey(PrefVersion) && !PersistenceManager::HasKey(Now.current);
    auto& keys = isLegacy ? Legacy : Now;
    cap = std::max(PersistenceManager::GetInt(keys.cap, config.capSegments), 1);
    current = std::clamp(PersistenceManager::GetInt(keys.current, cap), 0, cap);
    lastTick = PersistenceManager::GetLong(keys.lastTick, 0);
    if(!isLegacy) return;
    // The values are stored under the new keys before the old ones are deleted.
    Save();
    for(auto key : {Legacy.current, Legacy.cap, Legacy.lastTick}) PersistenceManager::DeleteKey(key);
}

void EnergyState::ReplenishIfDue()
{
    auto now = engine::DateTime::UtcNow().ToUnixTime();
    // With 0 the time since 1970 counts as passed, so energy below the cap is filled up.
    if(lastTick > now) lastTick = 0; // the clock was ahead
    auto ticks = (now - lastTick) / (config.tickMinutes * 60);
    if(current >= cap || ticks <= 0) return;
    current = int(std::min<std::int64_t>(cap, current + ticks));
    // With ticks of 15 minutes, 2000 seconds give 2 segments: 3 of 6 becomes 5, lastTick moves on
    // by 1800, and 200 seconds are kept.
    lastTick += ticks * config.tickMinutes * 60; // what has passed of the next one counts
    Save();
    engine::LogInfo("ECON_REPLENISH +{} current={}/{} tickMin={}", ticks, current, cap, config.tickMinutes);
}

bool EnergyState::TryCharge(int cost, const std::string& reason)
{
    if(cost <= 0) return true;
    ReplenishIfDue();
    if(!CanCharge(cost)) {
        engine::LogInfo("ECON_BALANCE insufficient need={} have={}/{} reason={}", cost, current, cap, reason);
        return false;
    }
    current -= cost;
    // While the energy is full, lastTick stands still. Without this line the time spent full would
    // give the segment back at once.
    lastTick = engine::DateTime::UtcNow().ToUnixTime();
    Save();
    engine::LogInfo("ECON_BALANCE charged={} current={}/{} reason={}", cost, current, cap, reason);
    return true;
}

bool EnergyState::TryPrepayEnergy(AssistFeature feature, int cost, const std::string& variant)
{
    auto reason = engine::EnumName(feature);
    if(!variant.empty()) reason += ":" + variant;
    return cost > 0 && TryCharge(cost, reason);
}

void EnergyState::Save()
{
    // Otherwise the next object would count its ticks from 1970.
    if(lastTick == 0) lastTick = engine::DateTime::UtcNow().ToUnixTime();
    PersistenceManager::SetInt(Now.current, current);
    PersistenceManager::SetInt(Now.cap, cap);
    PersistenceManager::SetLong(Now.lastTick, lastTick);
    PersistenceManager::SetInt(PrefVersion, CurrentVersion);
    PersistenceManager::Save();
}

}
