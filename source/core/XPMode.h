#pragma once
#include "engine/Common.h"

namespace bingo {

// The player has two careers, each with its own level: the ordinary rooms and the VIP club.
enum class XPMode { Classic, VIP };
BOOST_DESCRIBE_ENUM(XPMode, Classic, VIP)

}
