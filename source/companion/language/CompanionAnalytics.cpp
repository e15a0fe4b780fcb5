/*
 * Reports model failures, the outcome of offers and purchases with the owl's help, and gathers the
 * facts about a prompt that its message later carries. It also keeps a stored count for each pair
 * of feature and variant. LogMessageShown raises that count through GetNextOfferShowIndexOrZero,
 * and LogCompanionOfferOutcome reads it without a change, so an outcome has the same number as its
 * showing. The translations of feature and variant names are shared by events and storage keys.
 */
#include "companion/language/CompanionAnalytics.h"
#include "analytics/Analytic.h"
#include "companion/assist/CompanionAssists.h"
#include "core/PersistenceManager.h"
#include "engine/Codecs.h"
#include "engine/Format.h"
#include "engine/Json.h"
#include <boost/core/demangle.hpp>

namespace bingo {

namespace {

// The key contains the analytics names, for example one that ends in MagicBall_trial_offer. If
// ToAnalyticsFeature or ToAnalyticsVariant gave other texts, the counts would begin again at 0.
std::string ShowIndexKey(AssistFeature feature, OfferVariant variant)
{
    return fmt::format("ai_companion_offer_show_index_v1_{}_{}",
        CompanionAnalytics::ToAnalyticsFeature(feature), CompanionAnalytics::ToAnalyticsVariant(variant));
}
bool IsCounted(OfferVariant variant) { return variant == OfferVariant::TrialOffer || variant == OfferVariant::PurchaseOffer; }

// A magic ball purchase offer gives MagicBallPurchaseOfferComposer. Idle adds nothing, which
// leaves MagicBallComposer.
std::string ResolveComposerName(const OfferDecision& decision)
{
    return fmt::format("{}{}Composer", CompanionAnalytics::ToAnalyticsFeature(decision.feature),
        decision.context.variant == OfferVariant::Idle ? "" : engine::EnumName(decision.context.variant));
}

// Two pairs have tags of their own, the trial of the daub hint and the purchase of magic balls;
// the rest give default.
const char* ResolveComposerBranchTag(const OfferDecision& decision, const RoundSnapshot& round)
{
    auto variant = decision.context.variant;
    if(decision.feature == AssistFeature::DaubHint && variant == OfferVariant::TrialOffer)
        return round.claimed > 0 ? "claimed_positive_start" : "claimed_zero_missed_start";
    if(decision.feature != AssistFeature::MagicBallAutoArm || variant != OfferVariant::PurchaseOffer) return "default";
    // With 3 claimed, a count of 3 gives claimed_all_mb, 1 gives claimed_partial_mb_or_mixed and 4
    // gives mb_purchase_unclassified. Zero claimed is tested first, or 0 of 0 would pass as all.
    int assisted = round.CountThrownCards(true);
    return round.claimed == 0 ? "ready_or_no_claimed" : assisted == round.claimed ? "claimed_all_mb"
        : assisted < round.claimed ? "claimed_partial_mb_or_mixed" : "mb_purchase_unclassified";
}

std::string OnOneLine(std::string text)
{
    std::ranges::replace(text, '\r', ' ');
    // The replacement contains no line break, so the search can go on from the same place and
    // still comes to an end.
    for(std::size_t at = 0; (at = text.find('\n', at)) != std::string::npos;) text.replace(at, 1, " | ");
    return text;
}

const char* ResolveOfferModeTag(const OfferDecision& decision)
{
    if(!decision.context.isRenewal) return "standard";
    return decision.feature == AssistFeature::MagicBallAutoArm ? "renewal_after_depletion" : "renewal_after_expiry";
}

}

void CompanionAnalytics::LogModelFailure(const ModelFailure& failure)
{
    EventParameters parameters{{"reason", failure.reason}, {"scenario", failure.scenario}, {"timeout_ms", failure.timeoutMs},
        {"failures_in_row", failure.failuresInRow}, {"threshold", failure.threshold}};
    // A failure without an exception, such as a failed proof at the start, has no error type or
    // message.
    if(failure.failure) {
        // This member of exception_ptr belongs to libstdc++, not to the C++ standard. It tells the
        // type without throwing the exception again.
        parameters["error_type"] = boost::core::demangle(failure.failure.__cxa_exception_type()->name());
        // The line breaks are replaced before the cut, because each grows from one character to
        // three. The other way round the text could exceed 200.
        parameters["error_message"] = engine::Utf16Start(OnOneLine(engine::Describe(failure.failure)), 200);
    }
    if(!failure.errorClass.empty()) parameters["error_class"] = failure.errorClass;
    Analytic::SendEvent("ai_gemini_controlled_fail", parameters);
}

void CompanionAnalytics::LogCompanionOfferOutcome(const OfferDecision& decision, const std::string& outcome, const std::string& reason,
    const std::string& scenario)
{
    auto variant = decision.context.variant;
    EventParameters parameters{{"scenario", scenario}, {"feature", ToAnalyticsFeature(decision.feature)}, {"variant", ToAnalyticsVariant(variant)},
        {"outcome", outcome}, {"reason", reason}, {"owner_phase", GetOwnerPhaseLabel()}};
    // Takes the current index, not the next one: the showing has been counted already, and an
    // outcome mustn't count again. An offer that got no words therefore carries the count of
    // earlier showings.
    if(int index = GetCurrentOfferShowIndexOrZero(decision.feature, variant)) parameters["offer_show_index"] = index;
    Analytic::SendEvent("companion_offer_outcome", parameters);
}

void CompanionAnalytics::LogAssistedAction(const CompanionPurchaseData& purchase, const std::string& action, const std::string& scenario,
    bool isSuccess)
{
    static const std::map<std::string, const char*> Features{{"daub_hint", "DaubHint"}, {"auto_daub", "AutoDaub"}, {"magic_balls", "MagicBall"},
        {"extra_times", "ExtraTime"}};
    // The item name is compared in lower case, so Magic_Balls gives MagicBall. An unknown item is
    // sent as None.
    auto feature = Features.find(engine::LowerCase(purchase.AnalyticItemName));
    Analytic::SendEvent("companion_assisted_action", {{"feature", feature == Features.end() ? "None" : feature->second}, {"action", action},
        {"scenario_origin", scenario.empty() ? "unknown" : scenario}, {"result", isSuccess ? "success" : "fail"}});
}

int CompanionAnalytics::GetCurrentOfferShowIndexOrZero(AssistFeature feature, OfferVariant variant)
{
    // A negative stored number is read as 0.
    return IsCounted(variant) ? std::max(PersistenceManager::GetInt(ShowIndexKey(feature, variant), 0), 0) : 0;
}

// The first showing gives 1. The number is saved at once, before the caller sends its event.
int CompanionAnalytics::GetNextOfferShowIndexOrZero(AssistFeature feature, OfferVariant variant)
{
    if(!IsCounted(variant)) return 0;
    int index = GetCurrentOfferShowIndexOrZero(feature, variant) + 1;
    PersistenceManager::SetInt(ShowIndexKey(feature, variant), index);
    PersistenceManager::Save();
    return index;
}

// Has to run with the final prompt, since the signature and the structure hint are taken from its
// text.
EventParameters CompanionAnalytics::BuildPromptAnalyticsContext(const PromptRequestDTO& prompt, const ScenarioContext& context,
    const OfferDecision& decision)
{
    auto& round = context.round;
    // The signature is the first 16 characters of a hash, so equal prompts can be recognized
    // without sending their text.
    EventParameters parameters{
        {"policy_feature", engine::EnumName(decision.feature)}, {"policy_variant", decision.VariantText()}, {"policy_reason", decision.reason},
        {"composer_name", ResolveComposerName(decision)}, {"composer_branch_tag", ResolveComposerBranchTag(decision, round)},
        {"prompt_format", engine::EnumName(decision.context.promptFormat)}, {"offer_mode", ResolveOfferModeTag(decision)},
        {"prompt_signature", engine::Sha256(prompt.userPrompt).substr(0, 16)},
    };
    constexpr std::string_view StructureHint = "STRUCTURE_HINT=";
    if(auto hint = prompt.userPrompt.find(StructureHint); hint != std::string::npos) { // the response is checked against these
        auto end = hint += StructureHint.size();
        // Goes on over lines that begin with a digit. "1) greet", "2) ask" and then "TONE=warm" on
        // separate lines give the first two. If no line break is left, end is npos, the loop stops
        // and the value reaches the end of the prompt.
        do end = prompt.userPrompt.find('\n', end + 1);
        while(end < prompt.userPrompt.size() - 1 && std::isdigit(static_cast<unsigned char>(prompt.userPrompt[end + 1])));
        parameters["prompt_structure_hint"] = prompt.userPrompt.substr(hint, end - hint);
    }
    std::string used;
    // Sets a number and lists its name in one step, so that input_metrics_used matches the
    // parameters. A new metric should go through here as well.
    auto add = [&](const char* name, int value) {
        parameters[name] = value;
        used += (used.empty() ? "" : ",") + std::string(name);
    };
    add("ctx_total_bingo_claimed", round.claimed);
    add("ctx_active_cards", round.activeCards);
    add("ctx_num_bingo_instant_claimed", round.instant);
    if(decision.feature == AssistFeature::DaubHint || decision.feature == AssistFeature::AutoDaub) add("ctx_missed", round.missed);
    // Without throws these metrics are left out altogether, not sent as zeros.
    if(decision.feature == AssistFeature::MagicBallAutoArm && !round.throws.empty()) {
        add("ctx_magic_ball_assists", int(round.throws.size()));
        add("ctx_magic_ball_assists_claimed", round.CountThrownCards(true));
        add("ctx_magic_ball_assists_ready", round.CountThrownCards(false));
        // A hero number of 0 means none and is sent as -1.
        add("ctx_magic_ball_hero_number", round.HeroNumber() ? round.HeroNumber() : -1);
    }
    parameters["input_metrics_used"] = used;
    return parameters;
}

std::string CompanionAnalytics::GetOwnerPhaseLabel()
{
    // The assists may not exist at this moment, and the event is still sent, with none.
    auto assists = CompanionAssists::Instance();
    return assists ? engine::EnumName(assists->States->FlowOwner.ownerPhase) : "none";
}

// MagicBallAutoArm gets the same short name that messages without an offer use for the magic ball.
std::string CompanionAnalytics::ToAnalyticsFeature(std::optional<AssistFeature> feature)
{
    return !feature ? "None" : *feature == AssistFeature::MagicBallAutoArm ? "MagicBall" : engine::EnumName(*feature);
}

std::string CompanionAnalytics::ToAnalyticsVariant(OfferVariant variant)
{
    switch(variant) {
        case OfferVariant::TrialOffer: return "trial_offer";
        case OfferVariant::TrialStatus: return "trial_status";
        case OfferVariant::PurchaseOffer: return "purchase_offer";
        // Idle ends up here.
        default: return "idle";
    }
}

}
