#include "ui/InputWidgets.h"
#include "core/AudioManager.h"
#include "core/QualityManager.h"
#include "engine/Class.h"
#include "engine/Clocks.h"
#include "engine/Screen.h"
#include "engine/World.h"

namespace bingo {

REGISTER(SwipeDetector);
REGISTER(PressedButton);
REGISTER(ButtonClickSound);
REGISTER(QualityObject);
REGISTER(ScrollAudio);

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

}
