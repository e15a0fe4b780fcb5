#pragma once
#include "engine/Button.h"
#include "engine/Label.h"
#include "engine/ScrollView.h"

namespace bingo {

using namespace engine;

// Notices quick swipes to the side, anywhere on the screen. It is created for the first listener.
class SwipeDetector : public Component {
public:
    static Event<>& SwipeLeft() { return Listened(left); }
    static Event<>& SwipeRight() { return Listened(right); }

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    static Event<>& Listened(Event<>& event);
    void OnObjectPressed(SceneObject*, bool down);

    std::optional<Vector2> start;
    double startTime = 0;
    inline static Event<> left, right;
    inline static Ref<SwipeDetector> instance;
    BOOST_DESCRIBE_CLASS(SwipeDetector, (Component), (), (), ())
};

// Reacts when the finger comes down, not when it is lifted.
class PressedButton : public Button {
public:
    void OnPress(bool down) override;
    void OnClick() override {}
    BOOST_DESCRIBE_CLASS(PressedButton, (Button), (), (), ())
};

// An ornament that is left out at lower quality levels.
class QualityObject : public Component {
protected:
    void OnCreated() override;

private:
    int minQualityLevel = 1;
    BOOST_DESCRIBE_CLASS(QualityObject, (Component), (), (), (minQualityLevel))
};

// Gives a button its usual colour when it becomes active again, since an animation may have left another one.
class ButtonReseter : public Component {
protected:
    void OnEnabled() override;

private:
    Optional<Button> button;
    Colour defaultColor;
    BOOST_DESCRIBE_CLASS(ButtonReseter, (Component), (), (), (button, defaultColor))
};

class ButtonClickSound : public Component, public TouchListener {
public:
    void OnClick() override;

private:
    std::string soundName = "StandardButtonClick";
    BOOST_DESCRIBE_CLASS(ButtonClickSound, (Component), (), (), (soundName))
};

// Plays one sound each time a list starts to scroll.
class ScrollAudio : public Component {
protected:
    void OnCreated() override;
    void Update() override;

private:
    Optional<ScrollView> scrollView; // by default the one on its own object
    std::string soundName = "ScrollingPortals";
    bool wasPlayed = false;
    BOOST_DESCRIBE_CLASS(ScrollAudio, (Component), (), (), (scrollView, soundName))
};

// Plays the sound of writing as long as letters appear.
class TypewriterSoundEffect : public Component {
protected:
    void Update() override;
    void OnDisabled() override { Follow(false); }

private:
    void Follow(bool isActive);

    Optional<TypewriterEffect> typewriter;
    std::string soundGroup;
    bool wasActive = false;
    BOOST_DESCRIBE_CLASS(TypewriterSoundEffect, (Component), (), (), (typewriter, soundGroup))
};

// Plays sounds for clips, but none while its screen can't be seen.
class AudioAnimation : public Component {
public:
    void PlayAudio(const std::string& soundGroup);
    void PlayOpening() { PlayAudio(opening); } // of a window
    void PlayClosing() { PlayAudio(closing); }
    void PlayVoice(const std::string& soundGroup);
    void ChangePlaylist(const std::string& playlist);
    void StopSound(const std::string& soundGroup);

private:
    bool CanPlay() const { return !visibilityWidget || visibilityWidget->IsVisible(); }

    Optional<Widget> visibilityWidget;
    std::string opening = "PopupOpen", closing = "PopupClose";
    BOOST_DESCRIBE_CLASS(AudioAnimation, (Component), (PlayAudio, PlayOpening, PlayClosing, PlayVoice, ChangePlaylist, StopSound), (),
        (visibilityWidget, opening, closing))
};

class AnalyticEventButton : public Component {
protected:
    void OnFirstFrame() override { button->click.Add(this, &AnalyticEventButton::OnClicked); }

private:
    void OnClicked();

    std::string eventName;
    Ref<Button> button;
    BOOST_DESCRIBE_CLASS(AnalyticEventButton, (Component), (), (), (eventName, button))
};

// Other objects are switched on and off together with this one.
class SynchronizeObjectEnabled : public Component {
protected:
    void OnEnabled() override { SetTargets(true); }
    void OnDisabled() override { SetTargets(false); }

private:
    void SetTargets(bool active);

    std::vector<Ref<SceneObject>> targetObjects;
    BOOST_DESCRIBE_CLASS(SynchronizeObjectEnabled, (Component), (), (), (targetObjects))
};

}
