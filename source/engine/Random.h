#pragma once
#include "engine/Common.h"
#include <random>

namespace engine {

// The game's one random generator, for the main thread. Every run is different, unless a seed makes it the same.
class Random {
public:
    Random() : generator(std::random_device()()) {}
    void Seed(std::uint64_t seed) { generator.seed(seed); }
    std::uint64_t Next() { return generator(); }

    int Range(int min, int max); // both ends included
    double Fraction();           // 0 up to, not including, 1

private:
    std::mt19937_64 generator;
};

extern Random random;

}
