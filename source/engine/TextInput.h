#pragma once
#include "engine/Collider.h"
#include "engine/Template.h"

namespace engine {

class Label;
class Widget;

// A line that the player writes: a name, a mail address. A tap sets the caret, a double one selects everything.
class TextInput : public Component, public TouchListener {
public:
    Event<> changed;
    Event<> submitted; // with Enter, or by touching something else

    const std::string& Text() const { return text; }
    void SetText(const std::string& value);
    bool IsFocused() const { return focused == this; }
    void Focus();
    void Leave();
    Ref<Label> GetLabel() const { return label; }

    void OnClick() override;
    void OnDoubleClick() override { SelectAll(); }

protected:
    void OnCreated() override;
    void OnDisabled() override { Close(); }
    void OnChanged() override { SetCaret(at); }
    void Animate() override;

private:
    bool Close();
    void OnTouched();
    void OnTyped(const std::string& more);
    void OnComposed(const std::string& more);
    void OnKey(int key);
    void SelectAll();
    void Insert(std::u32string_view more); // in place of what is selected
    void Change(std::u32string characters, int caretTo);
    void SetCaret(int place);
    void Show();
    float PlaceOf(int letter, const SceneObject& space) const;

    std::string text, placeholder;
    int mostCharacters = 100;
    Ref<Label> label;
    Optional<Widget> caret, selection;
    std::string focusPicture; // of its sprite, while it is written to

    int at = 0, selectedFrom = 0; // in characters; what lies between them is selected
    std::string composed;         // the input method is still composing it
    std::string picture;
    double caretSetAt = 0;
    inline static Ref<TextInput> focused;

    BOOST_DESCRIBE_CLASS(TextInput, (Component), (changed, submitted), (),
        (text, placeholder, mostCharacters, label, caret, selection, focusPicture))
};

}
