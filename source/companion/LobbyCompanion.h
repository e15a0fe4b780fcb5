#pragma once
#include "companion/AICompanionView.h"

namespace bingo {

class PopupController;

// The owl in the lobby.
class LobbyCompanion : public Component {
protected:
    void OnFirstFrame() override;

private:
    void OnCameForward(bool value) { isForward = value; Show(); }
    void OnPopupShown(PopupController* popup);
    void OnPopupHidden(PopupController* popup);
    void Show() { owl->SetActive(!isForward && elsewhere.empty()); }
    Routine Welcome();
    void OnOwlClicked() { Greet().Forget(); }
    Task<> Greet();
    bool CanSpeak() const;

    Ref<AICompanionView> owl;
    CompanionDialog dialog;
    std::vector<PopupController*> elsewhere; // popups that show the owl themselves: there is only one
    bool isThinking = false, isForward = false;

    BOOST_DESCRIBE_CLASS(LobbyCompanion, (Component), (), (), (owl))
};

}
