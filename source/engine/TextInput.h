#pragma once
#include "engine/Label.h"
#include "engine/Screen.h"
#include "engine/Template.h"

namespace engine {

// A line that the player writes.
class TextInput : public Component, public TouchListener {
public:
    Event<> changed;
    Event<> submitted; // with Enter, or by leaving it

    const std::string& Text() const { return text; }
    void SetText(const std::string& value);
    bool IsFocused() const { return focused == this; }
    void Focus();
    void Leave();
    Ref<Label> GetLabel() const { return label; }

    void OnClick() override { Focus(); }

protected:
    void OnCreated() override;
    void OnDisabled() override { Leave(); }
    void Animate() override;

private:
    void OnTyped(const std::string& more);
    void OnKey(int key);
    void OnObjectPressed(SceneObject* object, bool down);
    void Change(std::u32string characters, int caretTo);
    void Show();

    std::string text, placeholder;
    int mostCharacters = 100;
    Ref<Label> label;
    Optional<SceneObject> caret;
    std::string focusPicture; // of its sprite, while it is written to

    int at = 0; // the caret, in characters
    std::string picture;
    inline static Ref<TextInput> focused;

    BOOST_DESCRIBE_CLASS(TextInput, (Component), (changed, submitted), (), (text, placeholder, mostCharacters, label, caret, focusPicture))
};

}
