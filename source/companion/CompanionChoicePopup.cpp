/*
 * Runs the windows in which the owl asks for a yes or no, about its help or about a purchase.
 * RunFlowAsync speaks the opening lines, asks the last of them, waits for the answer and then
 * speaks the refusal lines or calls KeepPromiseAsync. Answer accepts one answer per window and
 * lets the subclass act on it before the flow resumes. The help window hands it to AIService,
 * while the offer window keeps it at Timeout until the purchase is delivered.
 */
#include "companion/CompanionChoicePopup.h"
#include "analytics/Analytic.h"
#include "companion/CompanionCardView.h"
#include "companion/language/AIService.h"
#include "companion/language/CompanionAnalytics.h"
#include "core/AudioManager.h"
#include "engine/Class.h"
#include "engine/Json.h"
#include "monetization/PurchaseSuccessfulPopup.h"
#include "monetization/PaymentManager.h"
#include "ui/MessagePopup.h"
#include "ui/PopupExtensions.h"
#include "ui/PopupsManager.h"
#include "ui/RewardViews.h"

namespace bingo {

REGISTER(CompanionChoicePopupController);
REGISTER(CompanionOfferPopupController);

// ---- A question

void CompanionQuestionPopupController::OnCreated()
{
    companionView->Accepted.Add(this, &CompanionQuestionPopupController::OnAccepted);
    companionView->Declined.Add(this, &CompanionQuestionPopupController::OnDeclined);
}

void CompanionQuestionPopupController::SetQuestion(const CompanionQuestion& value, float lingerSeconds)
{
    question = value;
    messageLingerSeconds = lingerSeconds;
}

Task<> CompanionQuestionPopupController::RunFlowAsync(CancelToken token)
{
    auto lines = question.PreLines;
    // The last opening line is the question itself: of three lines, two are spoken and the third
    // is asked. Without lines an empty one is asked, so that the buttons still appear.
    auto last = lines.empty() ? CompanionDialogLine{} : lines.back();
    if(!lines.empty()) lines.pop_back();
    co_await SpeakAsync(lines, token);
    co_await AskAsync(last, token);
    co_await Answered.Next(token);
    // A click starts hiding the bubble and raises Answered before the shrinking is over, so the
    // two are awaited in this order. The reply then doesn't cut into the closing bubble.
    co_await companionView->BubbleHidden.Next(token);

    // The test is for Declined and not for Accepted, because an accepted offer stands at Timeout
    // until it is paid for and must still reach KeepPromiseAsync.
    if(outcome == CompanionChoiceOutcome::Declined) co_await SpeakAsync(question.PostLinesDecline, token);
    else co_await KeepPromiseAsync(token);
}

Task<> CompanionQuestionPopupController::AskAsync(CompanionDialogLine line, CancelToken token)
{
    auto speaking = companionView->SpeakAndStayAsync(line, messageLingerSeconds, token);
    // With asksAtOnce the buttons join the line while it is still being typed. They are shown
    // after the line has begun, since beginning a line switches them off.
    if(!asksAtOnce) co_await speaking;
    companionView->ShowButtons(question.Choices);
}

void CompanionQuestionPopupController::Answer(CompanionChoiceOutcome value)
{
    // The first answer stands: closing the window after a yes doesn't turn it into a no.
    if(std::exchange(hasAnswered, true)) return;
    outcome = value;
    // OnAnswered may still change the outcome, so it runs before Answered wakes the flow.
    OnAnswered();
    Answered();
}

void CompanionQuestionPopupController::OnCloseClicked()
{
    Answer(CompanionChoiceOutcome::Declined);
    CompanionPopupController::OnCloseClicked();
}

// ---- May the owl help?

void CompanionChoicePopupController::Initialize(const CompanionChoicePlan& plan, float lingerSeconds)
{
    SetQuestion(plan, lingerSeconds);
    appliesToService = plan.ApplyChoiceToAiService;
    // A plan that names no feature is treated as one about daub hints.
    auto feature = plan.TrialFeature.value_or(AssistFeature::DaubHint);
    bool isAboutCards = feature == AssistFeature::AutoDaub || (feature == AssistFeature::DaubHint && plan.TrialMode == CompanionTrialMode::Standard);
    // The cards need a round result with at least one card in it; otherwise the icon takes their
    // place.
    bool showsCards = isAboutCards && plan.RoundResult && !plan.RoundResult->Cards.empty();
    icon->SetActive(!showsCards);
    icon->SetPicture(feature == AssistFeature::MagicBallAutoArm ? "magic_ball" : feature == AssistFeature::ExtraTime ? "owl_clock" : "icon_hint");
    if(showsCards) ShowCards(*plan.RoundResult);
}

void CompanionChoicePopupController::ShowCards(const RoundResultSnapshot& round)
{
    float apart = 0, x = 0;
    for(auto& snapshot : round.Cards) {
        auto card = AddChild(cardPrefab, cardsGrid);
        card->Show(snapshot);
        apart = card->Width();
        card->Owner().SetPosition({x, 0});
        x += apart;
    }
    auto middle = cardsGrid->Position();
    // Centres the row on the grid's old place. Three cards 1000 apart stand at 0, 1000 and 2000
    // and leave x at 3000, so the grid moves left by 1000 times its scale. At a scale of 0.5 that
    // is 500, and the second card stands in the middle.
    cardsGrid->SetPosition({middle.x - (x - apart) / 2 * cardsGrid->Scale().x, middle.y});
}

void CompanionChoicePopupController::OnAnswered()
{
    if(!appliesToService) return;
    // An exception must not get out: Answer has yet to raise Answered, and the flow would go on
    // waiting for it.
    try { AIService::Instance()->ApplyChoiceFromCompanionUI(outcome); }
    catch(...) { Analytic::ReportError("error_companion_choice_apply", "Error applying companion choice:", "POPUPS"); }
}

Ref<CompanionChoicePopupController> ShowCompanionChoicePopup(const CompanionChoicePlan& plan, float lingerSeconds, const Mould& loaded)
{
    return PopupsManager::Instance()->Open<CompanionChoicePopupController>("CompanionChoice", PopupMode::Default,
        [&](auto& popup) { popup.Initialize(plan, lingerSeconds); }, loaded);
}

// ---- Will the player buy?

void CompanionOfferPopupController::Initialize(const CompanionOfferPlan& plan, float lingerSeconds)
{
    // Checked first, because the plan's purchase is optional and is dereferenced below.
    if(!plan.Purchase) throw std::runtime_error("The offer has nothing to sell.");
    SetQuestion(plan, lingerSeconds);
    asksAtOnce = false; // a tap meant for the bubble must not buy anything
    purchase = *plan.Purchase;
    scenario = plan.Scenario;
    prize->Initialize(purchase.Reward);
    priceLabel->SetText(PaymentManager::Instance()->GetProductPriceById(purchase.ProductId));
}

void CompanionOfferPopupController::OnAnswered()
{
    if(outcome == CompanionChoiceOutcome::Accepted) outcome = CompanionChoiceOutcome::Timeout; // until it is paid for
}

Task<> CompanionOfferPopupController::KeepPromiseAsync(CancelToken token)
{
    // A source name that the enum doesn't know counts as an ordinary offer.
    auto source = EnumFromName<PurchaseSource>(purchase.PurchaseSource).value_or(PurchaseSource::Offer);
    auto wish = TransactionData::Of(purchase.ProductId, purchase.AnalyticItemName, purchase.Reward, source, purchase.Context);
    wish.offerName = purchase.OfferId;
    companionView->SetActive(false); // the store's question shows the owl, too
    // Only Delivered is a purchase. With any other result the outcome stays at Timeout and the owl
    // says nothing more.
    bool isBought = co_await PaymentManager::Instance()->Purchase(wish, token) == PurchaseOutcome::Delivered;
    // Logged for both results, before the early return.
    CompanionAnalytics::LogAssistedAction(purchase, "purchase_completed", scenario, isBought);
    if(!isBought) co_return;
    outcome = CompanionChoiceOutcome::Accepted;
    AudioManager::PlaySound("Purchase");
    PurchaseBonus bonus(purchase.Reward, purchase.ProductId); // given even if the player leaves before the thanks
    // Stands after the outcome and the bonus: if the window was closed during the payment, the yes
    // still counts and only the owl's words and the thanks are dropped.
    token.ThrowIfCancelled();
    companionView->SetActive(true);
    // The base class speaks the lines for a yes.
    co_await CompanionQuestionPopupController::KeepPromiseAsync(token);
    auto thanks = ShowPurchasePopup("PurchaseSuccessful", purchase.Reward, purchase.Context, std::move(bonus));
    // There may be no thanks window, and then the flow ends here. Otherwise this one stays until
    // the thanks begin to hide.
    if(thanks) co_await Under(token, WaitStartHidingEventAsync(Held<PurchaseSuccessfulPopupController>(thanks)));
}

Ref<CompanionOfferPopupController> ShowCompanionOfferPopup(const CompanionOfferPlan& plan, float lingerSeconds, const Mould& loaded)
{
    return PopupsManager::Instance()->Open<CompanionOfferPopupController>("OfferCompanion", PopupMode::Default,
        [&](auto& popup) { popup.Initialize(plan, lingerSeconds); }, loaded);
}

}
