#pragma once
#include "engine/Common.h"

namespace bingo {

// What the player marks numbers with: a style, and its colour.
struct Dauber {
    static constexpr int DefaultStyleNumber = 0;

    int Number = DefaultStyleNumber;
    int Color = 0;
    bool operator==(const Dauber&) const = default;

    std::string GetSpriteName() const { return fmt::format("daub-{}-{}", Number, Color); }
};
BOOST_DESCRIBE_STRUCT(Dauber, (), (Number, Color))

}
