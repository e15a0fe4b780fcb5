/*
 * Turns a device's locale code into the English name of a language, and builds the parts of a
 * prompt that depend on that name. ResolveReadableLocale starts from ResolveLocale and falls back
 * to Default if the letters can't be drawn. The prompt helpers take the resulting name, not the
 * code, and compare its start without regard to case. No state is kept between calls.
 */
#include "companion/language/LocaleProvider.h"
#include "engine/Font.h"
#include "engine/Format.h"
#include "engine/Text.h"
#include "model/CountryCodes.h"

namespace bingo {

namespace {

struct Language { const char *code, *name; };
// The codes must be in lower case, because ResolveLocale looks them up with a lower-cased code.
// OwnLetters and GenderedLanguages match the start of these names, so a name that changes here
// must change there too.
constexpr Language Languages[] = {
    {"bg", "Bulgarian"}, {"ca", "Catalan"}, {"cs", "Czech"}, {"da", "Danish"}, {"de", "German"}, {"el", "Greek"}, {"en", "English"},
    {"es", "Spanish"}, {"et", "Estonian"}, {"fi", "Finnish"}, {"fr", "French"}, {"hr", "Croatian"}, {"hu", "Hungarian"}, {"id", "Indonesian"},
    {"it", "Italian"}, {"ja", "Japanese"}, {"ko", "Korean"}, {"lt", "Lithuanian"}, {"lv", "Latvian"}, {"ms", "Malay"}, {"nb", "Norwegian"},
    {"nl", "Dutch"}, {"nn", "Norwegian"}, {"no", "Norwegian"}, {"pl", "Polish"}, {"pt", "Portuguese"}, {"ro", "Romanian"}, {"ru", "Russian"},
    {"sk", "Slovak"}, {"sl", "Slovenian"}, {"sr", "Croatian"}, {"sv", "Swedish"}, {"th", "Thai"}, {"tr", "Turkish"}, {"uk", "Ukrainian"},
    {"vi", "Vietnamese"}, {"zh", "Chinese"},
};

// Languages that need a font of their own, with one letter to test for it.
constexpr std::pair<const char*, char32_t> OwnLetters[] = {{"Chinese", U'中'}, {"Japanese", U'あ'}, {"Korean", U'한'}, {"Thai", U'ไ'}};

// In these languages a sentence may tell the gender of the speaker or the listener.
constexpr const char* GenderedLanguages[] = {
    "spanish", "portuguese", "french", "italian", "catalan", "polish", "czech", "slovak", "slovenian", "croatian", "hungarian",
    "romanian", "bulgarian", "greek", "lithuanian", "latvian", "estonian", "irish", "maltese", "ukrainian", "russian",
};

}

std::string LocaleProvider::ResolveLocale(const std::string& device)
{
    auto locale = engine::LowerCase(device);
    // With one separator "de_DE" and "de-DE" both become "de-de", and the searches below need to
    // know only the hyphen.
    std::ranges::replace(locale, '_', '-');
    auto language = std::ranges::find(Languages, locale.substr(0, locale.find('-')), &Language::code);
    if(language == std::end(Languages)) return Default;
    auto isOneOf = [&](std::initializer_list<const char*> starts) {
        return std::ranges::any_of(starts, [&](auto start) { return locale.starts_with(start); });
    };
    // The script is tested before the region: "zh-hant-hk" would otherwise be named after its last
    // part, "hk".
    if(isOneOf({"zh-hant", "zh-tw", "zh-hk", "zh-mo"})) return "Chinese (Traditional)";
    if(isOneOf({"zh-hans", "zh-cn", "zh-sg"})) return "Chinese (Simplified)";

    // The last part is taken as the country, so a script in the middle is passed over:
    // "sr-latn-rs" looks up "RS". A code without a hyphen has no country, and "de" gives just
    // "German".
    auto region = locale.rfind('-');
    auto country = region == std::string::npos ? "" : CountryCodes::NameOf(engine::UpperCase(locale.substr(region + 1)));
    if(!country.empty()) return fmt::format("{} ({})", language->name, country);
    // Plain "en" gets the full Default name instead of "English".
    return isOneOf({"en", "zh"}) ? Default : language->name;
}

std::string LocaleProvider::ResolveReadableLocale(const std::string& device)
{
    auto locale = ResolveLocale(device);
    auto& style = engine::TextStyle::Find("paper");
    auto font = engine::Font::Find(style.font, int(style.size));
    // The start of the name is compared, so "Chinese" covers both the traditional and the
    // simplified form. A font that isn't found counts like one without the letter.
    for(auto [language, letter] : OwnLetters)
        if(locale.starts_with(language) && !(font && font->For(letter).Has(letter))) return Default;
    return locale;
}

std::string LocaleProvider::GetResponseLanguageDirective(const std::string& locale)
{
    // English gets no sentence about address. The text begins with a space because it is joined
    // directly to the directive's last sentence.
    auto address = IsEnglishLocale(locale) ? ""
        : " If the target language distinguishes formal and informal address, use a warm casual second-person singular tone. Avoid formal honorific "
          "or polite plural forms unless explicitly requested.";
    return fmt::format("Produce {} utterances only. Interpret all wording in the context of a Bingo game and preserve the game meaning of "
        "Bingo terms (for example, call/calls means announced bingo numbers or balls, never phone calls). Write directly in the target "
        "language using natural game-localized phrasing. Avoid literal word-for-word translation and rigid dictionary wording.{}", locale, address);
}

bool LocaleProvider::IsEnglishLocale(const std::string& locale) { return engine::LowerCase(locale).starts_with("english"); }

bool LocaleProvider::RequiresGenderNeutralAddressing(const std::string& locale)
{
    // "Spanish (Mexico)" matches "spanish": the country in brackets doesn't matter.
    return std::ranges::any_of(GenderedLanguages, [name = engine::LowerCase(locale)](auto language) { return name.starts_with(language); });
}

const char* LocaleProvider::GetGenderNeutralAddressingDirective()
{
    return "Keep player address warm and gender-neutral where natural, without formal honorific forms. In STRUCTURE_HINT realization, companion "
        "self-reference must use grammatical agreement that matches the target-language word for 'owl'.";
}

}
