/*
 * Adds points to one of two separate level tracks through a shared routine, which works on
 * references to the level and value of the chosen track.
 */
#include "model/Experience.h"
#include "core/LevelsConfig.h"
#include "core/Saturating.h"

namespace bingo {

bool Experience::AddExp(std::int64_t points, const LevelsConfig& levels) { return Add(XPMode::Classic, Level, Value, points, levels); }
bool Experience::AddExpVIP(std::int64_t points, const LevelsConfig& levels) { return Add(XPMode::VIP, LevelVIP, ValueVIP, points, levels); }

bool Experience::Add(XPMode mode, int& level, std::int64_t& value, std::int64_t points, const LevelsConfig& levels)
{
    int before = level;
    value = Plus(value, points);
    // The requirement is read anew for each level. With 250 points and requirements of 100 and
    // 120, level 1 becomes 3 and 30 points remain.
    for(int required; value >= (required = levels.GetRequestExpForLevelUp(mode, level)); ++level) value -= required;
    OnChanged();
    return level > before;
}

}
