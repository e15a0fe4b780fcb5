#include "engine/Label.h"
#include "engine/Class.h"
#include "engine/Atlas.h"
#include "engine/Clocks.h"

namespace engine {

REGISTER(Label);

void Label::Renew()
{
    words.reset();
    MarkChanged();
}

void Label::OnChanged() { Renew(); }

void Label::SetText(const std::string& value)
{
    if(text == value) return;
    text = value;
    Renew();
}

void Label::SetStyle(const std::string& value)
{
    style = value;
    Renew();
}

void Label::SetMarkup(bool value)
{
    markup = value;
    Renew();
}

void Label::SetModifier(Modifier value)
{
    modifier = std::move(value);
    Renew();
}

const TextLayout& Label::Words() const
{
    if(std::exchange(generation, Pages::Generation()) != Pages::Generation()) words.reset();
    if(!words) {
        TextBox box;
        box.text = modifier ? modifier(text) : text;
        box.style = style, box.size = fontSize, box.align = align, box.fit = fit, box.markup = markup;
        if(fit != TextFit::Free) box.room = size;
        words.emplace(box);
    }
    return *words;
}

Vector2 Label::Size() const { return fit == TextFit::Free ? Words().Size() : size; }

void Label::Fill(Mesh& mesh, const Matrix& place, Colour tint)
{
    Vector2 middle = LocalRect().Centre();
    Words().Fill(mesh, place * Matrix::Placed(middle, 0, {1, 1}), tint, typing > 0 ? int(typed) : -1);
}

std::string Label::LinkAt(Vector2 worldPoint) const { return Words().LinkAt(Owner().WorldToLocal(worldPoint) - LocalRect().Centre()); }

void Label::Type(float lettersPerSecond)
{
    typing = lettersPerSecond;
    typed = 0;
    MarkChanged();
}

void Label::FinishTyping()
{
    if(std::exchange(typing, 0.f) > 0) MarkChanged();
}

void Label::Animate()
{
    if(typing <= 0) return;
    int before = int(typed);
    typed += typing * clocks.Delta();
    if(int(typed) != before) MarkChanged();
    if(typed >= float(Words().Letters())) FinishTyping();
}

}
