/*
 * Appends directives to a part of the prompt and supplies the lines about role, language and
 * answer format that several prompts share.
 */
#include "companion/language/prompts/PromptDirectiveWriter.h"

namespace bingo {

void PromptDirectiveWriter::Add(std::string& part, Directives directives)
{
    // The line break goes before a directive, not after it: A=1, an empty B and C=2 give two
    // lines, with no blank one between or after them.
    for(auto& [key, value] : directives)
        if(!value.empty()) part += fmt::format("{}{}={}", part.empty() ? "" : "\n", key, value);
}

void PromptDirectiveWriter::AddRole()
{
    AddSystemDirectives({
        {"ROLE", "Warm supportive magical owl bingo companion, playful and reliable, sounds like a caring friend."},
        {"RESPONSE_LANGUAGE", LocaleProvider::GetResponseLanguageDirective(context.locale)},
        {"GENDER_NEUTRAL_ADDRESSING", LocaleProvider::RequiresGenderNeutralAddressing(context.locale)
            ? LocaleProvider::GetGenderNeutralAddressingDirective() : ""},
    });
}

void PromptDirectiveWriter::AddOutputWrapper()
{
    AddSystemDirectives({{"OUTPUT_WRAPPER", R"(Return only this valid JSON wrapper: {"PROMPT_RESPONSE": <payload>}. No markdown or text outside the JSON.)"}});
}

std::string PromptDirectiveWriter::PreviousUtterances() const
{
    auto lines = fmt::format("{}", fmt::join(context.previousUtterances, " | "));
    // A break inside an utterance would otherwise split the directive that carries it.
    std::ranges::replace(lines, '\n', ' ');
    return lines;
}

}
