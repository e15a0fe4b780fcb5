/*
 * Logs a plan twice: first as JSON with its lines at full length, then as a summary with counts
 * and shortened previews. The Write overloads share the helpers: JsonOf builds the common fields
 * and adds the lines and answers, Previews limits how much of each list is shown. Trial and
 * purchase data appear only in the summary, so the JSON alone doesn't tell the whole plan.
 */
#include "companion/CompanionPlanLog.h"
#include "companion/language/CompanionAnalytics.h"
#include "engine/Format.h"
#include "engine/Json.h"

namespace bingo::CompanionPlanLog {

namespace {

using Lines = std::vector<CompanionDialogLine>;
constexpr std::size_t MostPreLines = 5, MostPostLines = 3, LongestLine = 120, LongestChoice = 80;

// The limit counts UTF-16 units after trimming, and the dots come on top: with a limit of 80, a
// text of 81 units becomes its first 80 and "...".
std::string Preview(const std::string& text, std::size_t longest)
{
    auto trimmed = Trimmed(text);
    return Utf16Length(trimmed) > longest ? std::string(Utf16Start(trimmed, longest)) + "..." : std::string(trimmed);
}

// Entries beyond the limit are only counted: seven lines with a limit of five give pre[0] to
// pre[4] and then preMore=2.
std::string Previews(const char* label, const Lines& lines, std::size_t most)
{
    std::string text;
    for(std::size_t i = 0; i < std::min(most, lines.size()); ++i)
        text += fmt::format(" | {}[{}]={}:'{}'", label, i, lines[i].emotion, Preview(lines[i].text, LongestLine));
    return lines.size() > most ? text + fmt::format(" | {}More={}", label, lines.size() - most) : text;
}

std::string Previews(const CompanionQuestion& plan)
{
    auto text = Previews("pre", plan.PreLines, MostPreLines);
    // The labels ACCEPT and DECLINE fit only a pair, yes first. With another number of choices
    // their words are left out here, but Counts still gives the number.
    if(plan.Choices.size() == 2)
        text += fmt::format(" | choices[0]=ACCEPT:'{}' choices[1]=DECLINE:'{}'", Preview(plan.Choices[0], LongestChoice),
            Preview(plan.Choices[1], LongestChoice));
    return text + Previews("postA", plan.PostLinesAccept, MostPostLines) + Previews("postD", plan.PostLinesDecline, MostPostLines);
}

std::string Counts(const CompanionQuestion& plan)
{
    return fmt::format("choices={} postA={} postD={}", plan.Choices.size(), plan.PostLinesAccept.size(), plan.PostLinesDecline.size());
}

boost::json::array JsonOf(const Lines& lines)
{
    boost::json::array all;
    for(auto& line : lines) all.push_back({{"text", line.text}, {"emotion", line.emotion}});
    return all;
}

boost::json::object JsonOf(const CompanionPlan& plan)
{
    boost::json::object json{{"RequestId", plan.RequestId}, {"Scenario", plan.Scenario}};
    // The key is missing when the plan has no override, which tells that apart from an override of
    // 0.
    if(plan.MessageLingerSecondsOverride) json["MessageLingerSecondsOverride"] = *plan.MessageLingerSecondsOverride;
    return json;
}

std::string JsonOf(const CompanionQuestion& plan)
{
    // The cast picks the overload for the common fields. Without it the call would resolve to this
    // same function.
    auto json = JsonOf(static_cast<const CompanionPlan&>(plan));
    json["PreLines"] = JsonOf(plan.PreLines);
    json["Choices"] = boost::json::array(plan.Choices.begin(), plan.Choices.end());
    json["PostLinesAccept"] = JsonOf(plan.PostLinesAccept);
    json["PostLinesDecline"] = JsonOf(plan.PostLinesDecline);
    return boost::json::serialize(json);
}

}

void Write(const CompanionMessagePlan& plan, const std::string& uiType)
{
    auto json = JsonOf(static_cast<const CompanionPlan&>(plan));
    json["Lines"] = JsonOf(plan.Lines);
    LogInfo("UI_PLAN_JSON phase=message uiType={} json={}", uiType, boost::json::serialize(json));
    LogInfo("UI_PLAN_SUMMARY phase=message uiType={} id={} scenario={} pre={}{}", uiType, plan.RequestId, plan.Scenario, plan.Lines.size(),
        Previews("pre", plan.Lines, MostPreLines));
}

void Write(const CompanionChoicePlan& plan, const std::string& uiType)
{
    LogInfo("UI_PLAN_JSON phase=choice uiType={} json={}", uiType, JsonOf(plan));
    LogInfo("UI_PLAN_SUMMARY phase=choice uiType={} id={} scenario={} pre={} trialFeature={} trialMode={} {}{}", uiType, plan.RequestId,
        plan.Scenario, plan.PreLines.size(), CompanionAnalytics::ToAnalyticsFeature(plan.TrialFeature),
        plan.TrialMode == CompanionTrialMode::Renewal ? "Renewal" : "Standard", Counts(plan), Previews(plan));
}

void Write(const CompanionOfferPlan& plan, const std::string& uiType)
{
    // A plan without a purchase is logged with the ids of a default record, so the summary keeps
    // its shape.
    auto purchase = plan.Purchase.value_or(CompanionPurchaseData{});
    LogInfo("UI_OFFER_PLAN_JSON uiType={} json={}", uiType, JsonOf(plan));
    LogInfo("UI_OFFER_PLAN_SUMMARY uiType={} id={} scenario={} offerId={} productId={} pre={} {}{}", uiType, plan.RequestId, plan.Scenario,
        purchase.OfferId, purchase.ProductId, plan.PreLines.size(), Counts(plan), Previews(plan));
}

}
