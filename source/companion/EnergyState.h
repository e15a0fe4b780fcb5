#pragma once
#include "engine/Common.h"

namespace bingo {

enum class AssistFeature;

struct EconomyConfig { // Configs/EconomyConfig
    int capSegments = 6, tickMinutes = 15;
    int daubHintPerRound = 1; // the price of pointing out numbers once

    static EconomyConfig LoadOrDefault();
};
BOOST_DESCRIBE_STRUCT(EconomyConfig, (), (capSegments, tickMinutes, daubHintPerRound))

// The owl's energy pays for its free help. A segment comes back every few minutes. An object of this class is made for each use
// and reads what is stored.
class EnergyState {
public:
    explicit EnergyState(const EconomyConfig& config = EconomyConfig::LoadOrDefault());
    int Current() const { return current; }
    int Cap() const { return cap; }
    bool CanCharge(int cost) const { return current >= cost; }
    bool TryCharge(int cost, const std::string& reason); // false: there isn't enough, and nothing is taken
    bool TryPrepayEnergy(AssistFeature feature, int cost, const std::string& variant = ""); // for help that begins now; false also at no cost

private:
    void Load();
    void ReplenishIfDue();
    void Save();

    EconomyConfig config;
    int current = 0, cap = 0;
    std::int64_t lastTick = 0; // Unix seconds, by the device's clock
};

}
