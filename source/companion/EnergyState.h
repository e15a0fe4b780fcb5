#pragma once
#include "engine/Common.h"

namespace bingo {

enum class AssistFeature;

struct EconomyConfig { // Configs/EconomyConfig
    int capSegments = 6, tickMinutes = 15;
    int daubHintPerRound = 1; // for pointing out numbers once

    static EconomyConfig LoadOrDefault();
};
BOOST_DESCRIBE_STRUCT(EconomyConfig, (), (capSegments, tickMinutes, daubHintPerRound))

// How much free help the owl has left in him. It comes back by itself, a segment every few minutes. Each use reads it afresh.
class EnergyState {
public:
    explicit EnergyState(const EconomyConfig& config = EconomyConfig::LoadOrDefault());
    int Current() const { return current; }
    int Cap() const { return cap; }
    bool CanCharge(int cost) const { return current >= cost; }
    bool TryCharge(int cost, const std::string& reason); // false, and nothing is taken, when there isn't enough
    bool TryPrepayEnergy(AssistFeature feature, int cost, const std::string& variant = ""); // for a help that begins now; false also when it costs nothing

private:
    void Load();
    void ReplenishIfDue();
    void Save();

    EconomyConfig config;
    int current = 0, cap = 0;
    std::int64_t lastTick = 0; // Unix seconds of the device
};

}
