#include "engine/TextInput.h"
#include "engine/Class.h"
#include "engine/Clocks.h"
#include "engine/Sprite.h"
#include <SDL2/SDL.h>

namespace engine {

REGISTER(TextInput);

void TextInput::OnCreated()
{
    if(!Get<Collider>()) Owner().Add<Collider>();
    if(auto sprite = Get<Sprite>()) picture = sprite->PictureName();
    label->SetMarkup(false);
    at = int(Characters(text).size());
    Show();
}

void TextInput::SetText(const std::string& value)
{
    if(text == value) return;
    auto characters = Characters(value);
    int end = int(characters.size());
    Change(std::move(characters), end);
}

void TextInput::Change(std::u32string characters, int caretTo)
{
    characters.resize(std::min(characters.size(), std::size_t(mostCharacters)));
    at = std::clamp(caretTo, 0, int(characters.size()));
    auto next = Utf8(characters);
    bool isNew = std::exchange(text, next) != next;
    Show();
    if(isNew) changed();
}

void TextInput::Focus()
{
    if(IsFocused()) return;
    if(focused) focused->Leave();
    focused = this;
    at = int(Characters(text).size());
    screen.Typed.Add(this, &TextInput::OnTyped);
    screen.KeyPressed.Add(this, &TextInput::OnKey);
    screen.ObjectPressed.Add(this, &TextInput::OnObjectPressed);
    SDL_StartTextInput();
    Show();
}

void TextInput::Leave()
{
    if(!IsFocused()) return;
    focused = {};
    screen.Typed.Remove(this, &TextInput::OnTyped);
    screen.KeyPressed.Remove(this, &TextInput::OnKey);
    screen.ObjectPressed.Remove(this, &TextInput::OnObjectPressed);
    SDL_StopTextInput();
    Show();
    submitted();
}

void TextInput::OnObjectPressed(SceneObject* object, bool down)
{
    if(down && object != &Owner()) Leave();
}

void TextInput::OnTyped(const std::string& more)
{
    auto characters = Characters(text), added = Characters(more);
    std::erase_if(added, [](char32_t c) { return c < U' '; });
    characters.insert(std::size_t(at), added);
    Change(std::move(characters), at + int(added.size()));
}

void TextInput::OnKey(int key)
{
    auto characters = Characters(text);
    if(key == SDLK_RETURN || key == SDLK_KP_ENTER) Leave();
    else if(key == SDLK_BACKSPACE && at > 0) characters.erase(std::size_t(at) - 1, 1), Change(std::move(characters), at - 1);
    else if(key == SDLK_DELETE && at < int(characters.size())) characters.erase(std::size_t(at), 1), Change(std::move(characters), at);
    else if(key == SDLK_LEFT) Change(std::move(characters), at - 1);
    else if(key == SDLK_RIGHT) Change(std::move(characters), at + 1);
    else if(key == SDLK_HOME) Change(std::move(characters), 0);
    else if(key == SDLK_END) Change(std::move(characters), mostCharacters);
    else if(key == SDLK_PASTE && SDL_HasClipboardText()) {
        auto pasted = SDL_GetClipboardText();
        OnTyped(pasted);
        SDL_free(pasted);
    }
}

void TextInput::Show()
{
    bool empty = text.empty() && !IsFocused();
    label->SetText(empty ? placeholder : text);
    label->SetAlpha(empty ? 0.55f : 1);
    if(auto sprite = Get<Sprite>(); sprite && !focusPicture.empty()) sprite->SetPicture(IsFocused() ? focusPicture : picture);
    if(!caret) return;
    caret->SetActive(IsFocused());
    Vector2 corner = label->Words().CaretAt(at);
    caret->SetPosition(label->Owner().Position() + Vector3(corner.x, 0));
}

void TextInput::Animate()
{
    if(caret && IsFocused()) caret->SetActive(std::fmod(clocks.Unscaled(), 1.) < 0.6);
}

}
