/*
 * Turns a PromptResult into one event when the message is shown and another when it is answered or
 * times out. Both begin with BaseParameters, so that they agree on scenario, feature, variant and
 * entry point, and both leave through Send, which adds what was known about the prompt.
 * LogMessageShown also raises the stored count of an offer, so it has to run once for each
 * showing.
 */
#include "companion/language/CompanionAnalytics.h"
#include "analytics/Analytic.h"
#include "companion/language/PromptResponse.h"
#include "engine/Format.h"

// The events about the owl's messages. They also tell whether the model kept to the form that the prompt had asked for.
namespace bingo {

using engine::Trimmed;

namespace {

constexpr std::size_t LongestValue = 254, Phrases = 3;

// Trims before it cuts, so that leading spaces don't use up the limit, which is counted in UTF-16
// units.
std::string Cleaned(std::string_view text) { return std::string(engine::Utf16Start(Trimmed(text), LongestValue)); }

// Expects the scenario in lower case. An offer's variant comes first, then an exact name, then the
// prefix: the magic ball scenario about being out of balls has its own variant, the others with
// that prefix give in_round.
std::string VariantOf(const PromptResult& result, const std::string& scenario)
{
    if(result.offerVariant) return CompanionAnalytics::ToAnalyticsVariant(*result.offerVariant);
    static const std::map<std::string, const char*> Others{{"postroundrecap", "recap"}, {"lobbygreeting", "greeting"},
        {"offerfollowup", "offer_followup"}, {"inroundnudge.magicball.outofballs", "out_of_balls"}};
    if(auto other = Others.find(scenario); other != Others.end()) return other->second;
    return scenario.starts_with("inroundnudge.magicball") ? "in_round" : "message";
}

std::string EntryPointOf(const std::string& scenario)
{
    // An offer followup has no postround prefix but is said after a round, so it is named here.
    if(scenario.starts_with("postround") || scenario == "offerfollowup") return "post_round";
    return scenario.starts_with("inround") ? "in_round" : scenario.starts_with("lobby") ? "lobby" : "unknown";
}

EventParameters BaseParameters(const PromptResult& result)
{
    // The event keeps the spelling of the name, while the comparisons use the lower-case copy.
    // "LobbyGreeting" is sent as it is and gives the variant greeting and the entry point lobby.
    std::string name(Trimmed(result.scenario)), scenario = engine::LowerCase(name);
    bool isMagicBall = !result.offerFeature && scenario.starts_with("inroundnudge.magicball");
    return {{"scenario", name.empty() ? "unknown" : name},
        {"feature", isMagicBall ? "MagicBall" : CompanionAnalytics::ToAnalyticsFeature(result.offerFeature)},
        {"variant", VariantOf(result, scenario)}, {"entry_point", EntryPointOf(scenario)}};
}

void AddText(EventParameters& parameters, const std::string& name, std::string_view value)
{
    if(auto text = Cleaned(value); !text.empty()) parameters[name] = text;
}

// As many as the prompt has numbered: "1) … 2) …"
int CountPromised(const boost::json::object& context)
{
    auto hint = context.if_contains("prompt_structure_hint");
    if(!hint || !hint->is_string()) return 0;
    int count = 0;
    // Looks for each digit once: "1) greet 2) ask" gives 2.
    for(char digit = '1'; digit <= '9'; ++digit) count += hint->as_string().find(std::string{digit, ')'}) != boost::json::string::npos;
    return count;
}

// The context is added last and never replaces a parameter.
void Send(const char* name, EventParameters parameters, const PromptResult& result)
{
    for(auto& [key, value] : result.analyticsContext) {
        if(parameters.contains(key) || Trimmed(key).empty() || value.is_null()) continue;
        // Texts of the context get the same trimming and limit as the others; numbers pass
        // unchanged.
        if(value.is_string()) AddText(parameters, std::string(key), value.as_string());
        else parameters[key] = value;
    }
    Analytic::SendEvent(name, parameters);
}

}

void CompanionAnalytics::LogMessageShown(const PromptResult& result)
{
    auto parameters = BaseParameters(result);
    // An index of 0 means that this variant isn't counted, and the parameter is left out.
    if(result.offerFeature && result.offerVariant)
        if(int index = GetNextOfferShowIndexOrZero(*result.offerFeature, *result.offerVariant)) parameters["offer_show_index"] = index;

    // The array has a fixed size, so phrases[2] can be read below even if the message has one
    // line. Missing phrases stay empty and aren't sent.
    std::array<std::string, Phrases> phrases;
    for(std::size_t i = 0; i < std::min(Phrases, result.dialogLines.size()); ++i) phrases[i] = Trimmed(result.dialogLines[i].text);
    if(result.dialogLines.empty()) phrases[0] = Trimmed(result.speechText);
    for(std::size_t i = 0; i < Phrases; ++i) AddText(parameters, fmt::format("phrase_{}", i + 1), phrases[i]);
    // Reads the hint from the result itself, before Send shortens it. Without dialog lines a
    // spoken text counts as one phrase. The received count covers all lines, not just the three
    // that are sent.
    int promised = CountPromised(result.analyticsContext), received = result.dialogLines.empty() ? !phrases[0].empty()
        : int(result.dialogLines.size());
    parameters["response_phrase_count_expected"] = promised;
    parameters["response_phrase_count_actual"] = received;
    // Three promised and two received give 0. Without a numbered hint nothing was promised, and
    // the result is 1.
    parameters["response_contract_ok"] = int(promised == 0 || promised == received);

    // Sends the first line after a yes and after a no. The flag is sent in both cases, the text
    // only if there is one.
    for(bool isAccept : {true, false}) {
        auto lines = LinesAfterAnswer(result.followups, isAccept, result.emotion);
        auto reply = lines.empty() ? "" : Cleaned(lines.front().text);
        auto name = isAccept ? "accept" : "decline";
        AddText(parameters, fmt::format("reply_{}", name), reply);
        parameters[fmt::format("response_has_followup_{}", name)] = int(!reply.empty());
    }

    bool isPurchase = result.offerVariant == OfferVariant::PurchaseOffer, saysSo = false;
    // Looks at the first two buttons. "Buy now" makes saysSo true, "Sure" doesn't.
    for(std::size_t i = 0; i < std::min<std::size_t>(2, result.quickReplies.size()); ++i) {
        AddText(parameters, fmt::format("cta_label_{}", i + 1), result.quickReplies[i]);
        auto label = engine::LowerCase(result.quickReplies[i]);
        saysSo |= label.find("buy") != std::string::npos || label.find("purchase") != std::string::npos;
    }
    parameters["store_transition_expected"] = int(isPurchase);
    // The test for an empty first phrase is needed, as two empty phrases would count as equal. The
    // quality flags are sent only when they apply.
    if(!phrases[0].empty() && engine::LowerCase(phrases[0]) == engine::LowerCase(phrases[2])) parameters["quality_flag_phrase_dup_1_3"] = 1;
    if(isPurchase && !saysSo) parameters["quality_flag_purchase_cta_not_explicit"] = 1;
    Send("companion_message_shown", parameters, result);
}

// A timeout gives the value none and the source system. Of the answers, Accepted gives yes and any
// other outcome no.
void CompanionAnalytics::LogMessageResponse(const PromptResult& result, CompanionChoiceOutcome outcome)
{
    auto parameters = BaseParameters(result);
    bool hasAnswer = outcome != CompanionChoiceOutcome::Timeout;
    parameters["response_type"] = hasAnswer ? "quick_reply" : "timeout";
    parameters["response_value"] = !hasAnswer ? "none" : outcome == CompanionChoiceOutcome::Accepted ? "yes" : "no";
    parameters["source"] = hasAnswer ? "button" : "system";
    Send("companion_message_response", parameters, result);
}

}
