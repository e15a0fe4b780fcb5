/*
 * Keeps one shared total of the prizes still unseen: construction adds to it, and Show subtracts
 * from it, raising Changed.
 */
#include "model/UnseenPrize.h"

namespace bingo {

namespace { RewardItems all; }

UnseenPrize::UnseenPrize(const RewardItems& prize) : prize(prize)
{
    all.Add(prize);
    if(!prize.IsEmpty()) Changed();
}

void UnseenPrize::Show(const RewardItems& part)
{
    if(part.IsEmpty()) return;
    prize = prize.Subtract(part);
    all = all.Subtract(part);
    Changed();
}

const RewardItems& UnseenPrize::All() { return all; }

}
