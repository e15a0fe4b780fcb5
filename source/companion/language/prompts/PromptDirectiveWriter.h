#pragma once
#include "companion/language/prompts/PromptBuilders.h"

namespace bingo {

// Collects the lines of a prompt. Facts come at the end of the user part.
class PromptDirectiveWriter {
public:
    using Directives = std::initializer_list<std::pair<std::string_view, std::string>>; // directives without a value are left out

    explicit PromptDirectiveWriter(const ScenarioContext& context) : context(context) {}
    void AddSystemDirectives(Directives directives) { Add(prompt.systemPrompt, directives); }
    void AddUserDirectives(Directives directives) { Add(prompt.userPrompt, directives); }
    void AddContextFact(std::string_view name, int value) { facts += fmt::format("\nCONTEXT_FACT={}={}", name, value); }
    void AddContextFact(std::string_view fact) { facts += fmt::format("\nCONTEXT_FACT={}", fact); }
    PromptRequestDTO Build() const { return {prompt.systemPrompt, prompt.userPrompt + facts}; }

    // ---- Lines that several prompts share
    void AddRole(); // who the owl is, and which language it speaks
    void AddOutputWrapper();
    std::string PreviousUtterances() const; // on one line

private:
    static void Add(std::string& part, Directives directives);

    const ScenarioContext& context;
    PromptRequestDTO prompt;
    std::string facts;
};

}
