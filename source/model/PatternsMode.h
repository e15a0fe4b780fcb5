#pragma once
#include "engine/Common.h"

namespace bingo {

// What counts as a bingo: the lines of the card, the room's own picture, or whatever an exotic room plays for.
enum class PatternsMode { Standard, Special, Exotic };
BOOST_DESCRIBE_ENUM(PatternsMode, Standard, Special, Exotic)

}
