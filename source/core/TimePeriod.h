#pragma once
#include "engine/Common.h"

namespace bingo {

// Days of every year, as month * 100 + day, both included.
struct TimePeriod {
    int start = 0, end = 0;
    bool Contains(int day) const { return start <= day && day <= end; }
    bool operator==(const TimePeriod&) const = default;
};
BOOST_DESCRIBE_STRUCT(TimePeriod, (), (start, end))

}
