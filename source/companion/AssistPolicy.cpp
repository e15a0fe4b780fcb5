/*
 * Gives each kind of help its trial and rest lengths, and settles which goes first. The magic ball
 * comes before Extra Time, both when they are introduced and when their questions are due.
 */
#include "companion/AssistPolicy.h"
#include "core/ApplicationConfig.h"

namespace bingo {

namespace {
constexpr int TrialRounds = 3, HintCooldown = 10, MagicBallCooldown = 10, ExtraTimeCooldown = 15; // rounds
// A negative setting means there is none: -1 gives the default of 10 rounds, while 0 is kept and
// means no rest.
int OwnOr(int configured, int otherwise) { return configured < 0 ? otherwise : configured; }
}

AssistPolicy::AssistPolicy(const AiCompanionConfig& config)
    : DaubHint(AssistFeature::DaubHint, TrialRounds, OwnOr(config.daubHintFeatureCooldownRounds, HintCooldown)),
      MagicBall(AssistFeature::MagicBallAutoArm, TrialRounds, OwnOr(config.magicBallFeatureCooldownRounds, MagicBallCooldown)),
      ExtraTime(AssistFeature::ExtraTime, TrialRounds, ExtraTimeCooldown) {}

AssistPolicy::Mode AssistPolicy::ExtraTimeMode(std::int64_t balance) const
{
    auto mode = ExtraTime.HelpWith(balance);
    // Only the first, free Extra Time is held back, until the magic ball has been shown and its
    // trial question answered.
    return mode == Mode::Demo && !MagicBall.IsIntroduced() ? Mode::None : mode;
}

bool AssistPolicy::CanOfferHints() const { return !DaubHint.IsResting() && Energy.CanCharge(Costs.daubHintPerRound); }

CompanionAssist* AssistPolicy::Decide()
{
    // The order is the priority. DaubHint isn't asked about here, and null means that no question
    // is due.
    for(auto assist : {&MagicBall, &ExtraTime})
        if(assist->PendingOffer() != CompanionAssist::Offer::None) return assist;
    return nullptr;
}

}
