#pragma once
#include "companion/AICompanionView.h"

namespace bingo {

// The owl in the lobby.
class LobbyCompanion : public Component {
protected:
    void OnFirstFrame() override;

private:
    Routine Welcome();
    void Greet();

    Ref<AICompanionView> owl;
    CompanionDialog dialog;

    BOOST_DESCRIBE_CLASS(LobbyCompanion, (Component), (), (), (owl))
};

}
