/*
 * Counts patterns by room; adding creates a missing room from 0 and reports the change, reading
 * creates nothing.
 */
#include "model/SpecialPatterns.h"

namespace bingo {

void SpecialPatterns::AddSpecialPattern(const std::string& game, int count)
{
    Values[game] += count;
    OnChanged();
}

int SpecialPatterns::GetSpecialPatterns(const std::string& game) const
{
    auto found = Values.find(game);
    return found == Values.end() ? 0 : found->second;
}

}
