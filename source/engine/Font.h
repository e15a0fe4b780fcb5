#pragma once
#include "engine/Drawing.h"
#include <SDL2/SDL_ttf.h>

namespace engine {

struct Letter {
    Picture picture;
    float left = 0, top = 0; // pixels, from the pen and the line's upper edge
    int width = 0, height = 0;
};

// A font at one size, with the letters that were needed so far. All measures are pixels.
class Font {
public:
    static Font* Find(const std::string& name, int size); // none when the machine hasn't got it
    Font& For(char32_t c); // this font, or another one that has the letter: names come from all over the world

    bool Has(char32_t c) const;
    int Ascent() const { return ascent; }
    int Height() const { return height; }
    int Advance(char32_t c);
    int DigitAdvance();                      // the widest digit's
    float Closer(char32_t before, char32_t c); // kerning in pixels; below 0 the two letters move closer
    const Letter& Get(char32_t c, float outline); // an outline in pixels, in steps of one half

    Font(const std::string& file, int size);
    ~Font();

private:
    class Kerning;
    void Draw(char32_t c, float outline, Letter& letter);
    void Add(char32_t c, int outline, int inside, std::uint32_t alpha, Pixels& pixels);

    TTF_Font* font;
    int size, ascent, height, digitAdvance = 0;
    Kerning* kerning;
    std::unordered_map<char32_t, Font*> helpers;
    std::unordered_map<char32_t, int> advances;
    std::map<std::pair<char32_t, float>, Letter> letters;
};

}
