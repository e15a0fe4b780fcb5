/*
 * Carries plain numbers, which clips can animate, over to sprites, labels and panels. Filling,
 * counting and the window's edges are written in LateUpdate, after the frame's animations, and
 * once on enabling, so that no old state shows. The closing frame and the rotation work in Update,
 * while the thumb follows its progress bar's change event.
 */
#include "ui/AnimatedWidgets.h"
#include "core/FormatUtility.h"
#include "core/MathUtility.h"
#include "engine/Clocks.h"
#include "engine/Format.h"

namespace bingo {

REGISTER(AnimatedFillSprite);
REGISTER(AnimatedNumber);
REGISTER(AnimatedPanel);
REGISTER(AnimatedSizeOrlentaPanel);
REGISTER(LabelTextAnimation);
REGISTER(RotationAnimation);
REGISTER(ThumbAnimation);

// ---- Filling

Ref<engine::Sprite> AnimatedFillSprite::Sprite()
{
    if(!sprite) sprite = Get<engine::Sprite>();
    return sprite;
}

void AnimatedFillSprite::LateUpdate()
{
    if(auto shown = Sprite()) shown->SetFillAmount(fillAmount);
}

// ---- Counting

void AnimatedNumber::SetText(std::int64_t target)
{
    if(label) label->SetText(TextOf(target));
}

void AnimatedNumber::LateUpdate()
{
    if(!label) return;
    // A value of 1000 with a deviation of 20 starts at 800 and, halfway, shows 900. Doubles are
    // used because value times percentage could overflow 64 bits.
    double below = double(value) * double(deviationPercentage) / 100;
    auto start = Saturate<std::int64_t>(double(value) - below + 0.5);
    auto current = MathUtility::Lerp(start, value, interpolation);
    // The label is touched when the number changes. Text set through SetText therefore stays until
    // the count moves on.
    if(std::exchange(shown, current) != current) SetText(current);
}

std::string AnimatedNumber::TextOf(std::int64_t number) const
{
    switch(mode) {
        case Mode::None: return std::to_string(number);
        case Mode::MetricPrefix: return FormatUtility::FormatWithMetricPrefix(number);
        case Mode::Format: return Format("{0:" + format + "}", {number});
    }
    throw std::out_of_range("mode");
}

// ---- Windows and frames

void AnimatedPanel::OnEnabled()
{
    panel = Get<Panel>();
    LateUpdate();
}

void AnimatedPanel::LateUpdate()
{
    if(panel) panel->SetBaseClipRegion({centerX, centerY}, {sizeX, sizeY});
}

void AnimatedSizeOrlentaPanel::Initialize(Ref<SceneObject> target)
{
    // Without a button the target equals the initial size, so the frame keeps its size whatever
    // lerp says.
    targetSize = initialSize;
    auto button = target ? target->Get<Button>() : Ref<Button>();
    if(!button) return;
    Owner().SetWorldPosition(target->WorldPosition());
    if(auto face = button->Face()) targetSize = face->Size();
}

void AnimatedSizeOrlentaPanel::Update()
{
    // Redraws when lerp has moved, so a new target size shows with the next change of lerp. From
    // 400 to 200 wide, 0.25 gives 350.
    if(std::exchange(previousLerp, lerp) == lerp || !panel) return;
    float share = std::clamp(lerp, 0.f, 1.f);
    panel->SetRect(0, 0, Mix(initialSize.x, targetSize.x, share), Mix(initialSize.y, targetSize.y, share));
}

// ---- Turning and scrubbing

void RotationAnimation::Update()
{
    // The remainder keeps its sign: -350 and another -20 become -10, which is the same pose as
    // -370.
    rotation = std::fmod(rotation + rotationSpeed * clocks.UnscaledDelta(), 360.f);
    (target ? *target : Owner()).SetWorldTurn(rotation);
}

void ThumbAnimation::OnFirstFrame()
{
    player = Get<ClipPlayer>();
    // Sets the pose for the starting value, for which no change may be reported.
    Sample();
    // Drops whoever listened to the bar before, so other listeners must be added after this.
    progressBar->changed = {};
    progressBar->changed.Add(this, &ThumbAnimation::Sample);
}

void ThumbAnimation::Sample()
{
    auto clip = player ? player->GetClip() : nullptr;
    // The value is a share of the clip: 0.5 in a clip of 2 seconds shows the pose at 1 second.
    if(clip) player->Sample({}, progressBar->Value() * clip->length);
}

}
