/*
 * Keeps a finished layout of a label's words and makes a new one when its source has changed. The
 * setters store a value and call MarkChanged; Words then gathers the state with Box and compares
 * it with that of the last layout. Drawing and finding links go through Words. The typewriter
 * changes only how many letters Fill draws, so typing needs no new layout.
 */
#include "engine/Label.h"
#include "engine/Atlas.h"
#include "engine/Class.h"
#include "engine/Clocks.h"

namespace engine {

REGISTER(Label);
REGISTER(TypewriterEffect);

void Label::SetText(const std::string& value)
{
    if(text == value) return;
    text = value;
    MarkChanged();
}

void Label::SetStyle(const std::string& value)
{
    style = value;
    MarkChanged();
}

void Label::SetFit(TextFit value)
{
    fit = value;
    MarkChanged();
}

void Label::SetMarkup(bool value)
{
    markup = value;
    MarkChanged();
}

void Label::SetModifier(Modifier value)
{
    modifier = std::move(value);
    MarkChanged();
}

void Label::SetGrey(bool value)
{
    if(std::exchange(isGrey, value) != value) MarkChanged();
}

void Label::SetShownLetters(int count)
{
    if(shownLetters == count) return;
    shownLetters = count;
    MarkChanged();
}

TextBox Label::Box() const
{
    TextBox box;
    box.text = modifier ? modifier(text) : text;
    box.style = style, box.size = fontSize, box.align = align, box.fit = fit, box.markup = markup;
    box.seenAt = SeenAt();
    if(fit != TextFit::Free) box.room = size;
    // Alpha stays out of the box and goes to Tint, so fading needs no new layout. White means that
    // the style keeps its own colour.
    if(colour.WithAlpha(1) != Colour()) box.colour = colour.WithAlpha(1);
    return box;
}

const TextLayout& Label::Words() const
{
    auto box = Box();
    // The exchange notes the present generation in any case, so one change of pages causes one new
    // layout.
    bool isMoved = std::exchange(generation, Pages::Generation()) != Pages::Generation();
    if(!words || isMoved || box != laidOut) {
        words.emplace(box);
        laidOut = std::move(box);
    }
    return *words;
}

Vector2 Label::Size() const { return fit == TextFit::Free ? Words().Size() : size; }

bool Label::Prepare() const // drawing new letters takes time, too
{
    if(!Pages::HasTime()) return false;
    Words();
    return true;
}

void Label::Fill(Mesh& mesh) { Words().Fill(mesh, Matrix::Placed(LocalRect().Centre(), 0, {1, 1}), {}, shownLetters, isGrey); }

std::string Label::LinkAt(Vector2 worldPoint) const { return Words().LinkAt(Owner().WorldToLocal(worldPoint) - LocalRect().Centre()); }

// ---- Letter by letter

void TypewriterEffect::Restart()
{
    typed = 0;
    Get<Label>()->SetShownLetters(0);
    SetEnabled(true);
}

void TypewriterEffect::Finish()
{
    Get<Label>()->SetShownLetters(-1);
    SetEnabled(false);
}

void TypewriterEffect::Animate()
{
    auto label = Get<Label>();
    // The fraction is kept between frames: at 20 characters a second and 0.03 s a frame, typed
    // goes 0.6, 1.2, and the first letter shows in the second frame.
    typed += charactersPerSecond * clocks.Delta();
    if(typed >= float(label->Words().Letters())) Finish();
    else label->SetShownLetters(int(typed));
}

}
