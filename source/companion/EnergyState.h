#pragma once
#include "engine/Common.h"

namespace bingo {

struct EconomyConfig {
    int capSegments = 6, tickMinutes = 15;
    int daubHintPerRound = 1; // for pointing out numbers once
};

// How much free help the owl has left in him. It comes back by itself, a segment every few minutes. Each use reads it afresh.
class EnergyState {
public:
    explicit EnergyState(const EconomyConfig& config = {});
    int Current() const { return current; }
    bool CanCharge(int cost) const { return current >= cost; }
    bool TryCharge(int cost); // false, and nothing is taken, when there isn't enough

private:
    void ReplenishIfDue();
    void Save();

    EconomyConfig config;
    int current;
    std::int64_t lastTick; // Unix seconds of the device
};

}
