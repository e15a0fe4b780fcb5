/*
 * Turns styled text into placed glyphs and adds them to a mesh. The UTF-8 text is split into
 * characters, markup is taken out and leaves a colour and a link on each letter, and a Typesetter
 * then finds the font size, breaks the lines, places the letters and draws them once per layer of
 * the style. It works in screen pixels and stores units, with the origin in the middle of the box
 * and y upwards. The finished TextLayout also answers where carets stand and which link lies at a
 * point.
 */
#include "engine/Text.h"
#include "engine/Atlas.h"
#include "engine/Font.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Resources.h"

namespace engine {

// ---- Characters

std::u32string Characters(std::string_view text)
{
    std::u32string out;
    for(std::size_t i = 0; i < text.size();) {
        auto byte = (unsigned char)text[i];
        // The first byte tells how many bytes follow; -1 marks one that can't begin a character.
        // For C3 A9, C3 announces one more and gives 3, and 3 << 6 | 0x29 is 0xE9, the letter é.
        int more = byte < 0x80 ? 0 : byte >> 5 == 6 ? 1 : byte >> 4 == 14 ? 2 : byte >> 3 == 30 ? 3 : -1;
        char32_t character = more <= 0 ? byte : byte & (0x3F >> more);
        bool whole = more >= 0 && i + std::size_t(more) < text.size();
        for(int k = 1; whole && k <= more; ++k) {
            auto next = (unsigned char)text[i + std::size_t(k)];
            whole = next >> 6 == 2;
            character = character << 6 | (next & 0x3F);
        }
        // After a broken sequence only one byte is skipped, so a good character right behind it is
        // still read.
        out += whole ? character : U'\uFFFD';
        i += whole ? std::size_t(more) + 1 : 1;
    }
    return out;
}

std::string Utf8(std::u32string_view characters)
{
    std::string out;
    for(char32_t c : characters) {
        if(c < 0x80) out += char(c);
        else if(c < 0x800) out += char(0xC0 | c >> 6), out += char(0x80 | (c & 0x3F));
        else if(c < 0x10000) out += char(0xE0 | c >> 12), out += char(0x80 | (c >> 6 & 0x3F)), out += char(0x80 | (c & 0x3F));
        else {
            out += char(0xF0 | c >> 18), out += char(0x80 | (c >> 12 & 0x3F));
            out += char(0x80 | (c >> 6 & 0x3F)), out += char(0x80 | (c & 0x3F));
        }
    }
    return out;
}

// ---- Styles

BOOST_DESCRIBE_STRUCT(TextStyle::Layer, (), (colour, outline, x, y))
BOOST_DESCRIBE_STRUCT(TextStyle, (), (font, size, lineHeight, evenDigits, layers))

const TextStyle& TextStyle::Find(const std::string& name)
{
    static auto styles = FromJson<std::map<std::string, TextStyle>>(Resources::Text("styles").value());
    auto found = styles.find(name);
    if(found != styles.end()) return found->second;
    LogWarning("there is no text style {}", name);
    // The copy of "body" is kept under the unknown name, so the warning comes once per name.
    // References handed out stay valid, because a std::map doesn't move its elements.
    return styles[name] = styles.at("body");
}

// ---- Words on their way to a line

namespace {

constexpr float UnitsPerPixel = 2;

struct Piece {
    char32_t character;
    std::optional<Colour> colour;
    int link = -1;
};

// Takes the markup out of a text. What only looks like markup stays.
std::vector<Piece> Read(const std::string& text, bool markup, std::vector<std::string>& links)
{
    std::vector<Piece> pieces;
    std::optional<Colour> colour;
    int link = -1;
    auto characters = Characters(text);
    for(std::size_t i = 0; i < characters.size(); ++i) {
        auto close = markup && characters[i] == U'[' ? characters.find(U']', i) : std::u32string::npos;
        if(close != std::u32string::npos) {
            auto mark = Utf8(characters.substr(i + 1, close - i - 1));
            bool known = true;
            if(mark.starts_with("url=")) links.push_back(mark.substr(4)), link = int(links.size()) - 1;
            else if(mark == "/url") link = -1;
            else if(mark == "-") colour.reset();
            else if(auto given = mark.starts_with('#') ? ColourFromText(mark) : std::nullopt) colour = given;
            else known = false;
            // An unknown mark keeps only its "[" as a letter and reading goes on behind it. So in
            // "[a[-]" the first two characters stay, and "[-]" still works.
            if(known) {
                i = close;
                continue;
            }
        }
        pieces.push_back({characters[i], colour, link});
    }
    return pieces;
}

// Chinese and Japanese have no spaces: a line may end before any of their letters.
bool IsWordByItself(char32_t c)
{
    // Korean is written with spaces and breaks at those. The three closing marks must not begin a
    // line, so they stay with the letter before them.
    bool isKorean = c >= 0xAC00 && c < 0xD800, endsOne = c == U'、' || c == U'。' || c == U'」';
    return c >= 0x2E80 && c < 0xFE00 && !isKorean && !endsOne;
}

}

// ---- The layout

// Sets the words of one box: finds the size at which they have room, their lines, and the place of each letter. All in pixels.
class Typesetter {
public:
    // The order in which the members are declared matters: Read fills targets while pieces is
    // being initialised, and styleSize and room need scale.
    Typesetter(const TextBox& box, TextLayout& layout)
        : box(box), layout(layout), style(TextStyle::Find(box.style)), scale(Pages::PixelsPerUnit() * box.seenAt),
          styleSize(style.size * UnitsPerPixel * scale), room(box.room * scale), pieces(Read(box.text, box.markup, targets))
    {
        Fit();
        Place();
        for(auto& layer : style.layers) Draw(layer);
        layout.letters = int(pieces.size());
        layout.size = Vector2{width, Height()} * (1 / scale);
    }

private:
    struct Line { std::size_t begin, end; float width; };
    struct Placed { std::size_t piece; float pen, top; };

    void Fit();
    void UseSize(int pixels);
    void Break(float most, bool maySplitWords);
    void Place();
    void Draw(const TextStyle::Layer& layer);

    float Step(std::size_t i, std::size_t lineBegin) const; // from this letter to the next
    float LineHeight() const { return float(size) * style.lineHeight; }
    float Height() const { return LineHeight() * float(lines.size()); }
    bool IsSeen(char32_t c) const;
    static bool IsDigit(char32_t c) { return c >= U'0' && c <= U'9'; }
    bool IsEvenDigit(char32_t c) const { return style.evenDigits && IsDigit(c); }
    Vector2 ToUnits(float x, float y) const { return {x / scale, y / scale}; }

    const TextBox& box;
    TextLayout& layout;
    const TextStyle& style;
    float scale, styleSize;
    Vector2 room;
    std::vector<std::string> targets; // of the links
    std::vector<Piece> pieces;

    int size = 0;
    Font* font = nullptr;
    std::vector<Line> lines;
    float width = 0;
    std::vector<Placed> placed;
};

void Typesetter::UseSize(int pixels)
{
    size = pixels;
    font = Font::Find(style.font, pixels);
    if(!font) throw std::runtime_error(fmt::format("the font {} is missing; tools/setup installs it", style.font));
}

void Typesetter::Fit()
{
    constexpr int Smallest = 6, Largest = 400;
    float wanted = box.size > 0 ? box.size * scale : styleSize;
    UseSize(std::clamp(int(std::lround(wanted)), 1, Largest));
    for(;;) {
        // Only Wrap gives a limit to the lines. Words may be split once the size is below three
        // quarters of the wanted one: under 30 for 40.
        Break(box.fit == TextFit::Wrap ? room.x : 0, float(size) < wanted * 0.75f);
        // A single line is never made smaller for its height. In Wrap, too wide means that one
        // word is longer than the room.
        bool isTooWide = room.x > 0 && width > room.x, isTooHigh = room.y > 0 && lines.size() > 1 && Height() > room.y;
        if((!isTooWide && !isTooHigh) || box.fit == TextFit::Free || size <= Smallest) return;
        // Without wrapping the width follows the size, so one step nearly gets there: 300 wide in
        // a room of 200 takes size 30 to 20. Wrapped lines break anew at each size, hence small
        // steps.
        float share = isTooWide && box.fit == TextFit::Shrink ? room.x / width : 0.94f;
        // At most size - 1, so that rounding can't keep the loop at the same size.
        UseSize(std::clamp(int(float(size) * share), Smallest, size - 1));
    }
}

// Some characters only say how others are written. An emoji that no font has is left out, too: an empty box would look broken.
bool Typesetter::IsSeen(char32_t c) const
{
    if(c < 0x20 || (c >= 0x200B && c <= 0x200F) || c == 0x2060 || (c >= 0xFE00 && c <= 0xFE0F) || c == 0xFEFF) return false;
    return c < 0x1F000 || font->For(c).Has(c);
}

float Typesetter::Step(std::size_t i, std::size_t lineBegin) const
{
    char32_t c = pieces[i].character;
    // An unseen character takes no room but keeps its piece, so caret numbers still match the
    // text.
    if(!IsSeen(c)) return 0;
    if(IsEvenDigit(c)) return float(font->DigitAdvance());
    auto& from = font->For(c);
    // The first letter of a line counts as following a space, so it isn't pulled towards the line
    // before.
    char32_t before = i > lineBegin ? pieces[i - 1].character : U' ';
    // A letter never moves closer to a digit: 7.99 must not look like 799.
    bool isPair = c != U' ' && before != U' ' && IsSeen(before) && !IsDigit(before) && &font->For(before) == &from;
    return float(from.Advance(c)) + (isPair ? from.Closer(before, c) : 0);
}

void Typesetter::Break(float most, bool maySplitWords)
{
    // The line ends before end and the new one begins at next; for a space these differ by one,
    // which drops the space. A next of 0 means no chance yet, as chances only arise behind the
    // first letter.
    struct Chance { std::size_t end = 0, next = 0; float width = 0; } chance; // where the line may end
    std::size_t begin = 0;
    float pen = 0;
    lines.clear();
    for(std::size_t i = 0; i < pieces.size(); ++i) {
        char32_t c = pieces[i].character;
        if(c == U'\n') {
            lines.push_back({begin, i, pen});
            begin = i + 1, pen = 0, chance = {};
            continue;
        }
        float step = Step(i, begin);
        // A space never makes a line full; it may hang over the edge.
        bool isFull = most > 0 && pen + step > most && c != U' ';
        if(i > begin) {
            if(c == U' ') chance = {i, i + 1, pen};
            else if(IsWordByItself(c) || (isFull && maySplitWords && !chance.next)) chance = {i, i, pen};
        }
        if(isFull && chance.next) {
            lines.push_back({begin, chance.end, chance.width});
            // The loop's ++i leads to the first letter of the new line. Its letters are measured
            // again, because Step depends on where the line begins.
            begin = chance.next, i = begin - 1, pen = 0, chance = {};
            continue;
        }
        pen += step;
    }
    // The last line is added even when it is empty, so an empty text is one line high.
    lines.push_back({begin, pieces.size(), pen});
    width = 0;
    for(auto& line : lines) width = std::max(width, line.width);
}

void Typesetter::Place()
{
    float top = Height() / 2, side = (room.x > 0 ? room.x : width) / 2;
    // One caret before each letter and one behind the last: 5 letters have 6.
    layout.carets.resize(pieces.size() + 1);
    for(auto& line : lines) {
        float pen = -line.width / 2;
        if(box.align == TextAlign::Left) pen = -side;
        if(box.align == TextAlign::Right) pen = side - line.width;
        pen = std::round(pen);
        for(std::size_t i = line.begin; i < line.end; ++i) {
            float step = Step(i, line.begin);
            Vector2 corner = layout.carets[i] = ToUnits(pen, top - LineHeight());
            if(int link = pieces[i].link; link >= 0)
                layout.links.push_back({{corner.x, corner.y, step / scale, LineHeight() / scale}, targets[std::size_t(link)]});
            pen += step;
            if(char32_t c = pieces[i].character; c != U' ' && IsSeen(c)) {
                // The letter is set back from the pen after the step, so moving closer shifts this
                // letter and not the next. A digit 12 wide in a room of 15 has 3 to spare: 2 go to
                // its right and 1 to its left.
                float own = float(font->For(c).Advance(c)), spare = step - own; // an even digit stands in the middle of its room
                placed.push_back({i, pen - own - (IsEvenDigit(c) ? std::ceil(spare / 2) : 0), top});
            }
        }
        // This is the caret at the dropped space or line break. Where a line ends without one, the
        // first letter of the next line overwrites it.
        layout.carets[line.end] = ToUnits(pen, top - LineHeight());
        top -= LineHeight();
    }
}

void Typesetter::Draw(const TextStyle::Layer& layer)
{
    // From pixels of the style to pixels of the screen, times how far the words shrank: size 15
    // for a styleSize of 30 halves it.
    float share = UnitsPerPixel * scale * std::clamp(float(size) / styleSize, 0.4f, 1.5f); // outlines shrink with the words
    float outline = layer.outline > 0 ? std::max(0.5f, std::round(layer.outline * share * 2) / 2) : 0;
    float x = std::round(layer.x * share), y = std::round(layer.y * share);
    float down = (LineHeight() - float(font->Height())) / 2 + float(size) * 0.07f; // these fonts look centred a little lower
    bool isFace = &layer == &style.layers.back();
    bool keepsColour = isFace && style.layers.size() > 1; // words without an outline turn grey themselves
    for(auto& [i, pen, top] : placed) {
        auto& piece = pieces[i];
        auto& from = font->For(piece.character);
        auto& letter = from.Get(piece.character, outline);
        // The difference of the ascents puts letters from another font on the same baseline as the
        // main one.
        float upper = std::round(top - down - float(font->Ascent() - from.Ascent())) - letter.top - y;
        Vector2 corner = ToUnits(pen + letter.left + x, upper - float(letter.height));
        Vector2 extent = ToUnits(float(letter.width), float(letter.height));
        // Colours from markup and from the box reach the face alone; outlines and shadows keep
        // that of their layer.
        Colour colour = !isFace ? layer.colour : piece.colour ? *piece.colour : box.colour.value_or(layer.colour);
        layout.glyphs.push_back({letter.picture, {corner.x, corner.y, extent.x, extent.y}, colour, int(i), keepsColour});
    }
}

TextLayout::TextLayout(const TextBox& box) { Typesetter(box, *this); }

void TextLayout::Fill(Mesh& mesh, const Matrix& place, Colour tint, int shownLetters, bool isGrey) const
{
    bool isUpright = place.IsUpright(); // then it lies on whole pixels
    for(auto& glyph : glyphs) {
        // Spaces and unseen characters use up a number too. A negative shownLetters shows
        // everything.
        if(shownLetters >= 0 && glyph.letter >= shownLetters) continue;
        Rect where = glyph.where;
        if(isUpright) where.x += place.x, where.y += place.y;
        mesh.AddRect(glyph.picture, where, glyph.picture.place, isUpright ? Matrix() : place, glyph.colour * tint,
            isGrey && !glyph.keepsColour ? Effect::Grey : Effect::None);
    }
}

std::string TextLayout::LinkAt(Vector2 point) const
{
    for(auto& link : links)
        if(link.where.Contains(point)) return link.target;
    return "";
}

// Numbers out of range give the first or the last caret; an empty layout gives the origin.
Vector2 TextLayout::CaretAt(int letter) const
{
    if(carets.empty()) return {};
    return carets[std::size_t(std::clamp(letter, 0, int(carets.size()) - 1))];
}

}
