/*
 * Follows a round through its events and keeps, for each number on each card, when it was called
 * and how it was marked. Delays are recorded as the events arrive, as differences of the game
 * clock, so a call must precede its mark and a ready bingo its claim. The rates are worked out
 * from the stored cards on request and can be asked for at any point of the round.
 */
#include "model/RoundStatistic.h"
#include "engine/Clocks.h"
#include "model/Player.h"
#include "round/RoundEvents.h"

namespace bingo {

namespace {

// The total goes in beside the share: 3 of 4 gives 4 and 0.75. A total of 0 gives a share of 0
// instead of a division by zero.
MiddleValue Share(int part, int of)
{
    return {std::uint64_t(of), of ? double(part) / of : 0};
}

}

RoundStatistic::RoundStatistic(RoundEvents& round, Player& player, const std::vector<std::vector<int>>& cardNumbers, PatternsMode mode,
    bool last)
    : player(&player), mode(mode), last(last), lastPowerUpsCount(player.PowerupsCount())
{
    for(auto& numbers : cardNumbers) {
        auto& card = cards.emplace_back();
        // The bare index creates the entry. Find later treats a number without one as not being on
        // the card.
        for(int number : numbers) card.numbers[number];
    }
    round.NumberWasCalled.Add(this, &RoundStatistic::OnNumberCalled);
    round.CalledNumberWasMarked.Add(this, &RoundStatistic::OnCalledNumberMarked);
    round.NotCalledNumberWasMarked.Add(this, &RoundStatistic::OnNotCalledNumberMarked);
    round.NumberWasUnmarked.Add(this, &RoundStatistic::OnNumberUnmarked);
    round.BingoIsReady.Add(this, &RoundStatistic::OnBingoIsReady);
    round.CardBingo.Add(this, &RoundStatistic::OnCardBingo);
    round.CardBlocked.Add(this, &RoundStatistic::OnCardBlocked);
    round.CardUnblocked.Add(this, &RoundStatistic::OnCardUnblocked);
    round.PowerUpIsReady.Add(this, &RoundStatistic::OnPowerUpIsReady);
    round.PowerUpWasUsed.Add(this, &RoundStatistic::OnPowerUpUsed);
    player.EntitiesChanged.Add(this, &RoundStatistic::OnPlayerChanged);
}

// Null means that the number isn't on the card, while a card index out of range throws.
RoundStatistic::NumberInfo* RoundStatistic::Find(int card, int number)
{
    auto& numbers = cards.at(card).numbers;
    auto found = numbers.find(number);
    return found == numbers.end() ? nullptr : &found->second;
}

// ---- Numbers

void RoundStatistic::OnNumberCalled(int number)
{
    // A number called while the card is blocked or finished stays uncalled for it, so it doesn't
    // count against the player.
    for(int card = 0; card < CardsCount(); ++card)
        if(auto info = Find(card, number); info && cards[card].enabled) info->called = clocks.Game();
}

void RoundStatistic::OnCalledNumberMarked(int card, int number)
{
    auto info = Find(card, number);
    if(!info || !info->called) return;
    int before = 0; // other cards with the number, daubed already
    for(int other = 0; other < CardsCount(); ++other) {
        auto there = Find(other, number);
        before += other != card && there && there->calledAndClicked;
    }
    info->calledAndClicked = true;
    // The delay is filed by how many other cards had the number daubed before. If one of three
    // cards has it already, the next goes to index 1.
    markNumberDelays.at(before).Add(clocks.Game() - *info->called);
}

void RoundStatistic::OnNotCalledNumberMarked(int card, int number)
{
    auto info = Find(card, number);
    if(!info) return;
    // A permanent mark isn't turned back into a temporary one, but the time is renewed with each
    // mark.
    if(info->uncalledMark == UncalledMark::None) info->uncalledMark = UncalledMark::Temporary;
    info->uncalledMarkTime = clocks.Game();
}

void RoundStatistic::OnNumberUnmarked(int card, int number)
{
    auto info = Find(card, number);
    if(!info) return;
    // Taking back a temporary mark removes the error from the rate. A permanent one still counts.
    if(info->uncalledMark == UncalledMark::Temporary) info->uncalledMark = UncalledMark::None;
    fixUncalledNumberDelay.Add(info->uncalledMarkTime ? clocks.Game() - *info->uncalledMarkTime : 0);
}

// ---- Bingos

void RoundStatistic::OnBingoIsReady(int card)
{
    auto& available = cards.at(card).bingoAvailable;
    // Only the first time is kept, so further bingos on the card don't shorten the measured delay.
    if(!available) available = clocks.Game();
}

void RoundStatistic::OnCardBingo(int index, int)
{
    auto& card = cards.at(index);
    card.enabled = false;
    card.bingoClaimed = true;
    if(card.bingoAvailable) claimBingoDelay.Add(clocks.Game() - *card.bingoAvailable);
}

void RoundStatistic::OnCardBlocked(int index)
{
    auto& card = cards.at(index);
    card.enabled = false;
    ++badCalls;
    // Wrong marks still standing when the card is blocked become permanent, so unmarking them
    // later no longer clears the error.
    for(auto& [number, info] : card.numbers)
        if(info.uncalledMark == UncalledMark::Temporary) info.uncalledMark = UncalledMark::Permanent;
}

void RoundStatistic::OnCardUnblocked(int card) { cards.at(card).enabled = true; }

// ---- Power-ups

void RoundStatistic::OnPowerUpIsReady() { powerUpReady = clocks.Game(); }
void RoundStatistic::OnPowerUpUsed(PowerUpType) { boosterActivationDelay.Add(clocks.Game() - powerUpReady); }

void RoundStatistic::OnPlayerChanged(const PlayerFields& fields, bool)
{
    if(!fields.Contains(PlayerField::Powerups)) return;
    int count = player->PowerupsCount();
    // The exchange moves the baseline on a fall too, so power-ups used up don't hide later gains:
    // from 5 to 3 to 6 adds 0 and then 3.
    boostersPurchased += std::max(0, count - std::exchange(lastPowerUpsCount, count));
}

// ---- Rates

MiddleValue RoundStatistic::GetNumbersMissedRate() const
{
    // The result is the daubed share of the called numbers: 18 of 20 gives 0.9.
    int called = 0, daubed = 0;
    for(auto& card : cards)
        for(auto& [number, info] : card.numbers)
            if(info.called) ++called, daubed += info.calledAndClicked;
    return Share(daubed, called);
}

MiddleValue RoundStatistic::GetMarkUncalledNumberRate() const
{
    int errors = 0, total = 0;
    for(auto& card : cards)
        for(auto& [number, info] : card.numbers) {
            bool error = info.uncalledMark != UncalledMark::None;
            errors += error;
            // A number both marked too early and daubed later counts once in the total. One error
            // and 19 other daubed numbers give 0.05.
            total += error || info.calledAndClicked;
        }
    return Share(errors, total);
}

MiddleValue RoundStatistic::GetMissedBingoRate() const
{
    MiddleValue rate;
    for(auto& card : cards)
        if(card.bingoAvailable) rate.Add(card.bingoClaimed ? 0 : 1);
    return rate;
}

MiddleValue RoundStatistic::GetBingoCombinationDefinitionError() const
{
    // Claims are counted by card but bad calls by block, so one card can add several. 3 claims and
    // 1 bad call give 0.25.
    int claims = int(std::ranges::count(cards, true, &Card::bingoClaimed));
    return Share(badCalls, claims + badCalls);
}

}
