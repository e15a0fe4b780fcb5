#pragma once
#include "companion/AICompanionView.h"

namespace bingo {

// The owl in the lobby.
class LobbyCompanion : public Component {
protected:
    void OnFirstFrame() override;

private:
    void OnCameForward(bool value) { owl->SetActive(!value); }
    Routine Welcome();
    void OnOwlClicked() { Greet().Forget(); }
    Task<> Greet();
    bool CanSpeak() const;

    Ref<AICompanionView> owl;
    CompanionDialog dialog;
    bool isThinking = false;

    BOOST_DESCRIBE_CLASS(LobbyCompanion, (Component), (), (), (owl))
};

}
