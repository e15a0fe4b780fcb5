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
    static constexpr auto Unknown = "00"; // the player hasn't chosen one
    static const std::vector<Country>& Countries();
    static bool IsSupported(const std::string& code);
    static std::string NameOf(const std::string& code); // empty for an unsupported one
};

namespace FlagSpriteHelper {
void Apply(engine::Ref<engine::Sprite> sprite, const std::string& countryCode); // a neutral flag for a country without one
}

}
