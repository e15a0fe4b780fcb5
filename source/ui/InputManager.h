#pragma once
#include "core/Singleton.h"

namespace bingo {

class ScenesManager;

// The device's back key, for all who go back by it. It is silent on the way between scenes, while no touch counts, and
// while a tutorial leads the player.
class InputManager : public Singleton<InputManager> {
public:
    Event<> EscapeButtonClicked;
    bool EscapeButtonEnabled = true;
    void OnEscapeButtonClicked() { EscapeButtonClicked(); }

protected:
    void UniqueAwake() override;
    void Update() override;

private:
    Ref<ScenesManager> scenesManager;

    BOOST_DESCRIBE_CLASS(InputManager, (Component), (), (), ())
};

}
