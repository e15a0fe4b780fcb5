#include "engine/Font.h"
#include "engine/Atlas.h"
#include "engine/Resources.h"
#include "engine/Text.h"
#include "engine/Window.h"
#include <boost/interprocess/file_mapping.hpp>
#include <boost/interprocess/mapped_region.hpp>

namespace engine {

namespace {

constexpr const char* Helpers[] = {"Quicksand-Bold", "DejaVuSans-Bold", "DejaVuSans", "NotoSansCJK-Bold", "NotoSansCJK-Regular",
    "DroidSansFallbackFull",
    "wqy-microhei", "wqy-zenhei"};

// Each system keeps its fonts somewhere else, so they are found by the names of their files.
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

// A font's file is mapped into memory, once for all sizes: reading a letter jumps about
// in it, and only the used parts take room.
TTF_Font* Open(const std::string& file, int size)
{
    using namespace boost::interprocess;
    static std::map<std::string, mapped_region> files;
    auto found = files.find(file);
    if(found == files.end()) found = files.emplace(file, mapped_region(file_mapping(file.c_str(), read_only), read_only)).first;
    auto content = SDL_RWFromConstMem(found->second.get_address(), int(found->second.get_size()));
    if(auto font = TTF_OpenFontRW(content, 1, size)) return font;
    throw std::runtime_error(fmt::format("can't open the font {}: {}", file, TTF_GetError()));
}

}

// ---- Two letters side by side

// How much closer two letters stand, as a share of the font's size. It is measured on whole words, since only in
// these the library applies the font's kerning.
class Font::Kerning {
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

    float Width(const std::u32string& word)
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

float Font::Closer(char32_t before, char32_t c) { return std::round(kerning->Between(before, c) * float(size)); }

// ---- Fonts

Font::Font(const std::string& file, int size)
    : font(Open(file, size)), size(size), ascent(TTF_FontAscent(font)), height(TTF_FontHeight(font))
{
    static std::map<std::string, Kerning> all;
    kerning = &all.try_emplace(file, file).first->second;
}

Font::~Font() { TTF_CloseFont(font); }

Font* Font::Find(const std::string& name, int size)
{
    static struct Library {
        Library() { if(TTF_Init()) throw std::runtime_error(TTF_GetError()); }
        ~Library() { TTF_Quit(); }
    } library;
    static std::map<std::pair<std::string, int>, std::unique_ptr<Font>> fonts;
    auto [found, isNew] = fonts.try_emplace({name, size});
    if(auto file = isNew ? FontFile(name) : nullptr) found->second = std::make_unique<Font>(*file, size);
    return found->second.get();
}

bool Font::Has(char32_t c) const { return TTF_GlyphIsProvided32(font, c); }

Font& Font::For(char32_t c)
{
    if(c < 0x80) return *this;
    auto [found, isNew] = helpers.try_emplace(c, this);
    if(!isNew || Has(c)) return *found->second;
    for(auto name : Helpers)
        if(auto other = Find(name, size); other && other->Has(c)) return *(found->second = other);
    return *this;
}

int Font::Advance(char32_t c)
{
    auto [found, isNew] = advances.try_emplace(c, 0);
    if(isNew) TTF_GlyphMetrics32(font, c, nullptr, nullptr, nullptr, nullptr, &found->second);
    return found->second;
}

int Font::DigitAdvance()
{
    if(digitAdvance == 0)
        for(char32_t digit = U'0'; digit <= U'9'; ++digit) digitAdvance = std::max(digitAdvance, Advance(digit));
    return digitAdvance;
}

// ---- Letters

const Letter& Font::Get(char32_t c, float outline)
{
    auto& letter = letters[{c, outline}];
    if(!Pages::Keep(letter.picture)) Draw(c, outline, letter);
    return letter;
}

void Font::Draw(char32_t c, float outline, Letter& letter)
{
    int left = 0, right = 0, room = int(std::ceil(outline)), whole = int(outline);
    TTF_GlyphMetrics32(font, c, &left, &right, nullptr, nullptr, nullptr);
    left = std::min(0, left);
    Pixels pixels{std::max(1, right - left) + room * 2, height + room * 2, {}};
    if(window.IsOpen()) {
        Pages::TakeTime(20'000);
        if(room > whole) Add(c, room, 0, 128, pixels);
        if(whole > 0) Add(c, whole, room - whole, 255, pixels);
        Add(c, 0, room, 255, pixels); // the outline alone is hollow
    }
    letter = {Pages::Add(pixels, {}), float(left - room), float(-room), pixels.width, pixels.height};
}

void Font::Add(char32_t c, int outline, int inside, std::uint32_t alpha, Pixels& pixels)
{
    TTF_SetFontOutline(font, outline);
    auto drawn = TTF_RenderGlyph32_Blended(font, c, {255, 255, 255, 255});
    TTF_SetFontOutline(font, 0);
    if(!drawn) return;
    if(pixels.colours.empty()) {
        pixels.width = drawn->w, pixels.height = drawn->h;
        pixels.colours.resize(std::size_t(drawn->w * drawn->h));
    }
    for(int y = 0; y < std::min(drawn->h, pixels.height - inside); ++y) {
        auto from = reinterpret_cast<const std::uint32_t*>(static_cast<char*>(drawn->pixels) + y * drawn->pitch);
        auto to = &pixels.colours[std::size_t((y + inside) * pixels.width + inside)];
        for(int x = 0; x < std::min(drawn->w, pixels.width - inside); ++x) {
            std::uint32_t added = (from[x] >> 24) * alpha / 255, there = to[x] >> 24;
            to[x] = (added + there - added * there / 255) * 0x01010101u;
        }
    }
    SDL_FreeSurface(drawn);
}

}
