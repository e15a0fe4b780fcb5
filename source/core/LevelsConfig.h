#pragma once
#include "core/XPMode.h"
#include "engine/Common.h"

namespace bingo {

class ITagConfigProvider;

struct LevelConfig {
    int Level = 0; // holds from here on
    int XPRequiredToCompleteLevel = 0;
    int LevelUpRewardCoins = 0, LevelUpRewardBingoChips = 0;
    float BotsErrorRate = 0; // of the others in a round
    std::optional<float> BotsPatternErrorRate; // in rounds for the room's special pattern; without it, BotsErrorRate
};
BOOST_DESCRIBE_STRUCT(LevelConfig, (), (Level, XPRequiredToCompleteLevel, LevelUpRewardCoins, LevelUpRewardBingoChips, BotsErrorRate,
    BotsPatternErrorRate))

class LevelsConfig {
public:
    void Initialize(const ITagConfigProvider& tags);
    const LevelConfig& GetConfigForLevel(XPMode mode, int level) const;
    int GetRequestExpForLevelUp(XPMode mode, int level) const { return GetConfigForLevel(mode, level).XPRequiredToCompleteLevel; }
    float GetLevelProgress(std::int64_t experience, int level, XPMode mode) const;
    std::int64_t GetAbsoluteXpCount(XPMode mode, int level) const; // of all levels before it
    int GetLevelByExpCount(XPMode mode, std::int64_t totalExperience) const;

private:
    std::vector<LevelConfig> configsClassic, configsVIP; // by rising level
};

}
