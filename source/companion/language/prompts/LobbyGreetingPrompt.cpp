/*
 * Builds the request for the companion's greeting in the lobby. Whether this session has had its
 * greeting picks between a hello and a continuation; the other directives are fixed text or values
 * taken from the context. The writer gets the role and output wrapper first, then system and user
 * directives, and is built at the end.
 */
#include "companion/language/prompts/PromptDirectiveWriter.h"
#include "engine/Format.h"

namespace bingo {

PromptRequestDTO BuildLobbyGreetingPrompt(const ScenarioContext& context)
{
    // DIALOGUE_MODE and SESSION_STATE both come from this flag, so the system and the user
    // directives can't disagree about the hello.
    bool isFirst = !context.sessionGreetingDone;
    // Keeps the player's name on one line within its directive. The parameter is a copy, so the
    // context stays untouched. Each break becomes one space: "Ann\r\nLee" turns into "Ann  Lee"
    // with two spaces.
    auto onOneLine = [](std::string text) {
        std::ranges::replace_if(text, [](char c) { return c == '\n' || c == '\r'; }, ' ');
        return std::string(engine::Trimmed(text));
    };
    PromptDirectiveWriter prompt(context);
    prompt.AddRole();
    prompt.AddOutputWrapper();
    prompt.AddSystemDirectives({
        {"OUTPUT_FORMAT", "Return JSON under PROMPT_RESPONSE with speech_text, ui.quick_replies[], followups[]"},
        {"VOICE_STYLE", "TTS friendly plain text, no emojis or special symbols"},
        {"DIALOGUE_MODE", isFirst ? "FirstGreeting; start with a warm hello" : "Continuation; avoid repeating greetings"},
    });
    prompt.AddUserDirectives({
        {"OUTPUT_LANGUAGE", context.locale},
        {"GOAL", "Welcome the player to the lobby and spark excitement to play"},
        {"STYLE", "Two short connected sentences, upbeat, friendly"},
        {"CALL_TO_ACTION", "End with a single inviting question about mood or readiness"},
        {"LEXICON_GUIDE", "Use natural, modern wording without slang or baby talk"},
        {"PLAYER_NAME", onOneLine(context.playerContext.displayName)},
        {"SESSION_STATE", isFirst ? "First greeting this session; include a hello" : "Player already greeted this session; keep continuity"},
        {"CONTEXT_BLOCK", "SESSION=lobby"},
        {"PREVIOUS_ASSISTANT_LINES", prompt.PreviousUtterances()},
        {"ROLE", "Warm bingo companion"},
        {"VOICE_STYLE", "Childlike 10-12 y/o friend"},
        {"FORMAT", "Short friendly greeting, two sentences max"},
        {"CTA", "End with one question about mood or readiness"},
        {"NO_GREETINGS_IF_SESSION_DONE", "1"},
        {"CTA_BUTTONS", "[]"},
        {"FOLLOWUP_POLICY", "No followups"},
    });
    return prompt.Build();
}

}
