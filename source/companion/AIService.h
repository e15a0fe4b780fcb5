#pragma once
#include "core/Singleton.h"

namespace bingo {

// The language model that would write the companion's words. None is set up on this machine: he speaks the lines that
// ship with the game.
class AIService : public Singleton<AIService> {
public:
    bool IsAvailable() const { return false; }

    BOOST_DESCRIBE_CLASS(AIService, (Component), (), (), ())
};

}
