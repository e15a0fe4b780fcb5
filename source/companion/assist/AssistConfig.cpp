/*
 * Loads the owl's settings and keeps the window of recent rounds. Shipped files are read once;
 * GetOrLoad lays the game's configuration over a copy each time, so later changes to it are seen.
 */
#include "companion/assist/AssistConfig.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "engine/Json.h"
#include "engine/Resources.h"
#include <numeric>

namespace bingo {

namespace {
// A missing resource is read as an empty object.
template<class T> T LoadShipped(const char* name) { return FromJson<T>(Resources::Text(name).value_or("{}")); }
}

const AssistPolicyConfig& AssistPolicyConfig::LoadOrDefault()
{
    static const auto shipped = LoadShipped<AssistPolicyConfig>("Configs/AssistPolicyConfig");
    return shipped;
}

OfferFlowConfig OfferFlowConfig::GetOrLoad()
{
    static const auto shipped = LoadShipped<OfferFlowConfig>("AI/OfferFlowConfig");
    auto config = shipped;
    if(!GameContext::BingoConfig) return config;
    auto& remote = GameContext::BingoConfig->ApplicationConfig.AiCompanion;
    // A negative value means not set and keeps the shipped one; 0 is valid and means no rest.
    if(remote.daubHintFeatureCooldownRounds >= 0) config.daubHint.featureCooldownRounds = remote.daubHintFeatureCooldownRounds;
    if(remote.magicBallFeatureCooldownRounds >= 0) config.magicBalls.featureCooldownRounds = remote.magicBallFeatureCooldownRounds;
    return config;
}

void RoundWindow::Push(const RoundSnapshot& round)
{
    rounds.push_back(round);
    // With a capacity of 3, the fourth round pushes out the first.
    if(rounds.size() > capacity) rounds.pop_front();
}

int RoundWindow::SumMissed() const
{
    return std::accumulate(rounds.begin(), rounds.end(), 0, [](int sum, auto& round) { return sum + round.missed; });
}

}
