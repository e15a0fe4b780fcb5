/*
 * Keeps the saved progress of one kind of help, from the first demo through trial rounds to use of
 * the player's own balance. HelpWith picks the mode, CountUse records that the help was given,
 * EndRound counts the round and may raise an offer, and Answer settles that offer. Help pauses
 * while an offer is pending or a rest is running.
 */
#include "companion/CompanionAssist.h"
#include "core/PersistenceManager.h"
#include "engine/Json.h"

namespace bingo {

CompanionAssist::CompanionAssist(AssistFeature feature, int trialRounds, int cooldownRounds)
    : key(fmt::format("assist_state_v2_{}", int(feature))), trialRounds(std::max(trialRounds, 1)), cooldownRounds(cooldownRounds)
{
    // Without a saved state an empty object is read. Malformed JSON is logged, and construction
    // goes on.
    try { engine::ReadJson(engine::ParseJson(PersistenceManager::GetString(key, "{}")), state); }
    catch(const engine::JsonError& error) { engine::LogError("{}: {}", key, error.what()); }
}

void CompanionAssist::Save() const
{
    PersistenceManager::SetString(key, engine::ToJson(state));
    PersistenceManager::Save();
}

CompanionAssist::Mode CompanionAssist::HelpWith(std::int64_t balance) const
{
    if(IsResting() || PendingOffer() != Offer::None) return Mode::None;
    if(state.purchaseBalanceEnabled) return balance > 0 ? Mode::Purchase : Mode::None;
    return state.trialRoundsLeft > 0 ? Mode::Trial : Mode::Demo;
}

void CompanionAssist::CountUse(Mode mode)
{
    state.demoShown = true;
    // A demo leads straight to the trial question and uses up no trial round, since wasUsed stays
    // false.
    if(mode == Mode::Demo) state.trialOfferPending = true;
    else wasUsed = true;
    Save();
}

// A round in which he had nothing to help with doesn't count.
void CompanionAssist::EndRound(std::int64_t balance)
{
    if(state.featureCooldownRounds > 0) --state.featureCooldownRounds;
    // An empty balance goes first and leads back to a free trial. Otherwise a used round counts:
    // from 3 rounds left, three used rounds give 2, 1 and 0, and the third raises the purchase
    // question.
    if(HasRunOut(balance)) state.trialOfferPending = true;
    else if(wasUsed && --state.trialRoundsLeft <= 0) state.purchaseOfferPending = true;
    if(PendingOffer() != Offer::None) state.purchaseBalanceEnabled = false;
    wasUsed = false;
    Save();
}

CompanionAssist::Offer CompanionAssist::PendingOffer() const
{
    return state.trialOfferPending ? Offer::Trial : state.purchaseOfferPending ? Offer::Purchase : Offer::None;
}

void CompanionAssist::Answer(bool isAccepted)
{
    // Read before the flags are cleared, because a yes allows spending only if the purchase was
    // the question.
    auto offer = PendingOffer();
    state.trialOfferPending = state.purchaseOfferPending = false;
    state.trialRoundsLeft = isAccepted ? trialRounds : 0;
    state.purchaseBalanceEnabled = isAccepted && offer == Offer::Purchase;
    // A no never shortens a rest that is already longer.
    if(!isAccepted) state.featureCooldownRounds = std::max(state.featureCooldownRounds, cooldownRounds);
    Save();
}

}
