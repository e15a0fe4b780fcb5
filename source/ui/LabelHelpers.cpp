#include "ui/LabelHelpers.h"
#include "engine/Class.h"
#include "engine/Particles.h"

namespace bingo {

REGISTER(SetRenderQueue);
REGISTER(PostfixLabelModifier);
REGISTER(UILabelCopy);
REGISTER(ArcLabelEffectSettings);
REGISTER(CircularTextSettings);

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

}
