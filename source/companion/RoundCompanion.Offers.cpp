#include "companion/RoundCompanion.h"
#include "analytics/Analytic.h"
#include "companion/CompanionChoicePopup.h"
#include "companion/language/AIService.h"
#include "companion/language/CompanionAnalytics.h"
#include "core/AudioManager.h"
#include "model/Player.h"
#include "monetization/Shop.h"
#include "tutorial/TutorialController.h"
#include "ui/MessagePopup.h"
#include "ui/PopupExtensions.h"

// What he asks when a round has been paid.
namespace bingo {

namespace {

struct Help {
    AssistFeature feature;
    const char* picture;
    CompanionSituation askOwn; // whether he may use what the player owns
    std::int64_t (Player::*balance)() const;
};
constexpr Help MagicBallHelp{AssistFeature::MagicBallAutoArm, "magic_ball", CompanionSituation::AskOwnMagicBalls, &Player::MagicBalls};
constexpr Help ExtraTimeHelp{AssistFeature::ExtraTime, "owl_clock", CompanionSituation::AskOwnExtraTime, &Player::ExtraTimesOrVIPInfinity};

// False: the store has failed, and says so.
Task<bool> BuyAsync(Held<Shop> shop, std::string product)
{
    try { co_await shop->Buy(product); }
    catch(const std::exception& error) {
        LogError("Purchase: {}", error.what());
        ShowStorePurchaseErrorPopup();
        co_return false;
    }
    AudioManager::PlaySound("Purchase");
    co_return true;
}

Task<CompanionChoiceOutcome> AskAsync(CompanionChoiceWords plan, EventParameters parameters, CancelToken token)
{
    auto popup = ShowCompanionChoicePopup(plan);
    if(!popup) co_return CompanionChoiceOutcome::Timeout;
    Analytic::SendEvent("companion_message_shown", parameters);
    auto outcome = (co_await Closed(popup, token))->Outcome();
    parameters["response_value"] = outcome == CompanionChoiceOutcome::Accepted ? "yes" : outcome == CompanionChoiceOutcome::Declined ? "no" : "none";
    Analytic::SendEvent("companion_message_response", parameters);
    co_return outcome;
}

}

Task<std::string> RoundCompanion::FindWords(OfferDecision about)
{
    auto service = AIService::Instance();
    service->PendingOfferDecision = decision = std::make_shared<OfferDecision>(about);
    auto reason = co_await Under(DestroyToken(), service->GeneratePostRoundOfferAsync(Summary()));
    service->PendingOfferDecision.reset();
    co_return reason;
}

void RoundCompanion::PrepareQuestion()
{
    question = {};
    words.reset();
    auto assist = policy->Decide();
    if(!assist) return;
    auto feature = assist == &policy->MagicBall ? AssistFeature::MagicBallAutoArm : AssistFeature::ExtraTime;
    auto variant = assist->PendingOffer() == CompanionAssist::Offer::Trial ? OfferVariant::TrialOffer : OfferVariant::PurchaseOffer;
    words = FindWords({.feature = feature, .rounds = assist->TrialRounds(), .reason = "after_round", .context = {.variant = variant, .feature = feature,
        .promptFormat = PromptFormat::Brief, .trialRounds = assist->TrialRounds(), .extraTime = {.stage = "demo_consent"}}});
}

// A question that went away without an answer, or for which he still seeks the words, comes again after the next round.
Task<> RoundCompanion::AskAfterRound()
{
    auto assist = policy->Decide();
    if(!assist || !words || !words->IsDone() || TutorialController::IsTeaching()) co_return;
    auto& help = assist == &policy->MagicBall ? MagicBallHelp : ExtraTimeHelp;
    auto shop = Shop::Open();
    auto owned = (player.Get()->*help.balance)();
    bool isTrial = assist->PendingOffer() == CompanionAssist::Offer::Trial, isSale = !isTrial && owned <= 0;
    CompanionChoiceWords plan{question.speechText, "Yes, please", help.picture, ""};
    std::string product;
    if(!isTrial && !isSale) plan.text = dialog.Next(help.askOwn, owned)->text;
    else if(words->Result() == "no_purchase") co_return assist->Answer(false); // he has nothing to bring
    else if(plan.text.empty()) co_return;
    if(isSale) {
        product = question.companionPurchase->ProductId;
        plan.yes = shop->PriceText(product);
        plan.notice = shop->Notice();
    }
    auto parameters = question.analyticsContext;
    parameters["feature"] = CompanionAnalytics::ToAnalyticsFeature(help.feature);
    parameters["variant"] = CompanionAnalytics::ToAnalyticsVariant(decision->context.variant);
    parameters["offer_show_index"] = CompanionAnalytics::GetNextOfferShowIndexOrZero(help.feature, decision->context.variant);
    auto outcome = co_await AskAsync(plan, parameters, DestroyToken());
    bool isAccepted = outcome == CompanionChoiceOutcome::Accepted;
    CompanionAnalytics::LogCompanionOfferOutcome(*decision, isAccepted ? "accepted" : outcome == CompanionChoiceOutcome::Declined ? "declined" : "timed_out", decision->reason);
    if(outcome == CompanionChoiceOutcome::Timeout || (isAccepted && isSale && !co_await BuyAsync(shop, product))) co_return;
    assist->Answer(isAccepted);
    if(isAccepted) promise = LinesAfterAnswer(question.followups, true);
}

}
