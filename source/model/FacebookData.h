/*
 * Holds a profile as plain text fields, and counts as empty while it equals a default one, so a
 * new field joins that test by itself.
 */
#pragma once
#include "engine/Common.h"

namespace bingo {

// What the social network tells about the player.
struct FacebookData {
    std::string Birthday, Email, FirstName, ID, LastName, Name, PictureUrl, Gender;
    bool IsEmpty() const { return *this == FacebookData(); }
    bool operator==(const FacebookData&) const = default;
};
BOOST_DESCRIBE_STRUCT(FacebookData, (), (Birthday, Email, FirstName, ID, LastName, Name, PictureUrl, Gender, IsEmpty))

}
