#pragma once
#include "engine/Button.h"
#include "engine/ClipPlayer.h"
#include "engine/Label.h"
#include "engine/Panel.h"
#include "engine/ProgressBar.h"
#include "engine/Sprite.h"

namespace bingo {

using namespace engine;

// Widgets that a clip drives. The clip changes plain numbers, and after each frame's animations the widget shows them.

// A sprite that fills up.
class AnimatedFillSprite : public Component {
public:
    float fillAmount = 1;
    Ref<engine::Sprite> Sprite();

protected:
    void OnEnabled() override { LateUpdate(); }
    void LateUpdate() override;

private:
    Optional<engine::Sprite> sprite; // by default the one on its own object
    BOOST_DESCRIBE_CLASS(AnimatedFillSprite, (Component), (fillAmount), (), (sprite))
};

// A number that counts up to its value while the interpolation goes from 0 to 1. It starts lower by the given percentage.
class AnimatedNumber : public Component {
public:
    enum class Mode { None, MetricPrefix, Format };

    std::int64_t Value() const { return value; }
    void SetValue(std::int64_t next) { value = next; }
    Ref<engine::Label> Label() const { return label; }
    void SetText(std::int64_t target); // at once, without the animation

protected:
    void OnEnabled() override { LateUpdate(); }
    void LateUpdate() override;

private:
    std::string TextOf(std::int64_t number) const;

    float interpolation = 0;
    Optional<engine::Label> label;
    std::int64_t value = 0, deviationPercentage = 0;
    Mode mode = Mode::None;
    std::string format; // "N0" groups the digits, "000" has at least three
    std::int64_t shown = std::numeric_limits<std::int64_t>::min();

    BOOST_DESCRIBE_CLASS(AnimatedNumber, (Component), (), (), (interpolation, label, value, deviationPercentage, mode, format))
};
BOOST_DESCRIBE_ENUM(AnimatedNumber::Mode, None, MetricPrefix, Format)

// A panel that opens and closes like a window: a clip moves the edges of what can be seen of it.
class AnimatedPanel : public Component {
public:
    float sizeX = 0, sizeY = 0, centerX = 0, centerY = 0;

protected:
    void OnEnabled() override;
    void LateUpdate() override;

private:
    Ref<Panel> panel;
    BOOST_DESCRIBE_CLASS(AnimatedPanel, (Component), (sizeX, sizeY, centerX, centerY), (), ())
};

// A frame that closes in on the button that it points out.
class AnimatedSizeOrlentaPanel : public Component {
public:
    void Initialize(Ref<SceneObject> target);

protected:
    void OnCreated() override { panel = Get<Panel>(); }
    void Update() override;

private:
    Vector2 initialSize, targetSize;
    float lerp = 0, previousLerp = -1;
    Ref<Panel> panel;
    BOOST_DESCRIBE_CLASS(AnimatedSizeOrlentaPanel, (Component), (), (), (initialSize, lerp))
};

// A label whose text a clip changes.
class LabelTextAnimation : public Component {
public:
    void SetText(const std::string& text) { if(label) label->SetText(text); }

private:
    Optional<Label> label;
    BOOST_DESCRIBE_CLASS(LabelTextAnimation, (Component), (SetText), (), (label))
};

// Keeps turning an object, even while the game stands still.
class RotationAnimation : public Component {
public:
    float rotationSpeed = -60, rotation = 0; // degrees a second, degrees

protected:
    void Update() override;

private:
    Optional<SceneObject> target; // by default its own object
    BOOST_DESCRIBE_CLASS(RotationAnimation, (Component), (rotationSpeed, rotation), (), (target))
};

// Animates the thumb of a progress bar: the bar's value chooses the pose from a clip, so that a face can change on the way.
class ThumbAnimation : public Component {
protected:
    void OnFirstFrame() override;

private:
    void Sample();

    Ref<ProgressBar> progressBar;
    Ref<ClipPlayer> player;
    BOOST_DESCRIBE_CLASS(ThumbAnimation, (Component), (), (), (progressBar))
};

}
