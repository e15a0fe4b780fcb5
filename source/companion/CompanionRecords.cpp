#include "companion/CompanionRecords.h"

namespace bingo {

int RoundSnapshot::CountThrownCards(bool onlyClaimed) const
{
    std::set<int> cards;
    for(auto& one : throws) if(one.completed || !onlyClaimed) cards.insert(one.cardIndex);
    return int(cards.size());
}

int RoundSnapshot::HeroNumber() const
{
    if(claimed != 1 || CountThrownCards(true) != 1) return 0;
    auto hero = std::ranges::find(throws, true, &MagicBallThrowRecord::completed);
    return std::ranges::count(throws, hero->cardIndex, &MagicBallThrowRecord::cardIndex) == 1 ? hero->number : 0;
}

std::string OfferDecision::VariantText() const
{
    bool isMagicBall = feature == AssistFeature::MagicBallAutoArm;
    switch(context.variant) {
        case OfferVariant::TrialOffer: return isMagicBall ? "magic_ball_trial_offer" : "trial";
        case OfferVariant::TrialStatus: return isMagicBall ? "magic_ball_trial_status" : "trial_status";
        case OfferVariant::PurchaseOffer: return isMagicBall ? "magic_ball_purchase_offer" : "purchase_offer";
        default: return "idle";
    }
}

}
