#include "engine/Text.h"
#include "engine/Atlas.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Resources.h"
#include "engine/Window.h"
#include <SDL2/SDL_ttf.h>

namespace engine {

// ---- Characters

std::u32string Characters(std::string_view text)
{
    std::u32string out;
    for(std::size_t i = 0; i < text.size();) {
        auto byte = (unsigned char)text[i];
        int more = byte < 0x80 ? 0 : byte >> 5 == 6 ? 1 : byte >> 4 == 14 ? 2 : byte >> 3 == 30 ? 3 : -1;
        char32_t character = more <= 0 ? byte : byte & (0x3F >> more);
        bool whole = more >= 0 && i + std::size_t(more) < text.size();
        for(int k = 1; whole && k <= more; ++k) {
            auto next = (unsigned char)text[i + std::size_t(k)];
            whole = next >> 6 == 2;
            character = character << 6 | (next & 0x3F);
        }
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
        else out += char(0xF0 | c >> 18), out += char(0x80 | (c >> 12 & 0x3F)), out += char(0x80 | (c >> 6 & 0x3F)), out += char(0x80 | (c & 0x3F));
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
    return styles[name] = styles.at("body");
}

// ---- Fonts

namespace {

constexpr float UnitsPerPixel = 2;

// Where a system keeps its fonts is its own affair: they are found by the names of their files.
const std::string* FontFile(const std::string& name)
{
    static const auto files = [] {
        std::map<std::string, std::string> all;
        for(auto& folder : {Resources::Folder() / "fonts", Files::Path("/usr/share/fonts"), Files::Path("/usr/local/share/fonts")}) {
            std::error_code missing;
            for(auto& entry : std::filesystem::recursive_directory_iterator(folder, missing))
                if(auto ending = entry.path().extension(); ending == ".ttf" || ending == ".otf" || ending == ".ttc")
                    all.emplace(entry.path().stem().string(), entry.path().string());
        }
        return all;
    }();
    auto found = files.find(name);
    return found == files.end() ? nullptr : &found->second;
}

TTF_Font* Open(const std::string& file, int size)
{
    if(auto font = TTF_OpenFont(file.c_str(), size)) return font;
    throw std::runtime_error(fmt::format("can't open the font {}: {}", file, TTF_GetError()));
}

// How much closer two letters of a font stand than others, as a share of their size. Measured on whole words, since
// only these are set with all that the font knows.
class Kerning {
public:
    explicit Kerning(const std::string& file) : font(Open(file, Size)) { spaces = Width({}); }
    ~Kerning() { TTF_CloseFont(font); }

    float Between(char32_t before, char32_t c)
    {
        auto [found, isNew] = pairs.try_emplace({before, c}, 0.f);
        if(isNew) found->second = (Width({before, c}) - Alone(before) - Alone(c)) / Size;
        return found->second;
    }

private:
    static constexpr int Size = 100;

    float Width(std::u32string word)
    {
        int width = 0;
        TTF_SizeUTF8(font, Utf8(U' ' + word + U' ').c_str(), &width, nullptr);
        return float(width) - spaces;
    }
    float Alone(char32_t c)
    {
        auto [found, isNew] = letters.try_emplace(c, 0.f);
        if(isNew) found->second = Width({c});
        return found->second;
    }

    TTF_Font* font;
    float spaces = 0;
    std::map<char32_t, float> letters;
    std::map<std::pair<char32_t, char32_t>, float> pairs;
};

struct Letter {
    Picture picture;
    float left = 0, top = 0; // pixels, from the pen and the line's upper edge
    int width = 0, height = 0;
};

// A font at one size, with the letters that were needed so far.
class Face {
public:
    Face(const std::string& file, int size) : font(Open(file, size)), size(size)
    {
        static std::map<std::string, Kerning> all;
        kerning = &all.try_emplace(file, file).first->second;
        ascent = TTF_FontAscent(font);
        height = TTF_FontHeight(font);
    }
    ~Face() { TTF_CloseFont(font); }
    bool Has(char32_t c) const { return TTF_GlyphIsProvided32(font, c); }

    static Face* Find(const std::string& name, int size)
    {
        static struct Library {
            Library() { if(TTF_Init()) throw std::runtime_error(TTF_GetError()); }
            ~Library() { TTF_Quit(); }
        } library;
        static std::map<std::pair<std::string, int>, std::unique_ptr<Face>> faces;
        auto [found, isNew] = faces.try_emplace({name, size});
        if(auto file = isNew ? FontFile(name) : nullptr) found->second = std::make_unique<Face>(*file, size);
        return found->second.get();
    }

    // Names come from all over the world: another font helps out where this one has no letter.
    Face& For(char32_t c)
    {
        if(c < 0x80) return *this;
        auto [found, isNew] = helpers.try_emplace(c, this);
        if(!isNew || Has(c)) return *found->second;
        for(auto other : {"Quicksand-Bold", "DejaVuSans-Bold", "NotoSansCJK-Bold", "NotoSansCJK-Regular", "DroidSansFallbackFull", "wqy-microhei", "wqy-zenhei"})
            if(auto face = Find(other, size); face && face->Has(c)) return *(found->second = face);
        return *this;
    }

    int Advance(char32_t c)
    {
        auto [found, isNew] = advances.try_emplace(c, 0);
        if(isNew) TTF_GlyphMetrics32(font, c, nullptr, nullptr, nullptr, nullptr, &found->second);
        return found->second;
    }
    int DigitAdvance() // of the widest
    {
        for(char32_t digit = U'0'; digit <= U'9' && !digitsKnown; ++digit) digitAdvance = std::max(digitAdvance, Advance(digit));
        digitsKnown = true;
        return digitAdvance;
    }
    float Closer(char32_t before, char32_t c) { return std::round(kerning->Between(before, c) * float(size)); }

    const Letter& Get(char32_t c, float outline) // in half pixels
    {
        auto& letter = letters[{c, outline}];
        if(!Pages::Keep(letter.picture)) Draw(c, outline, letter);
        return letter;
    }

    int ascent = 0, height = 0;

private:
    void Draw(char32_t c, float outline, Letter& letter)
    {
        int left = 0, right = 0, room = int(std::ceil(outline)), whole = int(outline);
        TTF_GlyphMetrics32(font, c, &left, &right, nullptr, nullptr, nullptr);
        Pixels pixels{std::max(1, right - std::min(0, left)) + room * 2, height + room * 2, {}};
        if(window.IsOpen()) {
            if(room > whole) Add(c, room, 0, 128, pixels);
            if(whole > 0) Add(c, whole, room - whole, 255, pixels);
            Add(c, 0, room, 255, pixels); // the outline alone is hollow
        }
        letter.left = float(std::min(0, left) - room);
        letter.top = float(-room);
        letter.width = pixels.width, letter.height = pixels.height;
        letter.picture = Pages::Add(pixels, {});
    }

    void Add(char32_t c, int outline, int inside, std::uint32_t alpha, Pixels& pixels)
    {
        TTF_SetFontOutline(font, outline);
        auto drawn = TTF_RenderGlyph32_Blended(font, c, {255, 255, 255, 255});
        TTF_SetFontOutline(font, 0);
        if(!drawn) return;
        if(pixels.colours.empty()) {
            pixels.width = drawn->w, pixels.height = drawn->h;
            pixels.colours.resize(std::size_t(drawn->w * drawn->h));
        }
        for(int y = 0; y < std::min(drawn->h, pixels.height - inside); ++y)
            for(int x = 0; x < std::min(drawn->w, pixels.width - inside); ++x) {
                auto& colour = pixels.colours[std::size_t((y + inside) * pixels.width + x + inside)];
                std::uint32_t own = reinterpret_cast<std::uint32_t*>(static_cast<char*>(drawn->pixels) + y * drawn->pitch)[x] >> 24;
                std::uint32_t there = colour >> 24, added = own * alpha / 255;
                colour = (added + there - added * there / 255) * 0x01010101u;
            }
        SDL_FreeSurface(drawn);
    }

    TTF_Font* font;
    int size;
    Kerning* kerning;
    int digitAdvance = 0;
    bool digitsKnown = false;
    std::unordered_map<char32_t, Face*> helpers;
    std::unordered_map<char32_t, int> advances;
    std::map<std::pair<char32_t, float>, Letter> letters;
};

}

namespace {

// ---- Words on their way to a line

struct Piece {
    char32_t character;
    std::optional<Colour> colour;
    int link = -1;
};

// Takes the marks out of a text. What only looks like one stays.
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
            if(known) {
                i = close;
                continue;
            }
        }
        pieces.push_back({characters[i], colour, link});
    }
    return pieces;
}

// Part of how others are written, and nothing to see by itself.
bool IsInvisible(char32_t c) { return c < 0x20 || (c >= 0x200B && c <= 0x200F) || c == 0x2060 || (c >= 0xFE00 && c <= 0xFE0F) || c == 0xFEFF; }

// Chinese and Japanese have no spaces: a line may end before any of their letters.
bool IsWordByItself(char32_t c) { return c >= 0x2E80 && c < 0xFE00 && !(c >= 0xAC00 && c < 0xD800) && c != U'、' && c != U'。' && c != U'」'; }

struct Line { std::size_t begin, end; float width; };

struct Setting { // of one text at one size
    Face& own;
    bool evenDigits;
    const std::vector<Piece>& pieces;

    bool IsEvenDigit(char32_t c) const { return evenDigits && c >= U'0' && c <= U'9'; }

    float Step(std::size_t i, std::size_t begin) const
    {
        char32_t c = pieces[i].character;
        if(IsInvisible(c)) return 0;
        if(IsEvenDigit(c)) return float(own.DigitAdvance());
        auto& face = own.For(c);
        char32_t before = i > begin ? pieces[i - 1].character : U' ';
        bool isPair = c != U' ' && before != U' ' && !IsInvisible(before) && !IsEvenDigit(before) && &own.For(before) == &face;
        return float(face.Advance(c)) + (isPair ? face.Closer(before, c) : 0);
    }

    std::vector<Line> Break(float room, bool maySplitWords) const
    {
        struct Chance { std::size_t end = 0, next = 0; float width = 0; }; // where the line may end
        std::vector<Line> lines;
        std::size_t begin = 0;
        Chance chance;
        float width = 0;
        for(std::size_t i = 0; i < pieces.size(); ++i) {
            char32_t c = pieces[i].character;
            if(c == U'\n') {
                lines.push_back({begin, i, width});
                begin = i + 1, width = 0, chance = {};
                continue;
            }
            float step = Step(i, begin);
            bool isFull = room > 0 && width + step > room && c != U' ';
            if(i > begin) {
                if(c == U' ') chance = {i, i + 1, width};
                else if(IsWordByItself(c) || (isFull && maySplitWords && !chance.next)) chance = {i, i, width};
            }
            if(isFull && chance.next) {
                lines.push_back({begin, chance.end, chance.width});
                begin = chance.next, i = begin - 1, width = 0, chance = {};
                continue;
            }
            width += step;
        }
        lines.push_back({begin, pieces.size(), width});
        return lines;
    }
};

}

// ---- The layout

TextLayout::TextLayout(const TextBox& box)
{
    auto& style = TextStyle::Find(box.style);
    std::vector<std::string> targets;
    auto pieces = Read(box.text, box.markup, targets);
    letters = int(pieces.size());

    float scale = Pages::PixelsPerUnit(), styleSize = style.size * UnitsPerPixel * scale;
    float wanted = box.size > 0 ? box.size * scale : styleSize, roomX = box.room.x * scale, roomY = box.room.y * scale;
    int pixels = std::clamp(int(std::lround(wanted)), 1, 400);
    auto face = [&]() -> Face& {
        if(auto found = Face::Find(style.font, pixels)) return *found;
        throw std::runtime_error(fmt::format("the font {} is missing; tools/setup installs it", style.font));
    };

    // ---- As large as it may be
    constexpr int Smallest = 6;
    std::vector<Line> lines;
    float width = 0, height = 0, lineHeight = 0;
    for(;;) {
        bool isSmall = float(pixels) < wanted * 0.75f;
        lines = Setting{face(), style.evenDigits, pieces}.Break(box.fit == TextFit::Wrap ? roomX : 0, isSmall);
        width = 0;
        for(auto& line : lines) width = std::max(width, line.width);
        lineHeight = float(pixels) * style.lineHeight;
        height = lineHeight * float(lines.size());
        bool fits = (roomX <= 0 || width <= roomX) && (roomY <= 0 || lines.size() == 1 || height <= roomY);
        if(fits || box.fit == TextFit::Free || pixels <= Smallest) break;
        float share = roomX > 0 && width > roomX && box.fit == TextFit::Shrink ? roomX / width : 0.94f;
        pixels = std::clamp(int(float(pixels) * share), Smallest, pixels - 1);
    }
    size = {width / scale, height / scale};

    // ---- Its letters, layer by layer
    Setting setting{face(), style.evenDigits, pieces};
    float down = (lineHeight - float(setting.own.height)) / 2 + float(pixels) * 0.07f; // these fonts look centred a little lower
    float layerScale = UnitsPerPixel * scale * std::clamp(float(pixels) / styleSize, 0.4f, 1.5f); // outlines shrink with the words
    auto toUnits = [&](float x, float y) { return Vector2{x / scale, y / scale}; };
    for(auto& layer : style.layers) {
        bool isFace = &layer == &style.layers.back();
        float outline = layer.outline > 0 ? std::max(0.5f, std::round(layer.outline * layerScale * 2) / 2) : 0;
        float top = height / 2, side = (roomX > 0 ? roomX : width) / 2;
        for(auto& line : lines) {
            float pen = std::round(box.align == TextAlign::Left ? -side : box.align == TextAlign::Right ? side - line.width : -line.width / 2);
            for(std::size_t i = line.begin; i < line.end; ++i) {
                auto& piece = pieces[i];
                char32_t c = piece.character;
                auto& from = setting.own.For(c);
                float step = setting.Step(i, line.begin);
                if(c != U' ' && !IsInvisible(c)) {
                    auto& letter = from.Get(c, outline);
                    float before = setting.IsEvenDigit(c) ? std::floor((step - float(from.Advance(c))) / 2) : step - float(from.Advance(c));
                    float left = pen + before + letter.left + std::round(layer.x * layerScale);
                    float upper = std::round(top - down - float(setting.own.ascent - from.ascent)) - letter.top - std::round(layer.y * layerScale);
                    Vector2 corner = toUnits(left, upper - float(letter.height));
                    Colour colour = !isFace ? layer.colour : piece.colour ? *piece.colour : box.colour.value_or(layer.colour);
                    glyphs.push_back({letter.picture, {corner.x, corner.y, float(letter.width) / scale, float(letter.height) / scale}, colour, int(i)});
                }
                if(isFace) {
                    Vector2 corner = toUnits(pen, top - lineHeight);
                    if(carets.size() <= i) carets.resize(i + 1, corner);
                    carets[i] = corner;
                    if(piece.link >= 0) links.push_back({{corner.x, corner.y, step / scale, lineHeight / scale}, targets[std::size_t(piece.link)]});
                }
                pen += step;
            }
            if(isFace && carets.size() <= line.end) carets.resize(line.end + 1, toUnits(pen, top - lineHeight));
            top -= lineHeight;
        }
    }
}

void TextLayout::Fill(Mesh& mesh, const Matrix& place, Colour tint, int shownLetters) const
{
    bool isUpright = place.a == 1 && place.b == 0 && place.c == 0 && place.d == 1; // then it lies on whole pixels
    for(auto& glyph : glyphs) {
        if(shownLetters >= 0 && glyph.letter >= shownLetters) continue;
        Rect where = glyph.where;
        if(isUpright) where.x += place.x, where.y += place.y;
        mesh.AddRect(glyph.picture, where, glyph.picture.place, isUpright ? Matrix() : place, glyph.colour * tint, Effect::None);
    }
}

std::string TextLayout::LinkAt(Vector2 point) const
{
    for(auto& link : links)
        if(link.where.Contains(point)) return link.target;
    return "";
}

Vector2 TextLayout::CaretAt(int letter) const
{
    if(carets.empty()) return {0, -size.y / 2};
    return carets[std::size_t(std::clamp(letter, 0, int(carets.size()) - 1))];
}

}
