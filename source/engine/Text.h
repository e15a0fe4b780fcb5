#pragma once
#include "engine/Drawing.h"

namespace engine {

enum class TextAlign { Left, Centre, Right };
enum class TextFit {
    Shrink, // smaller until it has room
    Wrap,   // onto several lines, then smaller
    Free,   // as large as it comes
};

// How words look: a font, a size, and the layers that are drawn over each other (shadow, outline, face).
// The styles lie in resources/styles.json; sizes there are pixels of a screen 720 high, as in the art.
struct TextStyle {
    struct Layer {
        Colour colour;
        float outline = 0; // its width around the letters
        float x = 0, y = 0; // shifted: right, down
    };
    std::string font;
    float size = 25; // pixels
    float lineHeight = 1.2f;
    bool evenDigits = false; // a counter doesn't jump when it counts
    std::vector<Layer> layers;

    static const TextStyle& Find(const std::string& name); // an unknown one is logged, and reads as "body"
};

struct TextBox {
    std::string text;
    std::string style = "body";
    float size = 0; // units; the style's own when 0
    Vector2 room;   // units; 0 is no limit
    TextAlign align = TextAlign::Centre;
    TextFit fit = TextFit::Shrink;
    // "[url=terms]Terms[/url]" and "[#ffd76a]gold[-]" are understood. Off for all text from outside.
    bool markup = false;
    std::optional<Colour> colour; // of the topmost layer, in place of the style's
    float seenAt = 1; // scale

    bool operator==(const TextBox&) const = default;
};

// Words with the place of each letter. Their origin is the middle of the box.
class TextLayout {
public:
    TextLayout() = default;
    explicit TextLayout(const TextBox& box);

    Vector2 Size() const { return size; } // units, of the words alone
    int Letters() const { return letters; }
    // In grey, the edges and shadows lose their colour.
    void Fill(Mesh& mesh, const Matrix& place, Colour tint, int shownLetters = -1, bool isGrey = false) const;
    std::string LinkAt(Vector2 point) const; // nothing beside the links
    Vector2 CaretAt(int letter) const;       // the lower end, before that letter

private:
    friend class Typesetter;
    struct Glyph {
        Picture picture;
        Rect where;
        Colour colour;
        int letter;
        bool keepsColour; // when the others turn grey
    };
    struct Link { Rect where; std::string target; };

    std::vector<Glyph> glyphs;
    std::vector<Link> links;
    std::vector<Vector2> carets;
    Vector2 size;
    int letters = 0;
};

// Whole characters of UTF-8 text; a broken byte counts as one.
std::u32string Characters(std::string_view text);
std::string Utf8(std::u32string_view characters);

}
