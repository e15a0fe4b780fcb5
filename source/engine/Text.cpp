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

struct Letter {
    Picture picture;
    float left = 0, top = 0; // pixels, from the pen and the line's upper edge
    int width = 0, height = 0;
};

// A font file at one size, with the letters that were needed so far.
class Face {
public:
    Face(const std::string& file, int size) : font(TTF_OpenFont(file.c_str(), size))
    {
        if(!font) throw std::runtime_error(fmt::format("can't open the font {}: {}", file, TTF_GetError()));
        ascent = TTF_FontAscent(font);
        height = TTF_FontHeight(font);
        for(char32_t digit = U'0'; digit <= U'9'; ++digit) digitAdvance = std::max(digitAdvance, Advance(digit));
    }
    ~Face() { TTF_CloseFont(font); }
    bool Has(char32_t c) const { return TTF_GlyphIsProvided32(font, c); }

    int Advance(char32_t c)
    {
        auto [found, isNew] = advances.try_emplace(c, 0);
        if(isNew) TTF_GlyphMetrics32(font, c, nullptr, nullptr, nullptr, nullptr, &found->second);
        return found->second;
    }
    int Kerning(char32_t before, char32_t c)
    {
        auto [found, isNew] = kernings.try_emplace({before, c}, 0);
        if(isNew) found->second = TTF_GetFontKerningSizeGlyphs32(font, before, c);
        return found->second;
    }
    const Letter& Get(char32_t c, int outline)
    {
        if(std::exchange(generation, Pages::Generation()) != Pages::Generation()) letters.clear();
        auto [found, isNew] = letters.try_emplace({c, outline});
        if(isNew) Draw(c, outline, found->second);
        return found->second;
    }

    int ascent = 0, height = 0, digitAdvance = 0;

private:
    void Draw(char32_t c, int outline, Letter& letter)
    {
        int left = 0, right = 0;
        TTF_GlyphMetrics32(font, c, &left, &right, nullptr, nullptr, nullptr);
        Pixels pixels{right - std::min(0, left) + outline * 2, height + outline * 2, {}};
        if(window.IsOpen() && !Render(c, outline, pixels)) return;
        letter.left = float(std::min(0, left) - outline);
        letter.top = float(-outline);
        letter.width = pixels.width, letter.height = pixels.height;
        letter.picture = Pages::Add(pixels, {});
    }

    bool Render(char32_t c, int outline, Pixels& pixels)
    {
        TTF_SetFontOutline(font, outline);
        auto drawn = TTF_RenderGlyph32_Blended(font, c, {255, 255, 255, 255});
        TTF_SetFontOutline(font, 0);
        if(!drawn) return false;
        pixels = {drawn->w, drawn->h, {}};
        for(int y = 0; y < drawn->h; ++y)
            for(int x = 0; x < drawn->w; ++x) {
                std::uint32_t alpha = reinterpret_cast<std::uint32_t*>(static_cast<char*>(drawn->pixels) + y * drawn->pitch)[x] >> 24;
                pixels.colours.push_back(alpha * 0x01010101u);
            }
        SDL_FreeSurface(drawn);
        return true;
    }

    TTF_Font* font;
    std::uint32_t generation = 0;
    std::map<char32_t, int> advances;
    std::map<std::pair<char32_t, char32_t>, int> kernings;
    std::map<std::pair<char32_t, int>, Letter> letters;
};

// Where a system keeps its fonts is its own affair: they are found by the names of their files.
const std::map<std::string, std::string>& FontFiles()
{
    static const auto files = [] {
        static struct Library {
            Library() { if(TTF_Init()) throw std::runtime_error(TTF_GetError()); }
            ~Library() { TTF_Quit(); }
        } library;
        std::map<std::string, std::string> all;
        for(auto& folder : {Resources::Folder() / "fonts", Files::Path("/usr/share/fonts"), Files::Path("/usr/local/share/fonts")}) {
            std::error_code missing;
            for(auto& entry : std::filesystem::recursive_directory_iterator(folder, missing))
                if(auto ending = entry.path().extension(); ending == ".ttf" || ending == ".otf" || ending == ".ttc") all.emplace(entry.path().stem().string(), entry.path().string());
        }
        return all;
    }();
    return files;
}

Face* FindFace(const std::string& font, int size)
{
    auto& files = FontFiles();
    static std::map<std::pair<std::string, int>, std::unique_ptr<Face>> faces;
    auto [found, isNew] = faces.try_emplace({font, size});
    if(isNew) {
        auto file = files.find(font);
        if(file != files.end()) found->second = std::make_unique<Face>(file->second, size);
    }
    return found->second.get();
}

// Names come from all over the world: another font helps out where the style's own has no letter.
Face& FaceFor(const std::string& font, int size, char32_t c)
{
    auto own = FindFace(font, size);
    if(!own) throw std::runtime_error(fmt::format("the font {} is missing; tools/setup installs it", font));
    if(c < 0x80 || own->Has(c)) return *own;
    for(auto other : {"Quicksand-Bold", "DejaVuSans-Bold", "DroidSansFallbackFull", "NotoSansCJK-Bold", "wqy-microhei"})
        if(auto face = FindFace(other, size); face && face->Has(c)) return *face;
    return *own;
}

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

struct Line { std::size_t begin, end; float width; };

struct Setting { // of one text at one size
    const TextStyle& style;
    int size;
    const std::vector<Piece>& pieces;

    float Step(std::size_t i, std::size_t begin) const
    {
        char32_t c = pieces[i].character;
        auto& face = FaceFor(style.font, size, c);
        bool isDigit = c >= U'0' && c <= U'9';
        if(isDigit) return float(style.evenDigits ? face.digitAdvance : face.Advance(c));
        return float(face.Advance(c) + (i > begin ? face.Kerning(pieces[i - 1].character, c) : 0));
    }

    std::vector<Line> Break(float room) const
    {
        std::vector<Line> lines;
        std::size_t begin = 0, space = 0;
        float width = 0, widthAtSpace = 0;
        for(std::size_t i = 0; i < pieces.size(); ++i) {
            if(pieces[i].character == U'\n') {
                lines.push_back({begin, i, width});
                begin = i + 1, space = 0, width = 0;
                continue;
            }
            if(pieces[i].character == U' ') space = i, widthAtSpace = width;
            width += Step(i, begin);
            if(room <= 0 || width <= room || space <= begin) continue;
            lines.push_back({begin, space, widthAtSpace});
            begin = space + 1, i = space, width = 0, space = 0;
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

    float scale = Pages::PixelsPerUnit(), wanted = (box.size > 0 ? box.size : style.size * UnitsPerPixel) * scale;
    float roomX = box.room.x * scale, roomY = box.room.y * scale;
    std::vector<Line> lines;
    float width = 0, height = 0, lineHeight = 0;
    int pixels = std::max(1, int(std::lround(wanted)));
    for(;;) {
        lines = Setting{style, pixels, pieces}.Break(box.fit == TextFit::Wrap ? roomX : 0);
        width = 0;
        for(auto& line : lines) width = std::max(width, line.width);
        lineHeight = float(pixels) * style.lineHeight;
        height = lineHeight * float(lines.size());
        bool fits = (roomX <= 0 || width <= roomX) && (roomY <= 0 || lines.size() == 1 || height <= roomY);
        if(fits || box.fit == TextFit::Free || pixels <= 6) break;
        float share = roomX > 0 && width > roomX && box.fit == TextFit::Shrink ? roomX / width : 0.94f;
        pixels = std::clamp(int(float(pixels) * share), 6, pixels - 1);
    }
    size = {width / scale, height / scale};

    auto& first = FaceFor(style.font, pixels, U'x');
    float down = (lineHeight - float(first.height)) / 2 + float(pixels) * 0.07f; // these fonts look centred a little lower
    float drawnShare = float(pixels) / (style.size * UnitsPerPixel * scale); // outlines shrink with the words
    auto toUnits = [&](float x, float y) { return Vector2{x / scale, y / scale}; };

    for(auto& layer : style.layers) {
        bool isFace = &layer == &style.layers.back();
        float layerScale = UnitsPerPixel * scale * std::clamp(drawnShare, 0.4f, 1.5f);
        int outline = layer.outline > 0 ? std::max(1, int(std::lround(layer.outline * layerScale))) : 0;
        float top = height / 2;
        for(auto& line : lines) {
            float start = box.align == TextAlign::Centre ? -line.width / 2 : (box.align == TextAlign::Left ? -1 : 1) * (roomX > 0 ? roomX : width) / 2 - (box.align == TextAlign::Right ? line.width : 0);
            float pen = std::round(start);
            for(std::size_t i = line.begin; i < line.end; ++i) {
                auto& piece = pieces[i];
                auto& face = FaceFor(style.font, pixels, piece.character);
                float step = Setting{style, pixels, pieces}.Step(i, line.begin);
                auto& letter = face.Get(piece.character, outline);
                float centring = style.evenDigits && piece.character >= U'0' && piece.character <= U'9' ? float((face.digitAdvance - face.Advance(piece.character)) / 2) : 0;
                if(letter.picture && piece.character != U' ') {
                    float left = pen + centring + letter.left + std::round(layer.x * layerScale);
                    float upper = std::round(top - down - float(first.ascent - face.ascent)) - letter.top - std::round(layer.y * layerScale);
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
    for(auto& glyph : glyphs)
        if(shownLetters < 0 || glyph.letter < shownLetters) mesh.AddRect(glyph.picture, glyph.where, glyph.picture.place, place, glyph.colour * tint, Effect::None);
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
