/*
 * Merges two averages by the weight of their counts: three samples averaging 10 and one of 20 give
 * 12.5.
 */
#include "model/MiddleValue.h"

namespace bingo {

void MiddleValue::Add(const MiddleValue& other)
{
    // Returning on an empty average also keeps the total count below from being 0 in the division.
    if(!other.Count || !std::isfinite(other.Value)) return;
    double count = double(Count) + double(other.Count);
    Value = Value * (double(Count) / count) + other.Value * (double(other.Count) / count);
    Count += other.Count;
}

}
