#pragma once
#include "core/Singleton.h"

namespace bingo {

// Whether the owl has words of his own for this player.
class AICompanionManager : public Singleton<AICompanionManager> {
public:
    enum class Mode { Unknown, Active, Inactive };
    void Initialize(Mode newMode, bool mayUseHostedModel);
    Mode CurrentMode() const { return mode; }
    static bool IsCompanionInitialized() { return Instance() && Instance()->mode == Mode::Active; }

private:
    Mode mode = Mode::Unknown;

    BOOST_DESCRIBE_CLASS(AICompanionManager, (Component), (), (), ())
};

}
