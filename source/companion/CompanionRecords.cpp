/*
 * Turns the cards of a round into counted snapshots and works out facts from the records: how many
 * cards the owl's balls reached, whether a single ball won the only bingo, and which name an offer
 * goes by. The functions keep no state of their own.
 */
#include "companion/CompanionRecords.h"

namespace bingo {

// ---- The cards at the end of a round

namespace {

CellState StateOf(const CellData& cell)
{
    // Number 0 marks the free cell. It is tested first, so that cell enters none of the totals,
    // whatever its other flags say.
    if(cell.number == 0) return CellState::FreeCell;
    if(cell.numberWasCalled) return cell.clickedPosition ? CellState::Correct : CellState::Missed;
    return cell.clickedPosition ? CellState::Incorrect : CellState::Uncalled;
}

}

RoundResultSnapshot ToSnapshot(const std::vector<BingoRound::Card>& cards)
{
    RoundResultSnapshot all;
    for(auto& card : cards) {
        CardSnapshot snapshot{.Cells = {}, .BingoClaimed = card.isBingo};
        for(int i = 0; i < int(snapshot.Cells.size()); ++i) {
            auto& cell = card.data.At({i / CardData::Side, i % CardData::Side});
            auto state = StateOf(cell);
            snapshot.Cells[std::size_t(i)] = {cell.number, state, cell.hasMagicBall, bool(cell.powerup)};
            snapshot.CorrectCount += state == CellState::Correct;
            snapshot.MissedCount += state == CellState::Missed;
            all.TotalUncalled += state == CellState::Uncalled;
        }
        all.TotalCorrect += snapshot.CorrectCount;
        all.TotalMissed += snapshot.MissedCount;
        all.Cards.push_back(snapshot);
    }
    return all;
}

// ---- What the owl wants to talk about

int RoundSnapshot::CountThrownCards(bool onlyClaimed) const
{
    // A set, because two balls on the same card must count as one card.
    std::set<int> cards;
    for(auto& one : throws) if(one.completed || !onlyClaimed) cards.insert(one.cardIndex);
    return int(cards.size());
}

int RoundSnapshot::HeroNumber() const
{
    if(claimed != 1 || CountThrownCards(true) != 1) return 0;
    // The search can't come up empty: the check above has made sure that a completed throw exists.
    // If that card got a second ball, completed or not, no single number can take the credit and
    // the result is 0.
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
