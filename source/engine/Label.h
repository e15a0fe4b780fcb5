#pragma once
#include "engine/Text.h"
#include "engine/Widget.h"

namespace engine {

BOOST_DESCRIBE_ENUM(TextAlign, Left, Centre, Right)
BOOST_DESCRIBE_ENUM(TextFit, Shrink, Wrap, Free)

// Words on a panel, in one of the game's text styles. Its size is the room they have.
class Label : public Widget {
public:
    const std::string& Text() const { return text; }
    void SetText(const std::string& value);
    void SetStyle(const std::string& value);
    void SetMarkup(bool value); // off: brackets are just brackets
    Vector2 WordsSize() const { return Words().Size(); }
    std::string LinkAt(Vector2 worldPoint) const;

    // What is drawn is made of the text; the text itself stays.
    using Modifier = std::function<std::string(const std::string&)>;
    void SetModifier(Modifier value);

    // Letter by letter, as someone speaks.
    void Type(float lettersPerSecond = 20);
    void FinishTyping();
    bool IsTyping() const { return typing > 0; }

    Vector2 Size() const override;
    const TextLayout& Words() const;

protected:
    void Fill(Mesh& mesh, const Matrix& place, Colour tint) override;
    void OnChanged() override;
    void Animate() override;

private:
    void Renew();

    std::string text, style = "body";
    float fontSize = 0; // units; the style's own when 0
    TextAlign align = TextAlign::Centre;
    TextFit fit = TextFit::Shrink;
    bool markup = false;
    Modifier modifier;

    mutable std::optional<TextLayout> words;
    mutable std::uint32_t generation = 0;
    float typing = 0, typed = 0; // letters a second, letters so far

    BOOST_DESCRIBE_CLASS(Label, (Widget), (), (), (text, style, fontSize, align, fit, markup))
};

}
