#pragma once
#include "engine/Button.h"
#include "engine/Label.h"
#include "engine/Toggle.h"
#include "ui/PopupController.h"

namespace bingo {

// What the player hears, how fast the balls come, and the way out.
class SettingsPopupController : public AnimatedPopupController {
public:
    Event<> WayOutChosen; // the lower button

    void Initialize(const std::string& wayOut);
    void OnWayOutClick();
    void OnSwitched();
    void OnSpeedClick();

protected:
    void OnCreated() override;

private:
    void ShowSpeed();

    Ref<Toggle> music, sound, voice, rhymes;
    std::vector<Ref<Button>> speeds;
    Ref<SceneObject> wayOutButton;
    Ref<Label> wayOutLabel;

    BOOST_DESCRIBE_CLASS(SettingsPopupController, (AnimatedPopupController), (OnWayOutClick, OnSwitched, OnSpeedClick), (), (music, sound, voice, rhymes,
        speeds, wayOutButton, wayOutLabel))
};

}
