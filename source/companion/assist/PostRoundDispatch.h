#pragma once
#include "companion/assist/AssistPolicy.h"
#include "companion/assist/MagicBallAssist.h"
#include "companion/assist/OfferOutcomes.h"

namespace bingo {

enum class CompanionChoiceOutcome;

// After every round the owl decides what he talks about, has it put into words, and learns from the answer. Then the round
// counts: trials and rests are a round shorter.
class PostRoundDispatch : public Object {
public:
    PostRoundDispatch(Held<AssistStateStore> store, Held<OfferOutcomes> outcomes, Held<MagicBallAssist> magicBall) : store(store), outcomes(outcomes), magicBall(magicBall) {}

    struct PostRoundDispatchRequest {
        RoundSnapshot round;
        bool wasAssistActive = false; // he has pointed out numbers
    };
    Task<> HandlePostRoundAsync(PostRoundDispatchRequest request);
    void ApplyChoiceFromCompanionUI(CompanionChoiceOutcome outcome);
    void MarkCompanionFirstIntroCompleted(); // before that the owl helps with nothing

private:
    Task<> Speak(PostRoundDispatchRequest request);
    Task<> Offer(OfferDecision decision, RoundSnapshot round);
    std::optional<OfferDecision> Decide(const PostRoundDispatchRequest& request);
    OfferDecision BuildCompanionFirstIntroDecision() const;
    void EnrichIdleGreetingContext(IdleStatusContract& idle) const;
    void TellComparison(const OfferDecision& decision, int missed);
    void TakeBackPendingOffer();
    void TickAssistFeatureRounds();

    Held<AssistStateStore> store;
    Held<OfferOutcomes> outcomes;
    Held<MagicBallAssist> magicBall;
    RoundWindow window{8};
    IdleHistory idle;
    bool isFirstPostRoundInSession = true;
};

}
