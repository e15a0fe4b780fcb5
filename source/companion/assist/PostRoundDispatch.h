#pragma once
#include "companion/assist/AssistPolicy.h"
#include "companion/assist/MagicBallAssist.h"
#include "companion/assist/OfferOutcomes.h"

namespace bingo {

enum class CompanionChoiceOutcome;

// Decides after each round what the owl talks about, has that put into words, and applies the player's answer. Then trials and rests
// become a round shorter.
class PostRoundDispatch : public Object {
public:
    PostRoundDispatch(Held<AssistStateStore> store, Held<OfferOutcomes> outcomes, Held<MagicBallAssist> magicBall)
        : store(store), outcomes(outcomes), magicBall(magicBall) {}

    struct PostRoundDispatchRequest {
        RoundSnapshot round;
        bool wasAssistActive = false; // the owl has pointed out numbers
    };
    Task<> HandlePostRoundAsync(PostRoundDispatchRequest request);
    void ApplyChoiceFromCompanionUI(CompanionChoiceOutcome outcome);
    void MarkCompanionFirstIntroCompleted(); // until then the owl gives no help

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
