#pragma once
#include "engine/Platform.h"

namespace bingo {

// The language that the owl is asked to speak, as an English name: "German (Germany)", "Chinese (Traditional)".
class LocaleProvider {
public:
    static constexpr auto Default = "English (US)";
    static std::string ResolveLocale(const std::string& device); // "de_DE", "zh-Hant-HK"
    // English if no font of the game has the language's letters.
    static std::string ResolveReadableLocale(const std::string& device = engine::Platform::Locale());

    // ---- For the prompts
    static std::string GetResponseLanguageDirective(const std::string& locale);
    static bool IsEnglishLocale(const std::string& locale);
    static bool RequiresGenderNeutralAddressing(const std::string& locale);
    static const char* GetGenderNeutralAddressingDirective();
};

}
