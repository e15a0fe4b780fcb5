#pragma once
#include "companion/CompanionPopup.h"
#include "engine/Sprite.h"

namespace bingo {

class CompanionCardView;
class RewardView;

// The owl asks, the player says yes or no, and the owl has a word for either. Closing the window is a no.
class CompanionQuestionPopupController : public CompanionPopupController {
public:
    CompanionChoiceOutcome Outcome() const { return outcome; }

protected:
    void OnCreated() override;
    void OnCloseClicked() override;
    Task<> RunFlowAsync(CancelToken token) override;
    void SetQuestion(const CompanionQuestion& value, float lingerSeconds);

    virtual void OnAnswered() {} // the answer counts from now on, whatever becomes of the window
    virtual Task<> KeepPromiseAsync(CancelToken token) { return SpeakAsync(question.PostLinesAccept, token); } // after a yes
    CompanionChoiceOutcome outcome = CompanionChoiceOutcome::Timeout;
    bool asksAtOnce = true; // false: the buttons appear when the question has been read

private:
    void OnAccepted() { Answer(CompanionChoiceOutcome::Accepted); }
    void OnDeclined() { Answer(CompanionChoiceOutcome::Declined); }
    void Answer(CompanionChoiceOutcome value);
    Task<> AskAsync(CompanionDialogLine line, CancelToken token);

    CompanionQuestion question;
    Event<> Answered;
    bool hasAnswered = false;
    BOOST_DESCRIBE_CLASS(CompanionQuestionPopupController, (CompanionPopupController), (), (), ())
};

// The owl asks whether it may help for a while. Above it stands what the help is about: a picture of it, or the cards on which the
// player has overlooked numbers.
class CompanionChoicePopupController : public CompanionQuestionPopupController {
public:
    void Initialize(const CompanionChoicePlan& plan, float lingerSeconds);

protected:
    void OnAnswered() override;
    std::string Kind() const override { return "choice"; }

private:
    void ShowCards(const RoundResultSnapshot& round);

    Ref<Sprite> icon;
    Ref<SceneObject> cardsGrid;
    Template<CompanionCardView> cardPrefab;
    bool appliesToService = true;
    BOOST_DESCRIBE_CLASS(CompanionChoicePopupController, (CompanionQuestionPopupController), (), (), (icon, cardsGrid, cardPrefab))
};
Ref<CompanionChoicePopupController> ShowCompanionChoicePopup(const CompanionChoicePlan& plan, float lingerSeconds, const Mould& loaded = {});

// The owl offers something from the shop. A yes counts once the player has paid.
class CompanionOfferPopupController : public CompanionQuestionPopupController {
public:
    void Initialize(const CompanionOfferPlan& plan, float lingerSeconds);

protected:
    void OnAnswered() override;
    Task<> KeepPromiseAsync(CancelToken token) override;
    std::string Kind() const override { return "offer"; }

private:
    Ref<RewardView> prize;
    Ref<Label> priceLabel;
    CompanionPurchaseData purchase;
    std::string scenario;
    BOOST_DESCRIBE_CLASS(CompanionOfferPopupController, (CompanionQuestionPopupController), (), (), (prize, priceLabel))
};
Ref<CompanionOfferPopupController> ShowCompanionOfferPopup(const CompanionOfferPlan& plan, float lingerSeconds, const Mould& loaded = {});

}
