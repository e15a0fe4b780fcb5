#include "ui/InputWidgets.h"
#include "analytics/Analytic.h"
#include "core/AudioManager.h"
#include "core/QualityManager.h"
#include "engine/Class.h"
#include "engine/Clocks.h"
#include "engine/Screen.h"
#include "engine/Sound.h"
#include "engine/World.h"

namespace bingo {

REGISTER(SwipeDetector);
REGISTER(PressedButton);
REGISTER(ButtonReseter);
REGISTER(ButtonClickSound);
REGISTER(QualityObject);
REGISTER(ScrollAudio);
REGISTER(TypewriterSoundEffect);
REGISTER(AudioAnimation);
REGISTER(AnalyticEventButton);
REGISTER(SynchronizeObjectEnabled);

// ---- Touches

Event<>& SwipeDetector::Listened(Event<>& event)
{
    if(!instance) {
        auto object = world.Create("SwipeDetector");
        object->KeepAcrossScenes();
        instance = object->Add<SwipeDetector>();
    }
    return event;
}

void SwipeDetector::OnEnabled() { screen.ObjectPressed.Add(this, &SwipeDetector::OnObjectPressed); }

void SwipeDetector::OnDisabled()
{
    screen.ObjectPressed.Remove(this, &SwipeDetector::OnObjectPressed);
    start.reset();
}

void SwipeDetector::OnObjectPressed(SceneObject*, bool down)
{
    constexpr float LeastWay = 80, MostTime = 0.5f;
    Vector2 touch = screen.TouchPosition();
    if(down) {
        start = touch, startTime = clocks.Game();
        return;
    }
    auto from = std::exchange(start, {});
    if(!from || clocks.Game() - startTime > MostTime) return;
    Vector2 way = touch - *from;
    if(std::abs(way.x) < LeastWay || std::abs(way.x) <= std::abs(way.y)) return;
    way.x < 0 ? left() : right();
}

void PressedButton::OnPress(bool down)
{
    Button::OnPress(down);
    if(down) Button::OnClick();
}

void ButtonReseter::OnEnabled()
{
    if(!button) return;
    button->SetDefaultColour(defaultColor);
    button->ShowNormal();
}

void AnalyticEventButton::OnClicked() { Analytic::SendEvent(eventName); }

void SynchronizeObjectEnabled::SetTargets(bool active)
{
    for(auto& target : targetObjects) if(target) target->SetActive(active);
}

// ---- Sounds

void QualityObject::OnCreated()
{
    if(auto quality = QualityManager::Instance(); quality && quality->QualityLevel() < minQualityLevel) Destroy();
}

void ButtonClickSound::OnClick() { AudioManager::PlaySound(soundName); }

void ScrollAudio::OnCreated()
{
    if(!scrollView) scrollView = Get<ScrollView>();
}

void ScrollAudio::Update()
{
    bool moves = scrollView && scrollView->CurrentMomentum() != Vector2();
    if(moves && !wasPlayed) AudioManager::PlaySound(soundName);
    wasPlayed = moves;
}

void TypewriterSoundEffect::Update()
{
    bool isHalted = clocks.Scale() == 0; // an offer covers the text
    Follow(typewriter && typewriter->IsTyping() && !isHalted);
}

void TypewriterSoundEffect::Follow(bool isActive)
{
    if(isActive && !engine::sound.IsPlaying(soundGroup)) AudioManager::PlaySound(soundGroup); // most texts are longer
    if(std::exchange(wasActive, isActive) && !isActive) AudioManager::StopSound(soundGroup);
}

void AudioAnimation::PlayAudio(const std::string& soundGroup) { if(CanPlay()) AudioManager::PlaySound(soundGroup); }
void AudioAnimation::PlayVoice(const std::string& soundGroup) { if(CanPlay()) AudioManager::PlayVoice(soundGroup); }
void AudioAnimation::ChangePlaylist(const std::string& playlist) { AudioManager::ChangePlaylist(playlist); }
void AudioAnimation::StopSound(const std::string& soundGroup) { AudioManager::StopSound(soundGroup); }

}
