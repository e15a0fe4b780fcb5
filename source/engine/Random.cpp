#include "engine/Random.h"

namespace engine {

Random random;

int Random::Range(int min, int max)
{
    if(min >= max) return min;
    auto count = std::uint64_t(std::int64_t(max) - min + 1);
    auto unfair = std::uint64_t(-1) - std::uint64_t(-1) % count; // the last, incomplete round of numbers
    std::uint64_t drawn;
    do drawn = generator(); while(drawn >= unfair);
    return int(min + std::int64_t(drawn % count));
}

double Random::Fraction() { return double(generator() >> 11) * 0x1p-53; }

}
