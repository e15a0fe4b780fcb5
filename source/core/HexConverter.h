#pragma once
#include "engine/Type.h"

namespace bingo {

// Colours as the configuration writes them: "#ff8000".
class HexConverter {
public:
    static std::string ColorToHex(engine::Colour colour) { return engine::TextOf(colour).substr(0, 7); }
    static engine::Colour HexToColor(std::string text) // black when it is none
    {
        std::erase(text, '#');
        return engine::ColourFromText("#" + text.substr(0, 6)).value_or(engine::Colour{0, 0, 0});
    }
};

}
