#pragma once
#include "engine/Common.h"

namespace bingo {

// What the player marks numbers with: a style, and its colour.
struct Dauber {
    static constexpr int DefaultStyleNumber = 0;

    int Number = DefaultStyleNumber;
    int Color = 0;
    bool operator==(const Dauber&) const = default;

    // The picture under a daubed number. An unknown style looks like the default one.
    std::string GetSpriteName() const
    {
        static constexpr auto Pictures = std::to_array({"cell_daubed", "daub_lantern", "daub_blossom", "daub_sun", "daub_pad",
            "daub_heart", "daub_star", "daub_gem", "daub_cat"});
        return Pictures[Number > 0 && Number < int(Pictures.size()) ? std::size_t(Number) : DefaultStyleNumber];
    }
    std::string GetCentreName() const
    {
        auto name = GetSpriteName();
        return name.starts_with("daub_") ? "free_" + name.substr(5) : "cell_free";
    }
};
BOOST_DESCRIBE_STRUCT(Dauber, (), (Number, Color))

}
