#pragma once
#include "core/Singleton.h"

namespace bingo {

class ScenesManager;

// The device's back key. It does nothing while a scene is loading, while touches are blocked, and while a tutorial leads the
// player.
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
