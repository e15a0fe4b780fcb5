#include "ui/LabelHelpers.h"
#include "core/FormatUtility.h"
#include "engine/Class.h"
#include "engine/Clocks.h"
#include "engine/Particles.h"

namespace bingo {

REGISTER(SetRenderQueue);
REGISTER(PostfixLabelModifier);
REGISTER(UILabelCopy);
REGISTER(CountingLabel);

void SetRenderQueue::Set()
{
    if(auto particles = Get<Particles>()) particles->SetRenderQueue(renderQueue);
    else if(auto drawable = Get<Drawable>()) drawable->SetRenderQueue(renderQueue);
}

void PostfixLabelModifier::OnCreated()
{
    auto label = Get<Label>();
    if(!label) return LogError("{}: a postfix needs a label on the same object", Name());
    label->SetModifier([self = Ref(this)](const std::string& text) { return self ? self->AddPostfix(text) : text; });
}

void UILabelCopy::LateUpdate()
{
    if(target && target->Text() != Text()) SetText(target->Text());
}

void CountingLabel::Count(std::int64_t next)
{
    target = next;
    if(shown) return;
    shown = double(target);
    Write(target);
}

void CountingLabel::Write(std::int64_t value)
{
    SetText(isShort ? FormatUtility::FormatWithMetricPrefix(value) : FormatUtility::FormatWithThousandsSeparator(value));
}

void CountingLabel::LateUpdate()
{
    constexpr float Pace = 7; // per second
    if(!shown || *shown == double(target)) return;
    double way = double(target) - *shown;
    shown = std::abs(way) < 0.6 ? double(target) : *shown + way * std::min(1.f, clocks.UnscaledDelta() * Pace);
    Write(std::llround(*shown));
}

}
