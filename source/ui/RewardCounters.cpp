/*
 * Lets a prize fly from its picture to the counters. Pay first sets each counter back by the
 * amount that is still to come, then starts one Fly routine for each part, which sends out the
 * pieces and calls Land on the counter when the first one arrives. The player's own balance is
 * only read here, so the counters merely catch up with it. The experience view keeps the same
 * order, Begin before Land, but works out level and progress from the total experience.
 */
#include "ui/RewardCounters.h"
#include "core/AudioManager.h"
#include "core/BingoConfig.h"
#include "core/FormatUtility.h"
#include "core/GameContext.h"
#include "engine/Class.h"
#include "engine/Clocks.h"
#include "engine/Tween.h"
#include "model/Player.h"
#include "model/Reward.h"

namespace bingo {

REGISTER(RewardCounter);
REGISTER(RewardCounters);
REGISTER(XPCounterView);

namespace {

std::string Gain(int landed) { return landed > 0 ? "+" + FormatUtility::FormatWithThousandsSeparator(landed) : ""; }

std::int64_t BalanceOf(const Player& player, EntityType type)
{
    switch(type) {
        case EntityType::money: return player.Coins();
        case EntityType::bingo: return player.Bingo();
        case EntityType::powerup: return player.PowerupsCount();
        case EntityType::key: return player.Keys();
        default: return 0;
    }
}

}

// ---- A balance

void RewardCounter::Begin(int toLand)
{
    // The player's balance is taken to include the prize already. With 500 coins and 40 on the
    // way, the counter begins at 460 and Land brings it back to 500.
    balance = BalanceOf(*Player::Instance(), type) - toLand;
    ShowBalance();
    landed = 0;
    gain->SetText("");
}

// He may have spent some of it before it lands.
void RewardCounter::ShowBalance() { amount->Count(std::max<std::int64_t>(balance, 0)); }

void RewardCounter::Land(int count)
{
    balance += count;
    landed += count;
    ShowBalance();
    gain->SetText(Gain(landed));
    icon->SetTrigger("Change");
}

// ---- On the way

std::vector<Ref<SceneObject>> RewardFlight::Begin(const Mould& piece, Ref<SceneObject> parent, const Reward& reward, Vector3 from, Vector3 to)
{
    constexpr int MostPieces = 7;
    constexpr EntityType Heaps[]{EntityType::money, EntityType::bingo, EntityType::xp, EntityType::powerup, EntityType::key};
    bool isHeap = std::ranges::find(Heaps, reward.Type) != std::end(Heaps);
    Vector2 start = parent->WorldToLocal(from), end = parent->WorldToLocal(to);
    std::vector<Ref<SceneObject>> flying;
    // Heaps send one piece for each unit up to seven, so 3 coins give 3 pieces and 50 give 7.
    // Other types send a single piece whatever the count.
    for(int i = 0; i < (isHeap ? std::min(reward.Count, MostPieces) : 1); ++i) {
        auto one = flying.emplace_back(AddChild(piece, parent));
        one->GetBelow<RewardIcons>()->Show(reward.Type, Player::Instance()->ExperienceMode());
        // Spreads the middle points of the paths: the first three pieces swerve by (-90, -80), (0,
        // 60) and (90, -80).
        Vector2 aside{float(i % 3 - 1) * 90, i % 2 ? 60.f : -80.f};
        one->SetPosition(start);
        PathTween::Begin(*one, Seconds, {start, start + (end - start) * 0.3f + aside, end}, BetweenPieces * float(i))->SetEase(Ease::In);
        // The fade waits for the flight and this piece's own delay, so each piece vanishes as it
        // reaches the target.
        AlphaTween::Begin(*one, 0.08f, 0, Seconds + BetweenPieces * float(i));
    }
    return flying;
}

const char* RewardFlight::LandingSound(EntityType type)
{
    switch(type) {
        case EntityType::money: return "CoinsLand";
        case EntityType::bingo: return "ChipsLand";
        case EntityType::xp: return "XpFill";
        case EntityType::powerup: return "PowerupLand";
        case EntityType::key: return "KeyCollected";
        case EntityType::partPuzzle: return "PuzzlePiece";
        case EntityType::partPattern: return "StarCollected";
        default: return "LootCollected";
    }
}

// ---- A prize

void RewardCounters::Pay(const RewardView& prize, Ref<SceneObject> source)
{
    constexpr float BeforeFirst = 1.1f, BetweenParts = 0.3f; // seconds
    auto& parts = prize.Parts();
    for(auto& counter : counters) {
        auto part = std::ranges::find(parts, counter->Type(), &RewardPart::Type);
        bool isPaid = part != parts.end();
        // Counters that get nothing begin with 0 and thus show the full balance.
        counter->Begin(isPaid ? part->Amount : 0);
        if(row) counter->SetActive(isPaid);
    }
    // Comes after the unpaid counters are hidden and before the flights, which read the counters'
    // positions.
    if(row) row->Reposition();
    // The parts set off at 1.1, 1.4, 1.7 seconds and so on. Without a common source each flies
    // from its own item, so Items must match Parts in order and number.
    for(std::size_t i = 0; i < parts.size(); ++i)
        StartRoutine(Fly(parts[i], source ? source : prize.Items()[i], BeforeFirst + BetweenParts * float(i)));
}

Routine RewardCounters::Fly(RewardPart part, Ref<SceneObject> from, float delay)
{
    auto found = std::ranges::find(counters, part.Type, [](auto& one) { return one->Type(); });
    // A part that has no counter here is skipped without a flight or a sound.
    if(found == counters.end()) co_return;
    auto& counter = **found;
    co_await Seconds(delay);
    auto flying = RewardFlight::Begin(piece, front, {part.Amount, part.Type}, from->WorldPosition(), counter.Target());
    co_await Seconds(RewardFlight::Seconds);
    // The whole amount is added as the first piece arrives; the others only follow for show and
    // are destroyed after the wait below.
    counter.Land(part.Amount);
    AddChild(landing, front)->SetWorldPosition(counter.Target());
    AudioManager::PlaySound(RewardFlight::LandingSound(part.Type));
    co_await Seconds(RewardFlight::BetweenPieces * float(flying.size()));
    for(auto& one : flying) one->Destroy();
}

// ---- Experience

void XPCounterView::Begin(int newToLand)
{
    player = Player::Instance();
    toLand = newToLand;
    wanted = Read();
    // Sets the bar directly, so it doesn't climb to its starting value.
    progress->SetValue(wanted);
}

void XPCounterView::Land(int count)
{
    toLand -= count;
    landed += count;
    gain->SetText(Gain(landed));
    int before = shownLevel;
    wanted = Read();
    // Read has just updated shownLevel. On a new level the bar starts from empty instead of
    // dropping back from the old level's value.
    if(shownLevel != before) progress->SetValue(0);
    star->SetTrigger("Change");
}

// Takes the experience on its way off the total and finds the level for the rest. If level 5
// starts at 1000, the player has 50 in it and 120 are to land, the total is 930. With level 4
// starting at 800 and needing 200, it shows level 4, "130/200", and returns 0.65.
float XPCounterView::Read()
{
    auto& levels = GameContext::BingoConfig->LevelsConfig;
    auto mode = player->ExperienceMode();
    std::int64_t all = levels.GetAbsoluteXpCount(mode, player->Level()) + player->Xp() - toLand;
    // Never shows a level above the one the player really has.
    shownLevel = std::min(levels.GetLevelByExpCount(mode, all), player->Level());
    std::int64_t here = all - levels.GetAbsoluteXpCount(mode, shownLevel);
    int needed = levels.GetRequestExpForLevelUp(mode, shownLevel);
    level->SetText(std::to_string(shownLevel));
    experience->SetText(fmt::format("{}/{}", here, needed));
    return float(here) / float(std::max(needed, 1));
}

void XPCounterView::LateUpdate()
{
    float value = progress->Value();
    // The bar rises by at most the frame's seconds, so from 0.2 to 0.65 takes 0.45 seconds. A
    // lower target is taken over at once.
    if(value != wanted) progress->SetValue(value < wanted ? std::min(wanted, value + clocks.Delta()) : wanted);
}

}
