#pragma once
#include "engine/Button.h"
#include "engine/Label.h"
#include "engine/Toggle.h"
#include "ui/PopupController.h"

namespace bingo {

// What the player hears, how fast the balls come, and the way out.
class SettingsPopupController : public AnimatedPopupController {
public:
    // With a way out, the lower button has these words and calls the operation.
    template<class T> static void Show(const std::string& wayOut, Ref<T> target, void (T::*operation)())
    {
        if(auto popup = Open(wayOut)) popup->WayOutChosen.Add(target.Get(), operation);
    }
    static Ref<SettingsPopupController> Open(const std::string& wayOut = "");

    Event<> WayOutChosen;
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
