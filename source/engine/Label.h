#pragma once
#include "engine/Text.h"
#include "engine/Widget.h"

namespace engine {

BOOST_DESCRIBE_ENUM(TextAlign, Left, Centre, Right)
BOOST_DESCRIBE_ENUM(TextFit, Shrink, Wrap, Free)

// Words on a panel, in one of the game's text styles. Its size is the room that they have. A colour of its
// own replaces that of the style's letters.
class Label : public Widget {
public:
    const std::string& Text() const { return text; }
    void SetText(const std::string& value);
    void SetStyle(const std::string& value);
    void SetFit(TextFit value);
    void SetMarkup(bool value); // off: brackets are just brackets
    Vector2 WordsSize() const { return Words().Size(); }
    std::string LinkAt(Vector2 worldPoint) const; // in markup; nothing beside the links

    // Changes what is drawn, and leaves the text itself as it is.
    using Modifier = std::function<std::string(const std::string&)>;
    void SetModifier(Modifier value);

    Vector2 Size() const override;
    const TextLayout& Words() const;
    void SetShownLetters(int count); // the first ones; -1: all
    void SetGrey(bool value);        // on a button that can't be pressed: the edge loses its colour, and the words stay readable

protected:
    bool Prepare() const override;
    void Fill(Mesh& mesh) override;
    Colour Tint() const override { return {255, 255, 255, colour.a}; }

private:
    TextBox Box() const;

    std::string text, style = "body";
    float fontSize = 0; // units; the style's own when 0
    TextAlign align = TextAlign::Centre;
    TextFit fit = TextFit::Shrink;
    bool markup = false;
    Modifier modifier;
    int shownLetters = -1;
    bool isGrey = false;

    mutable std::optional<TextLayout> words;
    mutable TextBox laidOut;
    mutable std::uint32_t generation = 0;

    BOOST_DESCRIBE_CLASS(Label, (Widget), (), (), (text, style, fontSize, align, fit, markup))
};

// Lets the words of its label appear letter by letter, as someone speaks them.
class TypewriterEffect : public Component {
public:
    float charactersPerSecond = 20;

    void Restart(); // from the first letter
    void Finish();  // all at once
    bool IsTyping() const { return IsEnabled(); }

protected:
    void OnCreated() override { SetEnabled(false); }
    void Animate() override;

private:
    float typed = 0;
    BOOST_DESCRIBE_CLASS(TypewriterEffect, (Component), (charactersPerSecond), (), ())
};

}
