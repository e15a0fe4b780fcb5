#pragma once
#include "engine/Button.h"
#include "engine/Label.h"
#include "engine/ScrollView.h"

namespace bingo {

using namespace engine;

// Notices quick swipes to the side, wherever they are made. It is there from the moment at which someone asks for them.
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

// Answers to the finger that comes down, not to the one that goes.
class PressedButton : public Button {
public:
    void OnPress(bool down) override;
    void OnClick() override {}
    BOOST_DESCRIBE_CLASS(PressedButton, (Button), (), (), ())
};

// An ornament that coarser pictures can do without.
class QualityObject : public Component {
protected:
    void OnCreated() override;

private:
    int minQualityLevel = 1;
    BOOST_DESCRIBE_CLASS(QualityObject, (Component), (), (), (minQualityLevel))
};

// A button that an animation has left in some other colour looks as usual when it comes back.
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

// One sound for each time that a list sets off.
class ScrollAudio : public Component {
protected:
    void OnCreated() override;
    void Update() override;

private:
    Optional<ScrollView> scrollView; // else the one on its object
    std::string soundName = "ScrollingPortals";
    bool wasPlayed = false;
    BOOST_DESCRIBE_CLASS(ScrollAudio, (Component), (), (), (scrollView, soundName))
};

// Somebody is heard writing for as long as letters appear.
class TypewriterSoundEffect : public Component {
protected:
    void Update() override { Follow(typewriter && typewriter->IsTyping()); }
    void OnDisabled() override { Follow(false); }

private:
    void Follow(bool isActive);

    Optional<TypewriterEffect> typewriter;
    std::string soundGroup;
    bool wasActive = false;
    BOOST_DESCRIBE_CLASS(TypewriterSoundEffect, (Component), (), (), (typewriter, soundGroup))
};

// What clips let sound. Nothing is heard of a screen that can't be seen.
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
    BOOST_DESCRIBE_CLASS(AudioAnimation, (Component), (PlayAudio, PlayOpening, PlayClosing, PlayVoice, ChangePlaylist, StopSound), (), (visibilityWidget, opening, closing))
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

// Other objects come and go with it.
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
