/*
 * Turns raw text into one tidy line: blanks and punctuation are settled character by character,
 * then the first letter is raised. A cheerful or excited line in an English locale may, by chance,
 * get an interjection in front, unless it already holds an exclamation mark.
 */
#include "companion/language/TextComposer.h"
#include "companion/language/LocaleProvider.h"
#include "core/MathUtility.h"
#include "engine/Format.h"

namespace bingo {

// One blank between words, none before a punctuation mark, and one after it if a word follows.
std::string TextComposer::Compose(std::string_view raw, std::string_view tone, const std::string& locale)
{
    std::string text;
    for(char c : engine::Trimmed(raw)) {
        bool isBlank = std::isspace(static_cast<unsigned char>(c)), isEnd = std::string_view("?!.,").find(c) != std::string_view::npos;
        if(isEnd) while(text.ends_with(' ')) text.pop_back();
        if(isBlank && text.ends_with(' ')) continue;
        bool isWord = static_cast<unsigned char>(c) >= 0x80 || std::isalpha(static_cast<unsigned char>(c));
        // The full stop is not in this set, so "a.b" stays whole, and digits are not words, so
        // "1,000" does too. "Hi !you" becomes "Hi! you".
        if(isWord && !text.empty() && std::string_view("?!,").find(text.back()) != std::string_view::npos) text += ' ';
        text += isBlank ? ' ' : c;
    }
    if(text.empty()) return text;
    auto first = engine::Utf16Start(text, 1);
    text = engine::UpperCase(first) + text.substr(first.size());

    static constexpr const char* Interjections[] = {"Great!", "Wow!", "Excellent!", "How about that!"};
    bool isExcited = (tone == "cheerful" || tone == "excited") && text.find('!') == std::string::npos && LocaleProvider::IsEnglishLocale(locale);
    return isExcited && MathUtility::GetRandom(1, 3) == 1 ? fmt::format("{} {}", MathUtility::SelectRandomValue(Interjections), text) : text;
}

}
