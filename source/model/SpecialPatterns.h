#pragma once
#include "model/ProfileRecord.h"

namespace bingo {

struct SpecialPatternsFields {
    std::map<std::string, int> Values; // by room
    bool operator==(const SpecialPatternsFields&) const = default;
};
BOOST_DESCRIBE_STRUCT(SpecialPatternsFields, (), (Values))

// How often the player completed each room's own pattern.
class SpecialPatterns : public ProfileRecord<SpecialPatternsFields> {
public:
    void AddSpecialPattern(const std::string& game, int count);
    int GetSpecialPatterns(const std::string& game) const;
};

}
