#pragma once
#include "core/Singleton.h"

namespace bingo {

// Whether the companion who lives off the language model is with this player. He comes with the server's session only.
class AICompanionManager : public Singleton<AICompanionManager> {
public:
    enum class Mode { Unknown, Active, Inactive };
    void Initialize(Mode newMode) { mode = newMode; }
    Mode CurrentMode() const { return mode; }

private:
    Mode mode = Mode::Unknown;

    BOOST_DESCRIBE_CLASS(AICompanionManager, (Component), (), (), ())
};

}
