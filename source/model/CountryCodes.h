#pragma once
#include "engine/Object.h"

namespace engine { class Sprite; }

namespace bingo {

struct Country {
    std::string Code; // two letters
    std::string Name;
    bool operator==(const Country&) const = default;
};

// The countries that a player can call his own.
class CountryCodes {
public:
    static constexpr auto Unknown = "00"; // he hasn't said
    static const std::vector<Country>& Countries();
    static bool IsSupported(const std::string& code);
    static std::string NameOf(const std::string& code); // none of one that isn't supported
};

namespace FlagSpriteHelper {
void Apply(engine::Ref<engine::Sprite> sprite, const std::string& countryCode); // a neutral flag when there is none of it
}

}
