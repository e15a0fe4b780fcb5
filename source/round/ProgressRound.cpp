/*
 * Runs a round in which daubs win loot that fills tracks. For the player, a daub is booked in the
 * card's progress data at once, while the loot flies in a queue; its steps enter arrived only when
 * it lands, and arrived decides the bingo. Opponents skip the flight: their progress is tested
 * right after each daub, and their daubs also count down to their next power-up.
 */
#include "round/ProgressRound.h"

namespace bingo {

CardData ProgressCardProvider::GetUserCard()
{
    auto card = BasicCardProvider::GetUserCard();
    card.Progress = makeData();
    // The card must have its numbers by now, because StartRound may deal them out to the tracks.
    card.Progress->StartRound(card);
    return card;
}

ProgressRound::ProgressRound(const Setup& setup, ICardProvider& cardProvider, IBallsSequenceProvider& ballsProvider,
    const std::map<PowerUpType, int>& othersPowerups)
    : BingoRound(setup, cardProvider, ballsProvider), counted(Cards().size()), othersPowerups(othersPowerups), countSteps(setup.countSteps)
{
    for(auto& card : Cards()) arrived.emplace_back(card.data.Progress->Progress().size());
}

// ---- The player's daubs

void ProgressRound::FollowDaub(int card)
{
    auto& data = CardAt(card).data;
    for(int number : data.GetNumbers()) {
        auto at = *data.Find(number);
        // A cell that doesn't count yet isn't inserted, so it is looked at again after the next
        // daub; a counted number never wins twice.
        if(!data.At(at).Counts() || !counted[std::size_t(card)].insert(number).second) continue;
        OnDaubed(card, at, data.Progress->DaubCell(data, number));
    }
}

void ProgressRound::OnDaubed(int card, GridPosition at, std::optional<IProgressData::Step> won)
{
    if(!won) return;
    LootCreated(card, at, *won);
    Collect(card, at, *won);
}

void ProgressRound::Collect(int card, GridPosition at, IProgressData::Step won)
{
    flying.push_back({card, won, LootSeconds});
    LootFlies(card, at, won);
}

void ProgressRound::OnUpdate(float seconds)
{
    // Each loot starts with the same LootSeconds, so the queue stays sorted and only its front
    // needs a look.
    for(auto& loot : flying) loot.left -= seconds;
    while(InPlay() && !flying.empty() && flying.front().left <= 0) ArriveFirst();
}

void ProgressRound::LetAllArrive()
{
    while(InPlay() && !flying.empty()) ArriveFirst();
}

void ProgressRound::ArriveFirst()
{
    auto loot = flying.front();
    flying.erase(flying.begin());
    auto& steps = arrived[std::size_t(loot.card)];
    steps[std::size_t(loot.won.track)] += loot.won.steps;
    LootArrived(loot.card, loot.won);
    // Arrived steps are tested, not the booked ones, so the bingo waits for its last loot to land.
    if(!CardAt(loot.card).isBingo && Progress(loot.card).IsBingo(steps)) GoodBingo(loot.card);
}

// ---- The others

bool ProgressRound::PlayNumber(const std::shared_ptr<UserData>& other, CardData& card, int number)
{
    auto at = Overlooks() ? std::nullopt : card.Find(number);
    if(!at) return false;
    card.At(*at).numberWasCalled = card.At(*at).clickedPosition = true;
    card.Progress->DaubCell(card, number);
    ChargeOther(*other);
    if(!card.Progress->IsBingo()) return false;
    AddToTop(other);
    return true;
}

// Opponents have power-ups, too. Those that daub take effect on their cards.
void ProgressRound::ChargeOther(UserData& other)
{
    auto [found, isNew] = helped.try_emplace(&other);
    auto& [powerUps, leftSteps] = found->second;
    if(isNew) {
        powerUps.UpdateData(othersPowerups);
        leftSteps = countSteps;
    }
    // With countSteps 3, every third daub uses up one power-up while there are some left. The
    // opponent's cards share this countdown.
    if(--leftSteps > 0 || powerUps.Count() == 0) return;
    leftSteps = countSteps;
    auto type = powerUps.GetRandomPowerUp();
    powerUps.Remove(type);
    auto powerUp = GetPowerUp(type);
    if(powerUp->powerUpProfitType != PowerUpProfitType::Daub) return;
    for(auto& card : other.Cards)
        for(auto at : PowerUpsHelper::TakeCells(card, powerUp)) card.At(at).numberWasCalled = card.At(at).clickedPosition = true;
}

}
