#pragma once
#include "companion/CompanionRecords.h"

namespace bingo {

// Puts a round into one sentence for the model: how it ended, and what was worth a clause. The clauses ship as AI/SceneSummaryConfig.
struct SceneSummaryConfig {
    struct Clause {
        std::string id, group; // of a group one is taken at most
        float weight = 1;
        std::string textTemplate; // "{missed}" is the number
        enum class Predicate { None, InstantGreaterZero, MissedInRange };
        Predicate predicate = Predicate::None;
        int rangeMin = 0, rangeMax = 0; // 0: open
        bool requireClaimedZero = false, requireClaimedGreaterZero = false;
        int sevMin = 0, sevMax = 0; // from which number of misses on it weighs nothing, and all; 0: always all
        std::vector<std::string> conflictsWithGroups;

        BOOST_DESCRIBE_NESTED_ENUM(Predicate, None, InstantGreaterZero, MissedInRange)
    };
    std::size_t K = 2; // clauses at most
    float scoreMin = 0.4f;
    std::vector<Clause> clauses;
};
BOOST_DESCRIBE_STRUCT(SceneSummaryConfig::Clause, (), (id, group, weight, textTemplate, predicate, rangeMin, rangeMax, requireClaimedZero, requireClaimedGreaterZero, sevMin, sevMax, conflictsWithGroups))
BOOST_DESCRIBE_STRUCT(SceneSummaryConfig, (), (K, scoreMin, clauses))

struct SceneSummary {
    std::string text;
    std::vector<std::string> rules; // the clauses that were taken
};

class SceneSummaryComposer {
public:
    static SceneSummaryConfig LoadConfig();
    static SceneSummary Compose(const RoundSnapshot& round, const SceneSummaryConfig& config);
};

}
