#pragma once
#include "engine/Common.h"

namespace bingo {

// A running average.
struct MiddleValue {
    std::uint64_t Count = 0;
    double Value = 0;
    bool operator==(const MiddleValue&) const = default;

    void Add(double sample) { Add(MiddleValue{1, sample}); }
    void Add(const MiddleValue& other); // ignores infinite and undefined values, which would spoil the average for ever
};
BOOST_DESCRIBE_STRUCT(MiddleValue, (), (Count, Value))

}
