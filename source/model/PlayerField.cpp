/*
 * Fills a fixed array of profile parts, skipping repeats, so AllCount places suffice for the real
 * fields.
 */
#include "model/PlayerField.h"

namespace bingo {

PlayerFields PlayerFields::All()
{
    PlayerFields all;
    for(int field = 0; field < AllCount; ++field) all.Add(PlayerField(field));
    return all;
}

bool PlayerFields::Add(PlayerField field)
{
    if(Contains(field)) return false;
    fields[count++] = field;
    return true;
}

}
