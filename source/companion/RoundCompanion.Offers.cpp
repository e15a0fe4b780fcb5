/*
 * Carries out what was decided for the owl during and after a round. OnPromptResult throws or
 * speaks at once, but only stores a question; AskAfterRound takes it out later, shows it through
 * RoundCompanionUI, and passes the outcome to analytics and AIService. RoundCompanionUI hands
 * words and throws back to RoundCompanion and opens a popup for choices and purchases.
 */
#include "companion/AICompanionManager.h"
#include "companion/CompanionChoicePopup.h"
#include "companion/RoundCompanion.h"
#include "analytics/Analytic.h"
#include "companion/language/AIService.h"
#include "companion/language/CompanionAnalytics.h"
#include "core/AudioManager.h"
#include "monetization/Shop.h"
#include "tutorial/TutorialController.h"
#include "ui/MessagePopup.h"
#include "ui/PopupExtensions.h"

// How the owl in the room shows what was decided: he says it, throws it, or asks in a window.
namespace bingo {

namespace {

// False: the store has failed, and says so.
Task<bool> BuyAsync(Held<Shop> shop, std::string product)
{
    // A failed purchase ends here as false, so the caller gets an answer and no exception.
    try { co_await shop->Buy(product); }
    catch(const std::exception& error) {
        LogError("Purchase: {}", error.what());
        ShowStorePurchaseErrorPopup();
        co_return false;
    }
    AudioManager::PlaySound("Purchase");
    co_return true;
}

const char* PictureOf(std::optional<AssistFeature> feature)
{
    // Any other feature, and no feature at all, gets the hint picture.
    return feature == AssistFeature::MagicBallAutoArm ? "magic_ball" : feature == AssistFeature::ExtraTime ? "owl_clock" : "icon_hint";
}

class RoundCompanionUI : public Object, public ICompanionUI {
public:
    explicit RoundCompanionUI(Ref<RoundCompanion> owl) : owl(owl) {}
    void PrepareForChoice() override {}
    Task<> RunMessageAsync(CompanionMessagePlan plan) override { return owl->SayAsync(plan.Lines); }
    Task<> RunMagicBallCueAsync(MagicBallCuePlan plan) override { return owl->ThrowMagicBallAsync(plan); }
    Task<> RunExtraTimeStartCueAsync(ExtraTimeStartCuePlan plan) override { return owl->ThrowExtraTimeAsync(plan); }

    Task<CompanionChoiceOutcome> RunChoiceAsync(CompanionChoicePlan plan) override
    {
        // front() needs at least one choice. AskAfterRound sees to that by leaving when there are
        // no quick replies.
        return Ask(plan, {JoinDialogLines(plan.PreLines), plan.Choices.front(), PictureOf(plan.TrialFeature), ""});
    }
    Task<CompanionChoiceOutcome> RunPurchaseOfferAsync(CompanionOfferPlan plan) override
    {
        auto shop = Shop::Open();
        auto& item = plan.Purchase->AnalyticItemName;
        // The picture follows from the start of the item's analytic name: "magic" gives the ball,
        // "extra" the clock, and anything else the hint.
        auto feature = item.starts_with("magic") ? AssistFeature::MagicBallAutoArm : item.starts_with("extra") ? AssistFeature::ExtraTime : AssistFeature::DaubHint;
        auto outcome = co_await Ask(plan, {JoinDialogLines(plan.PreLines), shop->PriceText(plan.Purchase->ProductId), PictureOf(feature), shop->Notice()});
        // Only an accepted offer reaches the store. If buying fails, the outcome becomes Timeout,
        // so that it counts neither as a yes nor as a no.
        if(outcome == CompanionChoiceOutcome::Accepted && !co_await BuyAsync(shop, plan.Purchase->ProductId)) outcome = CompanionChoiceOutcome::Timeout;
        co_return outcome;
    }

private:
    Task<CompanionChoiceOutcome> Ask(CompanionQuestion plan, CompanionChoiceWords words)
    {
        auto popup = ShowCompanionChoicePopup(words);
        // Without a popup nobody was asked, which counts as no answer.
        if(!popup) co_return CompanionChoiceOutcome::Timeout;
        auto outcome = (co_await Closed(popup, owl->DestroyToken()))->Outcome();
        auto& answer = outcome == CompanionChoiceOutcome::Accepted ? plan.PostLinesAccept : plan.PostLinesDecline;
        // No answer gets no reply. The owl is checked because it may have gone while the popup was
        // open, and its words are not waited for, so the outcome returns at once.
        if(outcome != CompanionChoiceOutcome::Timeout && owl) owl->SayAsync(answer).Forget();
        co_return outcome;
    }

    Ref<RoundCompanion> owl;
};

}

Held<ICompanionUI> RoundCompanion::MakeUI() { return New<RoundCompanionUI>(this); }

// A word about the round comes too late when the next one runs, and is one too many while it still cheers for a bingo.
void RoundCompanion::OnPromptResult(const PromptResult& result)
{
    // The first case that fits wins: a result with a ball number above 0 is thrown even if it also
    // has quick replies. A question isn't asked here, and a newer one replaces it.
    if(result.magicBallNumber > 0) ThrowMagicBallAsync({{.Scenario = result.scenario}, result.dialogLines, result.magicBallCardIndex, result.magicBallNumber}).Forget();
    else if(result.scenario.starts_with("InRoundNudge")) Say(result.dialogLines.front());
    else if(!result.quickReplies.empty()) question = result;
    else if(round && !round->InPlay() && (!owl->IsSpeaking() || result.isCompanionFirstIntro)) owl->SayAtOnce(MakeDialogLine(result.speechText, result.emotion));
}

Task<> RoundCompanion::AskAfterRound()
{
    // Taking the question out first means it is asked at most once. It is also gone if a lesson is
    // running.
    auto asked = std::exchange(question, {});
    if(asked.quickReplies.empty() || TutorialController::IsTeaching()) co_return;
    auto parameters = asked.analyticsContext;
    parameters["feature"] = CompanionAnalytics::ToAnalyticsFeature(asked.offerFeature);
    parameters["variant"] = CompanionAnalytics::ToAnalyticsVariant(*asked.offerVariant);
    // Both optionals are dereferenced, so a result with quick replies must carry a feature and a
    // variant.
    parameters["offer_show_index"] = CompanionAnalytics::GetNextOfferShowIndexOrZero(*asked.offerFeature, *asked.offerVariant);
    Analytic::SendEvent("companion_message_shown", parameters);

    // This local hides the member of the same name, which was emptied above.
    CompanionQuestion question{{.Scenario = asked.scenario}, asked.dialogLines, asked.quickReplies, LinesAfterAnswer(asked.followups, true), LinesAfterAnswer(asked.followups, false)};
    auto ui = MakeUI();
    // Stays Timeout if the wait is cancelled, so the response event is still sent, with "none".
    auto outcome = CompanionChoiceOutcome::Timeout;
    try {
        outcome = asked.companionPurchase ? co_await ui->RunPurchaseOfferAsync({question, asked.companionPurchase}) : co_await ui->RunChoiceAsync({question, true, asked.offerFeature});
    }
    catch(const Cancelled&) {} // he has left the room
    parameters["response_value"] = outcome == CompanionChoiceOutcome::Accepted ? "yes" : outcome == CompanionChoiceOutcome::Declined ? "no" : "none";
    Analytic::SendEvent("companion_message_response", parameters);
    AIService::Instance()->ApplyChoiceFromCompanionUI(outcome);
}

}
