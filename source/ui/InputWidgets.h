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

}
