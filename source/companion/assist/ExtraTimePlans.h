#pragma once
#include "analytics/IBingoAnalytic.h"
#include "companion/ICompanionUI.h"
#include "companion/assist/ExtraTimeAssist.h"

// What the owl says before and after extra time, ready to be shown. Without words there is no plan.
namespace bingo {

struct ExtraTimeRun {
    ExtraTimeAssist::Mode mode = ExtraTimeAssist::Mode::Demo;
    int closeCards = -1, oneAwayCards = -1, twoAwayCards = -1; // -1: not known yet
    int extraBingos = -1, freeUsesLeft = -1;
};

Task<std::optional<ExtraTimeStartCuePlan>> BuildExtraTimeIntroPlanAsync(ExtraTimeRun run);
Task<std::optional<CompanionChoicePlan>> BuildExtraTimeDemoConsentPlanAsync(ExtraTimeRun run);
Task<std::optional<CompanionMessagePlan>> BuildExtraTimeStatusPlanAsync(ExtraTimeRun run);
Task<std::optional<CompanionOfferPlan>> BuildExtraTimePurchaseOfferPlanAsync(ExtraTimeRun run); // after the last free or own one

// ---- Analytics. The variant is the stage: "demo_intro", "trial_status", "purchase_offer" …
void EmitExtraTimeMessageShown(const CompanionPlan& plan, const std::vector<CompanionDialogLine>& lines, const std::string& variant,
    const ExtraTimeRun& run);
void EmitExtraTimeMessageShown(const CompanionQuestion& plan, const std::string& variant, const ExtraTimeRun& run, int packCount = -1);
void EmitExtraTimeAnswer(const CompanionQuestion& plan, const std::string& variant, const ExtraTimeRun& run,
    CompanionChoiceOutcome outcome, int packCount = -1);

}
