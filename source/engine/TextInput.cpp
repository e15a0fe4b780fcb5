/*
 * Edits a text that a label shows, with caret, selection and clipboard. One input at a time has
 * the focus: Focus makes the former one leave and listens to the screen, and Close undoes that.
 * Typing, deleting and pasting go through Insert, which replaces the selection, and Change, which
 * limits the length, moves the caret and reports a new text. Show then brings label, caret and
 * selection up to date.
 */
#include "engine/TextInput.h"
#include "engine/Class.h"
#include "engine/Clocks.h"
#include "engine/Label.h"
#include "engine/Screen.h"
#include "engine/Sprite.h"
#include <SDL2/SDL.h>

namespace engine {

REGISTER(TextInput);

void TextInput::OnCreated()
{
    Owner().GetOrAdd<Collider>();
    if(auto sprite = Get<Sprite>()) picture = sprite->PictureName();
    // With markup, "[-]" would vanish from the label and the carets would no longer match the
    // characters of the text.
    label->SetMarkup(false);
    SetCaret(INT_MAX);
}

// ---- Which field is written to

void TextInput::Focus()
{
    if(IsFocused()) return;
    // The former field submits its text before this one takes over the shared focus.
    if(focused) focused->Leave();
    focused = this;
    screen.Touched.Add(this, &TextInput::OnTouched);
    screen.Typed.Add(this, &TextInput::OnTyped);
    screen.Composed.Add(this, &TextInput::OnComposed);
    screen.KeyPressed.Add(this, &TextInput::OnKey);
    screen.BeginTyping(label->Owner().ToWorld() * label->LocalRect());
    SetCaret(INT_MAX);
}

bool TextInput::Close()
{
    if(!IsFocused()) return false;
    // Cleared before Show, which then draws the field as unfocused. Close alone doesn't submit;
    // Leave does.
    focused = {};
    composed.clear();
    screen.Touched.Remove(this, &TextInput::OnTouched);
    screen.Typed.Remove(this, &TextInput::OnTyped);
    screen.Composed.Remove(this, &TextInput::OnComposed);
    screen.KeyPressed.Remove(this, &TextInput::OnKey);
    screen.EndTyping();
    Show();
    return true;
}

void TextInput::Leave()
{
    if(Close()) submitted();
}

void TextInput::OnTouched()
{
    if(screen.ObjectAt(screen.TouchPosition()) != &Owner()) Leave();
}

void TextInput::OnClick()
{
    // Focus comes first: it takes the placeholder away, and the places below must be measured on
    // the real text.
    Focus();
    float touched = label->Owner().WorldToLocal(screen.TouchPosition()).x;
    int nearest = 0, count = int(Characters(text).size());
    for(int i = 0; i <= count; ++i)
        if(std::abs(PlaceOf(i, label->Owner()) - touched) < std::abs(PlaceOf(nearest, label->Owner()) - touched)) nearest = i;
    SetCaret(nearest);
}

// ---- Writing

void TextInput::SetText(const std::string& value)
{
    if(text != value) Change(Characters(value), INT_MAX);
}

void TextInput::OnTyped(const std::string& more)
{
    composed.clear();
    Insert(Characters(more));
}

void TextInput::OnComposed(const std::string& more)
{
    composed = more;
    Show();
}

void TextInput::OnKey(int key)
{
    auto characters = Characters(text);
    // minmax gives references to at and selectedFrom, so first and last must be read before either
    // of the two changes.
    auto [first, last] = std::minmax(at, selectedFrom);
    bool selects = first != last;
    if(!composed.empty()) return; // the key is for the input method
    switch(key) {
    case SDLK_RETURN: case SDLK_KP_ENTER: case SDLK_ESCAPE: case SDLK_AC_BACK: return Leave();
    case SDLK_LEFT: return SetCaret(selects ? first : at - 1);
    case SDLK_RIGHT: return SetCaret(selects ? last : at + 1);
    case SDLK_HOME: return SetCaret(0);
    case SDLK_END: return SetCaret(INT_MAX);
    case SDLK_SELECT: return SelectAll();
    case SDLK_BACKSPACE:
        // Without a selection the letter before the caret is selected, and inserting nothing
        // removes it. At the very start nothing is selected, so nothing changes.
        if(!selects) selectedFrom = std::max(at - 1, 0);
        return Insert({});
    case SDLK_DELETE:
        if(!selects) selectedFrom = std::min(at + 1, int(characters.size()));
        return Insert({});
    case SDLK_COPY: case SDLK_CUT:
        if(!selects) return;
        SDL_SetClipboardText(Utf8(std::u32string_view(characters).substr(std::size_t(first), std::size_t(last - first))).c_str());
        if(key == SDLK_CUT) Insert({});
        return;
    case SDLK_PASTE:
        if(std::unique_ptr<char, void (*)(void*)> pasted(SDL_GetClipboardText(), SDL_free); pasted) Insert(Characters(pasted.get()));
        return;
    default: return;
    }
}

void TextInput::SelectAll()
{
    // SetCaret also drops the selection, so selectedFrom is set after it.
    SetCaret(INT_MAX);
    selectedFrom = 0;
    Show();
}

void TextInput::Insert(std::u32string_view more)
{
    auto characters = Characters(text);
    auto [first, last] = std::minmax(at, selectedFrom);
    std::u32string added(more);
    std::erase_if(added, [](char32_t c) { return c < U' ' || c == 127; });
    // The selected letters make room, as they are replaced: with 8 of 10 characters and 3
    // selected, 5 may come in.
    int room = mostCharacters - int(characters.size()) + last - first;
    added.resize(std::min(added.size(), std::size_t(std::max(room, 0)))); // only as many as there is room for
    characters.replace(std::size_t(first), std::size_t(last - first), added);
    Change(std::move(characters), first + int(added.size()));
}

void TextInput::Change(std::u32string characters, int caretTo)
{
    characters.resize(std::min(characters.size(), std::size_t(std::max(mostCharacters, 0))));
    auto next = Utf8(characters);
    bool isNew = std::exchange(text, next) != next;
    // The caret is right before changed is raised, so listeners find a finished state.
    SetCaret(caretTo);
    if(isNew) changed();
}

// ---- What is seen

void TextInput::SetCaret(int place)
{
    at = selectedFrom = std::clamp(place, 0, int(Characters(text).size()));
    // Blinking starts anew, so the caret is visible right after it moves.
    caretSetAt = clocks.Unscaled();
    Show();
}

float TextInput::PlaceOf(int letter, const SceneObject& space) const
{
    // Reads the layout of what the label shows now, so the label's text must be set before this is
    // asked.
    return (label->Owner().To(space) * (label->LocalRect().Centre() + Vector2{label->Words().CaretAt(letter).x, 0})).x;
}

void TextInput::Show()
{
    auto characters = Characters(text), added = Characters(composed);
    auto shown = characters.substr(0, std::size_t(at)) + added + characters.substr(std::size_t(at));
    bool isEmpty = shown.empty() && !IsFocused();
    label->SetText(isEmpty ? placeholder : Utf8(shown));
    label->SetAlpha(isEmpty ? 0.55f : 1);
    if(auto sprite = Get<Sprite>(); sprite && !focusPicture.empty() && !picture.empty()) sprite->SetPicture(IsFocused() ? focusPicture : picture);

    if(caret) {
        caret->SetActive(IsFocused());
        auto& object = caret->Owner();
        // The caret stands behind the text that is still being composed.
        object.SetPosition({PlaceOf(at + int(added.size()), *object.Parent()), object.Position().y, object.Position().z});
    }
    if(selection) {
        selection->SetActive(IsFocused() && at != selectedFrom);
        auto& object = selection->Owner();
        float from = PlaceOf(selectedFrom, *object.Parent()), to = PlaceOf(at, *object.Parent());
        selection->SetSize({std::abs(to - from), selection->Size().y});
        // The middle between both ends, whichever of them is further left.
        object.SetPosition({(from + to) / 2, object.Position().y, object.Position().z});
    }
}

void TextInput::Animate()
{
    // Visible for the first 0.6 of each second: 2.3 seconds after the last move it shows, at 2.7
    // it doesn't.
    if(caret && IsFocused()) caret->SetAlpha(std::fmod(clocks.Unscaled() - caretSetAt, 1.) < 0.6 ? 1 : 0);
}

}
