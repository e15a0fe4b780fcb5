/*
 * Connects the settings window with the audio manager and the player. The switches are filled from
 * the stored settings when the window is created, and from then on each change is written back at
 * once, so there is nothing to confirm. The speed buttons work as a radio group whose state lives
 * in the player alone.
 */
#include "ui/SettingsPopup.h"
#include "core/AudioManager.h"
#include "engine/Class.h"
#include "engine/Sprite.h"
#include "model/Player.h"
#include "ui/PopupView.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(SettingsPopupController);

Ref<SettingsPopupController> PopupsManager::ShowSettingsPopup(const std::string& wayOut)
{
    return Open<SettingsPopupController>("Settings", PopupMode::Unique, [&](auto& popup) { popup.Initialize(wayOut); });
}

void SettingsPopupController::Initialize(const std::string& wayOut)
{
    wayOutButton->SetActive(!wayOut.empty());
    wayOutLabel->SetText(wayOut);
    // Without a second button the closing one stands alone, so it moves to x = 0 and keeps its
    // height.
    if(auto& done = View()->CloseButton()->Owner(); wayOut.empty()) done.SetPosition({0, done.Position().y});
}

void SettingsPopupController::OnCreated()
{
    auto audio = AudioManager::Instance();
    music->SetValue(audio->Music());
    sound->SetValue(audio->Sound());
    voice->SetValue(audio->Voice());
    rhymes->SetValue(audio->Rhymes());
    // Subscribed only after all four values are loaded: OnSwitched writes all of them, and would
    // store switches that aren't filled yet.
    for(auto& toggle : {music, sound, voice, rhymes}) toggle->changed.Add(this, &SettingsPopupController::OnSwitched);
    ShowSpeed();
}

void SettingsPopupController::OnSwitched()
{
    auto audio = AudioManager::Instance();
    audio->SetMusic(music->Value());
    audio->SetSound(sound->Value());
    audio->SetVoice(voice->Value());
    audio->SetRhymes(rhymes->Value());
}

void SettingsPopupController::OnSpeedClick()
{
    // Speeds count from 1, so the first button means 1. The clicked button must be in the list, or
    // the result lies beyond the last speed.
    Player::Instance()->SetGameSpeed(int(std::ranges::find(speeds, Button::Executing(), &Ref<Button>::Get) - speeds.begin()) + 1); // from the next round on
    ShowSpeed();
}

void SettingsPopupController::ShowSpeed()
{
    for(std::size_t i = 0; i < speeds.size(); ++i)
        speeds[i]->Get<Sprite>()->SetPicture(int(i) + 1 == Player::Instance()->GameSpeed() ? "radio_on" : "radio_off");
}

void SettingsPopupController::OnWayOutClick()
{
    // Listeners hear of the choice before the window begins to hide.
    WayOutChosen();
    HideInternal(true);
}

}
