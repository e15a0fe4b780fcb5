/*
 * Builds the sentence about a finished round from its result and a few configured clauses. Compose
 * keeps the clauses that pass Holds and score high enough in ScoreOf, sorts them by score, and
 * appends the best ones that fit together. Without the configuration text the defaults apply:
 * there are no clauses, and only the result is told.
 */
#include "companion/language/SceneSummaryComposer.h"
#include "engine/Json.h"
#include "engine/Resources.h"

namespace bingo {

namespace {

using Clause = SceneSummaryConfig::Clause;

bool Holds(const Clause& clause, const RoundSnapshot& round)
{
    if((clause.requireClaimedZero && round.claimed != 0) || (clause.requireClaimedGreaterZero && round.claimed <= 0)) return false;
    // Reasons for losing make no sense after a bingo, whatever else the clause requires.
    if(clause.group == "lose_reason" && round.claimed > 0) return false;
    switch(clause.predicate) {
        case Clause::Predicate::InstantGreaterZero: return round.instant > 0;
        case Clause::Predicate::MissedInRange: return round.missed >= clause.rangeMin && (clause.rangeMax <= 0 || round.missed <= clause.rangeMax);
        default: return true;
    }
}

float ScoreOf(const Clause& clause, int missed)
{
    // From 2 to 6 misses, 4 misses give (4 - 2) / 4 = 0.5 of the weight. The divisor is at least
    // 1, so equal limits don't divide by zero.
    float severity = clause.sevMax <= 0 ? 1 : std::clamp(float(missed - clause.sevMin) / float(std::max(clause.sevMax - clause.sevMin, 1)), 0.f, 1.f);
    return severity * clause.weight;
}

std::string Render(std::string text, int missed)
{
    constexpr std::string_view Place = "{missed}";
    for(std::size_t at; (at = text.find(Place)) != std::string::npos;) text.replace(at, Place.size(), std::to_string(missed));
    return text;
}

}

SceneSummaryConfig SceneSummaryComposer::LoadConfig()
{
    return engine::FromJson<SceneSummaryConfig>(engine::Resources::Text("AI/SceneSummaryConfig").value_or("{}"));
}

SceneSummary SceneSummaryComposer::Compose(const RoundSnapshot& round, const SceneSummaryConfig& config)
{
    std::vector<const Clause*> candidates;
    for(auto& clause : config.clauses)
        if(float score = ScoreOf(clause, round.missed); Holds(clause, round) && score > 0 && score >= config.scoreMin) candidates.push_back(&clause);
    // Stable, so clauses with equal scores keep their order in the configuration.
    std::ranges::stable_sort(candidates, std::greater(), [&](auto clause) { return ScoreOf(*clause, round.missed); });

    SceneSummary summary{"NOW: Round finished without a bingo", {}};
    if(round.claimed > 0)
        summary.text = round.activeCards > 1 ? fmt::format("NOW: Round finished, bingo {} of {}", round.claimed, round.activeCards)
            : "NOW: Round finished, bingo";
    std::set<std::string> groups;
    for(auto clause : candidates) {
        if(summary.rules.size() >= config.K) break;
        // Looks only at groups already chosen, so of two conflicting clauses the one with the
        // higher score stays if it names no conflict itself.
        if(std::ranges::any_of(clause->conflictsWithGroups, [&](auto& group) { return groups.contains(group); })) continue;
        // insert both tests and reserves the group. It must follow the conflict check, or a clause
        // dropped there would block its group for others.
        if(!clause->group.empty() && !groups.insert(clause->group).second) continue;
        // Nothing is put between the parts, so a template has to bring its own comma or space.
        summary.text += Render(clause->textTemplate, round.missed);
        summary.rules.push_back(clause->id);
    }
    summary.text += '.';
    return summary;
}

}
