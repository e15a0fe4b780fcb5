#pragma once
#include "analytics/IBingoAnalytic.h"
#include "companion/ICompanionUI.h"
#include "companion/language/prompts/PromptBuilders.h"

namespace bingo {

// What the owl tells the analytics about his words and offers.
class CompanionAnalytics {
public:
    struct ModelFailure {
        std::string reason, scenario;
        int timeoutMs = -1, failuresInRow = 0, threshold = 0; // at which the model is left alone
        std::exception_ptr failure = {};
        std::string errorClass = {};
    };
    static void LogModelFailure(const ModelFailure& failure);

    // How an offer ended: "accepted", "declined", "timed_out", "recovered_fallback" (no words came), "interrupted" (no good ones).
    static void LogCompanionOfferOutcome(const OfferDecision& decision, const std::string& outcome, const std::string& reason, const std::string& scenario = "PostRoundOffer");

    // ---- What he says, and what the player answers. To be shown is what counts an offer.
    static void LogMessageShown(const PromptResult& result);
    static void LogMessageResponse(const PromptResult& result, CompanionChoiceOutcome outcome);

    // What the player has done with his help: "purchase_opened", "purchase_completed".
    static void LogAssistedAction(const CompanionPurchaseData& purchase, const std::string& action, const std::string& scenario, bool isSuccess);

    // ---- How often an offer was shown, over all evenings. What offers nothing isn't counted.
    static int GetCurrentOfferShowIndexOrZero(AssistFeature feature, OfferVariant variant);
    static int GetNextOfferShowIndexOrZero(AssistFeature feature, OfferVariant variant); // it is shown now

    // What led to the words of a message: it travels with them.
    static EventParameters BuildPromptAnalyticsContext(const PromptRequestDTO& prompt, const ScenarioContext& context, const OfferDecision& decision);

    static std::string GetOwnerPhaseLabel(); // how far the help is that has the turn for offers
    static std::string ToAnalyticsFeature(std::optional<AssistFeature> feature);
    static std::string ToAnalyticsVariant(OfferVariant variant);
};

}
