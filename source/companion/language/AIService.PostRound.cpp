/*
 * Asks the model for the owl's words at the end of a round, checks the answer and announces it
 * with OnPromptResult. An offer goes from the pending decision through PutIntoWords, while a recap
 * needs just the round and a tone. PendingOfferDecision can change during a wait, so the offer
 * path holds its own pointer and compares the two afterwards. A failed offer returns a short
 * reason; a recap without words ends silently.
 */
#include "companion/language/AIService.h"
#include "companion/assist/AssistPurchase.h"
#include "companion/language/AIResponseMemory.h"
#include "companion/language/CompanionAnalytics.h"
#include "companion/language/SceneSummaryComposer.h"
#include "companion/language/TextComposer.h"
#include "engine/Json.h"
#include "monetization/PaymentManager.h"

// The owl's words after a round: about the pending decision, or else about the round itself.
namespace bingo {

Task<std::string> AIService::GeneratePostRoundOfferAsync(RoundSnapshot round)
{
    auto decision = PendingOfferDecision;
    std::string reason = "not_ready";
    // The reason stays not_ready if there is no decision or no usable model. Cancelled is passed
    // on, so that an ended task isn't logged as a failed offer.
    try { if(decision && IsReadyForActiveCompanion()) reason = co_await PutIntoWords(decision, round); }
    catch(const Cancelled&) { throw; }
    catch(const std::exception& error) {
        LogError("The companion can't put into words what it wanted to say: {}", error.what());
        reason = "exception";
    }
    // If the decision has been taken away or replaced, nothing more is announced for it.
    // DisableForSession, for example, has then raised OnNothingFollows already.
    if(reason.empty() || PendingOfferDecision != decision) co_return reason;
    OnNothingFollows();
    // Without a decision the reason can only be not_ready, so this test also keeps the dereference
    // below from a null pointer. An answer with raw_empty counts as recovered_fallback, one with
    // parse_null as interrupted.
    if(reason != "not_ready" && reason != "no_purchase")
        CompanionAnalytics::LogCompanionOfferOutcome(*decision, reason == "raw_empty" ? "recovered_fallback" : "interrupted", reason);
    co_return reason;
}

Task<std::string> AIService::PutIntoWords(std::shared_ptr<OfferDecision> decision, RoundSnapshot round)
{
    auto& offer = decision->context;
    // store_not_ready needs a purchase and a payment manager that hasn't started. Other failures
    // here give no_purchase, which the caller doesn't log.
    if(offer.variant == OfferVariant::PurchaseOffer && !AddPurchaseFacts(*decision))
        co_return decision->purchase && !PaymentManager::Instance()->IsInitialized() ? "store_not_ready" : "no_purchase";
    auto situation = AIKeyBuilder::ForPostRoundOfferScoped(offer);
    auto context = ContextOf(situation);
    context.round = round;
    context.offer = offer;
    auto prompt = BuildPostRoundOfferPrompt(context);
    // This line is in the prompt before BuildPromptAnalyticsContext takes its signature, so
    // another reason gives another signature.
    prompt.userPrompt += fmt::format("\nPOLICY_HINT feature={} variant={} reason={}", EnumName(decision->feature), decision->VariantText(),
        decision->reason);

    auto answer = co_await GetTextFromAIAsync(prompt, "PostRoundOffer", Zone::PostRound);
    if(PendingOfferDecision != decision) co_return "dropped"; // another decision has replaced it meanwhile
    if(answer.empty()) co_return "raw_empty";
    auto response = PromptResponseDTO::Parse(answer, decision->feature);
    if(!response) co_return "parse_null";
    auto lines = response->BuildDialogLines(offer.emotion);
    if(lines.empty()) co_return "speech_empty";
    bool isQuestion = offer.IsQuestion();
    // Without replies the player couldn't answer, so the question fails here, before it is
    // remembered or announced.
    if(isQuestion && response->quick_replies.empty()) co_return "no_choices";

    PromptResult result{.scenario = "PostRoundOffer", .speechText = JoinDialogLines(lines), .dialogLines = lines, .emotion = offer.emotion,
        .offerVariant = offer.variant, .offerFeature = decision->feature, .isCompanionFirstIntro = offer.idle.isFirstIntro,
        .trialMode = offer.isRenewal ? CompanionTrialMode::Renewal : CompanionTrialMode::Standard, .companionPurchase = decision->purchase,
        .analyticsContext = CompanionAnalytics::BuildPromptAnalyticsContext(prompt, context, *decision)};
    if(isQuestion) {
        result.quickReplies = response->quick_replies;
        result.followups = response->followups;
        result.roundResultSnapshot = round.cards;
    }
    // For a statement result.followups is empty. This then clears the followups of an earlier
    // question, so that RespondToQuickReplyIndexAsync can't answer with them.
    lastFollowups = result.followups;
    MarkAssistantUtterance(result.speechText, situation);
    OnPromptResult(result);
    // A statement is finished once it is announced. A question stays pending until the player's
    // choice.
    if(!isQuestion) PendingOfferDecision.reset();
    co_return "";
}

// ---- The recap

Task<> AIService::GeneratePostRoundRecapAsync(RoundSnapshot round, std::string tone)
{
    auto situation = AIKeyBuilder::ForPostRoundRecap(round);
    auto context = ContextOf(situation);
    context.round = round;
    context.tone = tone;
    context.contextBlock = BuildPostRoundContextBlock(round);
    auto answer = co_await GetTextFromAIAsync(BuildPostRoundRecapPrompt(context), "PostRoundRecap", Zone::PostRound);
    auto text = TextComposer::Compose(PromptResponseDTO::ExtractSpeech(answer), tone, context.locale);
    if(text.empty()) co_return;
    MarkAssistantUtterance(text, situation);
    // Only the sound follows the emotion: the face stays calm.
    auto line = MakeDialogLine(text, round.claimed > 0 ? CompanionEmotion::Celebrate : CompanionEmotion::Reassure);
    line.emotion = EnumName(CompanionEmotion::Neutral);
    OnPromptResult({.scenario = "PostRoundRecap", .speechText = text, .dialogLines = {line}});
}

// Puts the composed scene first, then the round's numbers. HISTORY holds the last lines of all
// situations, unlike previousUtterances, which belong to one. Empty sections are left out.
std::string AIService::BuildPostRoundContextBlock(const RoundSnapshot& round) const
{
    // Loaded at the first recap and kept until the program ends.
    static const auto config = SceneSummaryComposer::LoadConfig();
    auto summary = SceneSummaryComposer::Compose(round, config);
    auto block = fmt::format("{}\nROUND CONTEXT:\nmissed={}; total_bingo_claimed={}; instant={}; active_cards={}; best_place={}; bingo_total={}",
        summary.text, round.missed, round.claimed, round.instant, round.activeCards, round.bestPlace, round.bingoTotal);
    if(!history.empty()) block += fmt::format("\nHISTORY[assistant]:\n{}", fmt::join(history, "\n"));
    if(!summary.rules.empty()) block += fmt::format("\nSUMMARY_RULES: {}", fmt::join(summary.rules, ","));
    return block;
}

}
