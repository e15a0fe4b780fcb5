#pragma once
#include "companion/CompanionAssist.h"
#include "companion/EnergyState.h"

namespace bingo {

struct AiCompanionConfig;

// When the owl helps and when he leaves the player alone. He introduces one thing at a time, and asks one thing after a round.
class AssistPolicy {
public:
    explicit AssistPolicy(const AiCompanionConfig& config);
    using Mode = CompanionAssist::Mode;

    Mode MagicBallMode(std::int64_t balance) const { return MagicBall.HelpWith(balance); }
    Mode ExtraTimeMode(std::int64_t balance) const;
    bool CanOfferHints() const; // unasked
    CompanionAssist* Decide();  // whose question is due

    CompanionAssist DaubHint, MagicBall, ExtraTime;
    EnergyState Energy;
    EconomyConfig Costs;
};

}
