#pragma once
#include "analytics/IBingoAnalytic.h"
#include "companion/ICompanionUI.h"
#include "companion/language/prompts/PromptBuilders.h"

namespace bingo {

// The analytics events about the owl's words and offers.
class CompanionAnalytics {
public:
    struct ModelFailure {
        std::string reason, scenario;
        int timeoutMs = -1, failuresInRow = 0, threshold = 0; // threshold: failures until the model rests
        std::exception_ptr failure = {};
        std::string errorClass = {};
    };
    static void LogModelFailure(const ModelFailure& failure);

    // How an offer ended: "accepted", "declined", "timed_out", "recovered_fallback" (no words came), "interrupted" (no good ones).
    static void LogCompanionOfferOutcome(const OfferDecision& decision, const std::string& outcome, const std::string& reason,
        const std::string& scenario = "PostRoundOffer");

    // ---- What the owl says, and what the player answers. LogMessageShown also counts the offers.
    static void LogMessageShown(const PromptResult& result);
    static void LogMessageResponse(const PromptResult& result, CompanionChoiceOutcome outcome);

    // A purchase with the owl's help. The action is "purchase_opened" or "purchase_completed".
    static void LogAssistedAction(const CompanionPurchaseData& purchase, const std::string& action, const std::string& scenario, bool isSuccess);

    // ---- How often the player has seen an offer. It is stored. Messages without an offer give 0.
    static int GetCurrentOfferShowIndexOrZero(AssistFeature feature, OfferVariant variant);
    static int GetNextOfferShowIndexOrZero(AssistFeature feature, OfferVariant variant); // counts one more

    // What led to the words of a message. The message carries it until it is shown.
    static EventParameters BuildPromptAnalyticsContext(const PromptRequestDTO& prompt, const ScenarioContext& context, const OfferDecision& decision);

    static std::string GetOwnerPhaseLabel(); // how far the help is that has the turn
    static std::string ToAnalyticsFeature(std::optional<AssistFeature> feature);
    static std::string ToAnalyticsVariant(OfferVariant variant);
};

}
