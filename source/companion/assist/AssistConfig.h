#pragma once
#include "companion/CompanionRecords.h"
#include <deque>

// The owl decides by these: settings that ship with the game, and the last rounds.
namespace bingo {

struct AssistPolicyConfig { // Configs/AssistPolicyConfig
    PromptFormat promptFormat = PromptFormat::Brief;
    int missedHighThreshold = 2, missedVeryHighThreshold = 3; // overlooked numbers in a round
    bool enableAutoDaub = false;                              // the owl offers it
    int idleGreetingReturnMinSeconds = 1800, idleGreetingSoftMinSeconds = 10800, idleGreetingWarmMinSeconds = 86400,
        idleGreetingLongMinSeconds = 259200;

    static const AssistPolicyConfig& LoadOrDefault();
};
BOOST_DESCRIBE_STRUCT(AssistPolicyConfig, (), (promptFormat, missedHighThreshold, missedVeryHighThreshold, enableAutoDaub,
    idleGreetingReturnMinSeconds, idleGreetingSoftMinSeconds, idleGreetingWarmMinSeconds, idleGreetingLongMinSeconds))

struct OfferFlowConfig { // AI/OfferFlowConfig
    struct FlowSettings {
        int trialRounds = 0;
        std::string purchaseSku = {};
        int featureCooldownRounds = 0; // the rest after a no
    };
    struct AutoDaubFlowSettings : FlowSettings {
        bool offerAfterDaubHintPurchase = true, offerAfterDaubHintDecline = true;
        int offerDelayRounds = 4;
    };
    struct MagicBallFlowSettings {
        int trialRounds = 3, featureCooldownRounds = 10;
    };
    FlowSettings daubHint{2, "daub_hints_1", 10};
    AutoDaubFlowSettings autoDaub{{3, "auto_daub_1", 6}};
    MagicBallFlowSettings magicBalls;
    FlowSettings extraTime{3, "", 15}; // no pack: the game's configuration lists the owl's offers

    static OfferFlowConfig GetOrLoad(); // the game's configuration may set other rests
};
BOOST_DESCRIBE_STRUCT(OfferFlowConfig::FlowSettings, (), (trialRounds, purchaseSku, featureCooldownRounds))
BOOST_DESCRIBE_STRUCT(OfferFlowConfig::AutoDaubFlowSettings, (OfferFlowConfig::FlowSettings),
    (offerAfterDaubHintPurchase, offerAfterDaubHintDecline, offerDelayRounds))
BOOST_DESCRIBE_STRUCT(OfferFlowConfig::MagicBallFlowSettings, (), (trialRounds, featureCooldownRounds))
BOOST_DESCRIBE_STRUCT(OfferFlowConfig, (), (daubHint, autoDaub, magicBalls, extraTime))

// The last rounds, the newest last.
class RoundWindow {
public:
    explicit RoundWindow(int capacity) : capacity(std::size_t(std::clamp(capacity, 1, 16))) {}
    void Push(const RoundSnapshot& round);
    RoundSnapshot GetLast() const { return rounds.empty() ? RoundSnapshot() : rounds.back(); }
    int SumMissed() const;
    float AvgMissed() const { return rounds.empty() ? 0 : float(SumMissed()) / float(rounds.size()); }
    bool MissedHigh(int threshold) const { return AvgMissed() >= float(threshold); }

private:
    std::size_t capacity;
    std::deque<RoundSnapshot> rounds;
};

}
