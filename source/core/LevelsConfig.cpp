/*
 * Converts between experience and levels, separately for each mode. Initialize has to run first,
 * as it fills the two tables that the other methods search through EntryFor. Levels past the last
 * entry go on with that entry's requirement, so there is no top level.
 */
#include "core/LevelsConfig.h"
#include "core/ITagConfigProvider.h"
#include "core/LevelTable.h"

namespace bingo {

void LevelsConfig::Initialize(const ITagConfigProvider& tags)
{
    auto read = [&](const char* tag, std::vector<LevelConfig>& levels) {
        auto table = tags.GetRequiredObjectByTag<std::vector<LevelConfig>>(tag);
        CheckTable(table, tag);
        for(auto& level : table) // without a requirement the way up would never end
            if(level.XPRequiredToCompleteLevel <= 0) throw std::runtime_error(fmt::format("{}: level {} needs no experience", tag, level.Level));
        // A table replaces the old one only after all its entries have passed.
        levels = std::move(table);
    };
    read("levels_config", configsClassic);
    read("vip_levels_config", configsVIP);
}

const LevelConfig& LevelsConfig::GetConfigForLevel(XPMode mode, int level) const
{
    return EntryFor(TableOf(mode, configsClassic, configsVIP), &LevelConfig::Level, level);
}

float LevelsConfig::GetLevelProgress(std::int64_t experience, int level, XPMode mode) const
{
    return float(experience) / float(GetRequestExpForLevelUp(mode, level));
}

std::int64_t LevelsConfig::GetAbsoluteXpCount(XPMode mode, int level) const
{
    std::int64_t sum = 0;
    for(int below = 1; below < level; ++below) sum += GetRequestExpForLevelUp(mode, below);
    return sum;
}

// The reverse of GetAbsoluteXpCount. If the only entry is level 1 and needs 100, 250 pays for
// levels 1 and 2 in the loop, and the remaining 50 gives 2 + 1 + 0 = level 3. Experience that
// exactly meets a requirement already counts for the next level.
int LevelsConfig::GetLevelByExpCount(XPMode mode, std::int64_t totalExperience) const
{
    if(totalExperience < 0) return 0;
    int level = 0;
    std::int64_t last = TableOf(mode, configsClassic, configsVIP).back().Level;
    while(level <= last) {
        ++level;
        int needed = GetRequestExpForLevelUp(mode, level);
        if(totalExperience < needed) return level;
        totalExperience -= needed;
    }
    // All further levels need the same.
    return int(std::min<std::int64_t>(level + 1 + totalExperience / GetRequestExpForLevelUp(mode, level), INT_MAX));
}

}
