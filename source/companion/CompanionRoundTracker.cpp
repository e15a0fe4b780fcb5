/*
 * Keeps the score of one round by listening to its events. Watch clears the old figures and
 * subscribes; a call then notes the number in missed for the cards that need it, and daubs and
 * power-ups take it off again. Daubs and claims are also timed by the real clock. The flag
 * isOwlsBall ties together the events of a single daub, so OnCellDaubed has to run before the
 * handlers that read it. Finish turns the figures into a snapshot and a log line, while
 * FindOverlooked and WinsWith answer questions during the round.
 */
#include "companion/CompanionRoundTracker.h"
#include "companion/NearBingoDetector.h"
#include "engine/Clocks.h"
#include "round/ClassicRound.h"

namespace bingo {

void CompanionRoundTracker::Watch(Ref<BingoRound> newRound)
{
    round = newRound;
    // Null for a round of another kind. That switches off the near misses and WinsWith, but the
    // counting goes on.
    isClassic = dynamic_cast<ClassicRound*>(round.Get());
    run = 0;
    counts = {};
    calls.clear();
    missed.clear();
    claimedCards.clear();
    nearMisses.clear();
    readySince.clear();
    places.clear();
    round->CellDaubed.Add(this, &CompanionRoundTracker::OnCellDaubed);
    round->Events.NumberWasCalled.Add(this, &CompanionRoundTracker::OnNumberWasCalled);
    round->Events.CalledNumberWasMarked.Add(this, &CompanionRoundTracker::OnCalledNumberWasMarked);
    round->Events.CellDaubedByPowerup.Add(this, &CompanionRoundTracker::OnCellDaubedByPowerup);
    round->Events.CellWasDaubed.Add(this, &CompanionRoundTracker::OnCellWasDaubed);
    round->Events.BingoIsReady.Add(this, &CompanionRoundTracker::OnBingoIsReady);
    round->Events.CardBingo.Add(this, &CompanionRoundTracker::OnCardBingo);
    round->Events.PowerUpWasUsed.Add(this, &CompanionRoundTracker::OnPowerUpWasUsed);
}

// ---- What is called, and daubed

void CompanionRoundTracker::OnNumberWasCalled(int number)
{
    // Only this run starts anew with each call, so quickRunsOf2 and quickRunsOf3 count quick daubs
    // made between two calls. The field run is left alone and carries on.
    counts.quickRun = 0;
    auto before = missed.size();
    for(int card = 0; card < int(round->Cards().size()); ++card) {
        auto& data = round->Cards()[std::size_t(card)].data;
        auto at = data.Find(number);
        if(at && !claimedCards.contains(card) && !data.At(*at).clickedPosition) missed.insert({card, number});
    }
    // A number that no card needs isn't kept, so it can't break a run in CountRuns.
    if(missed.size() > before) calls.push_back({number, clocks.Real()});
}

void CompanionRoundTracker::OnCellDaubed(int card, GridPosition at, BingoRound::Why why)
{
    isOwlsBall = why == BingoRound::Why::MagicBall && magicBall->HasThrown(round->Cards()[std::size_t(card)].data.At(at).number);
}

void CompanionRoundTracker::OnCalledNumberWasMarked(int card, int number)
{
    // A ball thrown by the owl also settles the number, but it says nothing about the player's
    // speed.
    missed.erase({card, number});
    if(!isOwlsBall) CountReaction(number);
}

void CompanionRoundTracker::CountReaction(int number)
{
    // The search goes backwards to find the latest call of this number that is still undaubed.
    auto call = std::ranges::find_if(calls.rbegin(), calls.rend(), [&](auto& one) { return one.number == number && !one.isDaubed; });
    if(call == calls.rend()) return; // the same number on another card: the first daub has counted
    call->isDaubed = true;
    auto reaction = clocks.Real() - call->calledAt;
    bool isQuick = reaction <= QuickDaubWindow;
    ++counts.reactions;
    counts.reactionSeconds += reaction;
    counts.quickDaubs += isQuick;
    counts.quickRun = isQuick ? counts.quickRun + 1 : 0;
    // Comparing with == counts a run once, when it reaches the length. Three quick daubs after one
    // call add 1 to the runs of 2 and 1 to the runs of 3.
    counts.quickRunsOf2 += counts.quickRun == 2;
    counts.quickRunsOf3 += counts.quickRun == 3;
    run = isQuick ? run + 1 : 0;
    // Reactions of 1.0, 2.0 and 2.4 seconds bring run to 3 and raise the event. A fourth quick
    // daub makes it 4 and raises nothing; a slow one sets it back to 0.
    if(run == QuickRun) QuickDaubs();
}

// ---- How close the player comes, and what he wins

// One of the owl's balls never leads to the next.
void CompanionRoundTracker::OnCellWasDaubed(int card)
{
    auto& one = round->Cards()[std::size_t(card)];
    // The exchange stands first so that the flag is cleared whichever condition ends the method.
    // Otherwise it could still be set at a later daub.
    if(std::exchange(isOwlsBall, false) || !isClassic || one.IsLocked() || round->HasBingo(one.data, false)) return;
    auto missing = NearBingoDetector::TryGetMagicBallNearBingo(one.data, round->Lines());
    // A card that still lacks the same number as before isn't announced again. The new number is
    // stored in the same step.
    if(!missing || std::exchange(nearMisses[card], *missing) == *missing) return;
    if(!magicBall->OnNearMiss(card, *missing)) NearMiss(card, *missing);
}

void CompanionRoundTracker::OnBingoIsReady(int card)
{
    // The first time stays: if the event comes again for a card, the claim is still measured from
    // the beginning.
    if(!readySince.emplace(card, clocks.Real()).second) return;
    nearMisses.erase(card);
    magicBall->OnBingoIsReady(card);
}

void CompanionRoundTracker::OnCardBingo(int card, int place)
{
    auto ready = readySince.find(card);
    bool wasReady = ready != readySince.end();
    // Only a card's first claim is timed, and only if its bingo was ready before. The counter
    // claims below takes in the others too.
    if(wasReady && !claimedCards.contains(card)) {
        ++counts.readyClaims;
        counts.claimSeconds += clocks.Real() - ready->second;
    }
    ++counts.claims;
    // A claim counts as instant if no ready bingo came before it, or if it follows the power-up
    // closely: used at 10.0 and claimed at 11.5 gives 1.5 seconds, within the window of 2. The
    // start value of lastInstantAt, -4, keeps a clock near 0 out of that window.
    counts.instantClaims += !wasReady || clocks.Real() - counts.lastInstantAt <= InstantBingoWindow;
    if(place > 0) places.push_back(place);
    claimedCards.insert(card);
    nearMisses.erase(card);
    magicBall->OnCardBingo(card);
}

void CompanionRoundTracker::OnPowerUpWasUsed(PowerUpType type)
{
    if(type != PowerUpType::InstantBingo) return;
    ++counts.instantUses;
    counts.lastInstantAt = clocks.Real();
}

// ---- The end

int CompanionRoundTracker::CountRuns(int length) const
{
    int found = 0, daubed = 0;
    for(auto& call : calls) {
        // For daubed, daubed, daubed, missed, daubed, daubed, a length of 2 gives 2 and a length
        // of 3 gives 1, as a longer run counts once.
        daubed = call.isDaubed ? daubed + 1 : 0;
        found += daubed == length;
    }
    return found;
}

RoundSnapshot CompanionRoundTracker::Finish() const
{
    RoundSnapshot result{.missed = int(missed.size()), .claimed = counts.claims, .activeCards = int(round->Cards().size()),
        .bingoTotal = round->CountAllBingo(), .claimPlaces = places, .throws = magicBall->Throws(),
        .cards = std::make_shared<RoundResultSnapshot>(ToSnapshot(round->Cards()))};
    result.instant = std::max(counts.instantUses, counts.instantClaims);
    if(!places.empty() && counts.readyClaims > 0) result.bestPlace = *std::ranges::min_element(places);
    auto average = [](double sum, int count) { return count > 0 ? sum / count : 0; };
    LogInfo("CompanionRoundTracker Summary → missed:{}, quick:{}, streak2Q:{}, streak3Q:{}, streak2:{}, streak3:{}, avgReact:{:.2f}s | "
        "total_bingo_claimed:{}, claimAvg:{:.2f}s | num_bingo_instant_claimed:{}, best_place:{}, bingo_total:{}, active_cards:{}, "
        "claim_top3_count:{}, claim_places:{}",
        result.missed, counts.quickDaubs, counts.quickRunsOf2, counts.quickRunsOf3, CountRuns(2), CountRuns(3),
        average(counts.reactionSeconds, counts.reactions), result.claimed, average(counts.claimSeconds, counts.readyClaims), result.instant,
        result.bestPlace, result.bingoTotal, result.activeCards,
        std::ranges::count_if(places, [](int place) { return place <= 3; }), fmt::join(places, ","));
    LogInfo("instant_bingo [final] uses:{} card_claims:{}", counts.instantUses, counts.instantClaims);
    return result;
}

// ---- For the owl's words during the round

int CompanionRoundTracker::FindOverlooked(float seconds, bool isInView) const
{
    auto isMeant = [&](int card) {
        bool isSeen = card >= firstInView && card < firstInView + countInView;
        return isSeen == isInView && !round->Cards()[std::size_t(card)].IsLocked();
    };
    // The calls are in the order in which they came, so the first match has waited longest. What
    // counts is missed, not isDaubed: a number daubed on one card may still be open on another.
    for(auto& call : calls) {
        bool isOpen = std::ranges::any_of(missed, [&](auto& one) { return one.second == call.number && isMeant(one.first); });
        if(isOpen && clocks.Real() - call.calledAt >= seconds) return call.number;
    }
    return 0;
}

bool CompanionRoundTracker::WinsWith(int number) const
{
    return isClassic && std::ranges::any_of(round->Cards(), [&](auto& card) {
        // A card that isn't close to a bingo gives an empty optional, which equals no number.
        return !card.IsLocked() && NearBingoDetector::TryGetNearBingo(card.data, round->Lines()) == number;
    });
}

}
