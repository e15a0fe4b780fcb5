#pragma once
#include "model/ProfileRecord.h"

namespace bingo {

class LevelsConfig;
enum class XPMode;

struct ExperienceFields {
    int Level = 1;
    std::int64_t Value = 0; // collected towards the next level
    int LevelVIP = 1;
    std::int64_t ValueVIP = 0;
    bool operator==(const ExperienceFields&) const = default;
};
BOOST_DESCRIBE_STRUCT(ExperienceFields, (), (Level, Value, LevelVIP, ValueVIP))

// The player's levels, in the ordinary rooms and in the VIP club.
class Experience : public ProfileRecord<ExperienceFields> {
public:
    void SetLevel(int value) { Set(&ExperienceFields::Level, value ? value : 1); } // a stored 0 is the first level
    void SetLevelVIP(int value) { Set(&ExperienceFields::LevelVIP, value ? value : 1); }

    // True when at least one level was gained.
    bool AddExp(std::int64_t points, const LevelsConfig& levels);
    bool AddExpVIP(std::int64_t points, const LevelsConfig& levels);

private:
    bool Add(XPMode mode, int& level, std::int64_t& value, std::int64_t points, const LevelsConfig& levels);
};

}
