#pragma once
#include "companion/CompanionRecords.h"

namespace bingo {

// Describes a round in one sentence for the model: how it ended, and its most notable facts. The clauses lie in AI/SceneSummaryConfig.
struct SceneSummaryConfig {
    struct Clause {
        std::string id, group; // at most one clause of each group is used
        float weight = 1;
        std::string textTemplate; // "{missed}": how many numbers the player missed
        enum class Predicate { None, InstantGreaterZero, MissedInRange };
        Predicate predicate = Predicate::None;
        int rangeMin = 0, rangeMax = 0; // 0: no limit
        bool requireClaimedZero = false, requireClaimedGreaterZero = false;
        int sevMin = 0, sevMax = 0; // the weight grows from 0 to full between these numbers of misses; 0: always full
        std::vector<std::string> conflictsWithGroups;

        BOOST_DESCRIBE_NESTED_ENUM(Predicate, None, InstantGreaterZero, MissedInRange)
    };
    std::size_t K = 2; // clauses in a summary, at most
    float scoreMin = 0.4f;
    std::vector<Clause> clauses;
};
BOOST_DESCRIBE_STRUCT(SceneSummaryConfig::Clause, (), (id, group, weight, textTemplate, predicate, rangeMin, rangeMax, requireClaimedZero,
    requireClaimedGreaterZero, sevMin, sevMax, conflictsWithGroups))
BOOST_DESCRIBE_STRUCT(SceneSummaryConfig, (), (K, scoreMin, clauses))

struct SceneSummary {
    std::string text;
    std::vector<std::string> rules; // the ids of its clauses
};

class SceneSummaryComposer {
public:
    static SceneSummaryConfig LoadConfig();
    static SceneSummary Compose(const RoundSnapshot& round, const SceneSummaryConfig& config);
};

}
