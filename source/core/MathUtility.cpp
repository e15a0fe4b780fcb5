/*
 * Rounds, blends and draws by weight, doing the arithmetic in floating point and saturating on the
 * way back to whole numbers.
 */
#include "core/MathUtility.h"

namespace bingo {

int MathUtility::Round(int value, int factor)
{
    float multiples = float(value) / float(factor) + 0.5f;
    return engine::Saturate<int>(double(factor) * engine::Saturate<int>(multiples));
}

std::int64_t MathUtility::Lerp(std::int64_t from, std::int64_t to, double factor)
{
    double way = Clamp01(factor) * (double(to) - double(from)) + 0.5;
    std::int64_t reached;
    // From 10 to 20 at 0.25, way is 2.5 + 0.5, so the result is 13. A sum that overflows gives the
    // target.
    return __builtin_add_overflow(from, engine::Saturate<std::int64_t>(way), &reached) ? to : reached;
}

std::size_t MathUtility::WeightedIndex(const std::vector<float>& weights, std::size_t count)
{
    if(count == 0) throw std::out_of_range("there is nothing to choose from");
    double sum = 0, fraction = 0, passed = 0;
    for(float weight : weights) sum += weight;
    while(fraction <= 0) fraction = engine::random.Fraction();
    // Weights 0, 1 and 3 with fraction 0.5 look for 2, which the running sum first reaches at
    // index 2.
    for(std::size_t i = 0; i < weights.size() && i < count; ++i)
        if(sum * fraction <= (passed += weights[i])) return i;
    return std::size_t(GetRandom(0, int(count) - 1));
}

}
