#pragma once
#include "engine/Math.h"
#include "engine/Random.h"

namespace bingo {

template<class T> concept Listed = !requires { typename T::mapped_type; }; // a list, and not a map of weights

// The game's chances and roundings. Ranges include both ends; conversions stay within their type.
class MathUtility {
public:
    static int GetRandom(int min, int max) { return engine::random.Range(min, max); }
    static float GetRandom(float min, float max) { return float(min + engine::random.Fraction() * (max - min)); }
    static bool GetRandomBool() { return GetRandom(0, 1000) > 500; }
    static bool GetRandomBool(float probability) { return probability * 1000 >= float(GetRandom(0, 1000)); }

    template<class T> static void ShuffleNumbers(std::vector<T>& numbers)
    {
        int last = int(numbers.size()) - 1;
        for(int i = 0; i < last; ++i) std::swap(numbers[std::size_t(i)], numbers[std::size_t(GetRandom(i, last))]);
    }

    template<Listed List> static auto& SelectRandomValue(List& values)
    {
        if(std::empty(values)) throw std::out_of_range("there is nothing to choose from");
        return values[std::size_t(GetRandom(0, int(std::size(values)) - 1))];
    }
    template<Listed List> static auto SelectRandomValue(const List& values, const std::vector<float>& weights)
    {
        return values[WeightedIndex(weights, std::size(values))];
    }

    // By whole weights; the excluded values are passed over.
    template<class T> static T SelectRandomValue(const std::map<T, int>& weights, const std::set<T>& excluded = {})
    {
        int sum = 0;
        for(auto& [value, weight] : weights) if(!excluded.contains(value)) sum += weight;
        int drawn = GetRandom(1, sum), passed = 0;
        for(auto& [value, weight] : weights)
            if(!excluded.contains(value) && sum > 0 && (passed += weight) >= drawn) return value;
        throw std::out_of_range("SelectRandomValue - Bad karma");
    }

    // Adds a half and cuts off the fraction: rounds 2.5 to 3, and -2.5 to -2.
    static std::int64_t Round(double value) { return engine::Saturate<std::int64_t>(value + 0.5); }
    static int Round(float value) { return engine::Saturate<int>(double(value + 0.5f)); }
    static int Round(int value, int factor); // the nearest multiple
    static std::int64_t Lerp(std::int64_t from, std::int64_t to, double factor);
    static double Clamp01(double value) { return std::clamp(value, 0., 1.); }

private:
    static std::size_t WeightedIndex(const std::vector<float>& weights, std::size_t count);
};

}
