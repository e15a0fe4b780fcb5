/*
 * Moves a figure across each card to pick up what daubs have uncovered. A daub that wins something
 * adds loot to the card's walker, and each daub wakes the walker if it is idle. From then on
 * Update counts down the time of the present step or pickup and chooses what comes next. The
 * walkers report through two callbacks, which raise WalkerChanged or hand the loot to Collect. The
 * end of the round stops them.
 */
#include "round/WalkerRound.h"

namespace bingo {

// ---- Paths

std::optional<Walker::Path> Walker::FindPath(GridPosition to) const
{
    constexpr int Side = CardData::Side;
    auto index = [](GridPosition at) { return std::size_t(at.x * Side + at.y); };
    std::array<int, Side * Side> from;
    from.fill(-1);
    std::vector<GridPosition> reached{at};
    // The start is its own origin, so it counts as visited and the search doesn't enter it again.
    from[index(at)] = int(index(at));
    // Breadth-first: cells join in order of distance, so the first way found to a cell is a
    // shortest one.
    for(std::size_t i = 0; i < reached.size() && reached[i] != to; ++i)
        for(auto [x, y] : {GridPosition{-1, 0}, {1, 0}, {0, -1}, {0, 1}}) {
            GridPosition next{reached[i].x + x, reached[i].y + y};
            if(next.x < 0 || next.y < 0 || next.x >= Side || next.y >= Side || from[index(next)] >= 0 || !card.At(next).clickedPosition) continue;
            from[index(next)] = int(index(reached[i]));
            reached.push_back(next);
        }
    if(from[index(to)] < 0) return {};
    Path found;
    for(auto back = to; back != at; back = {from[index(back)] / Side, from[index(back)] % Side}) found.insert(found.begin(), back);
    return found;
}

std::optional<Walker::Path> Walker::FindLoot() const
{
    std::optional<Path> best;
    // At equal distance the strict comparison keeps the older loot.
    for(auto& loot : loots)
        if(auto found = FindPath(loot.at); found && (!best || found->size() < best->size())) best = found;
    return best;
}

// ---- Walking

void Walker::CellDaubed(GridPosition cell)
{
    if(state != State::Idle) return;
    if(auto way = FindLoot()) Go(*way, true);
    else if(auto stroll = FindPath(cell); stroll && !stroll->empty()) Go(*stroll, false);
}

void Walker::Go(Path newPath, bool toLoot)
{
    path = std::move(newPath);
    isToLoot = toLoot;
    if(path.empty()) return To(State::Collecting, CollectingSeconds()); // the thing is in the walker's cell
    NextStep();
}

void Walker::NextStep()
{
    at = path.front();
    path.erase(path.begin());
    To(State::Moving, StepSeconds());
}

void Walker::To(State newState, float seconds)
{
    state = newState;
    left = seconds;
    if(Changed) Changed();
}

std::optional<Walker::Loot> Walker::TakeLoot()
{
    auto found = std::ranges::find(loots, at, &Loot::at);
    if(found == loots.end()) return {};
    auto loot = *found;
    loots.erase(found);
    return loot;
}

void Walker::Update(float seconds)
{
    if(state == State::Idle || (left -= seconds) > 0) return;
    if(state == State::Moving && isToLoot && path.empty()) return To(State::Collecting, CollectingSeconds());
    if(state == State::Moving && isToLoot) return NextStep();
    // Reached at the end of a pickup or of one step of a stroll. Loot that a stroll crosses is
    // taken without a pause, and other loot that has become reachable ends the stroll.
    if(auto loot = TakeLoot()) Collected(loot->at, loot->won);
    if(auto way = FindLoot()) return Go(*way, true);
    if(!path.empty()) return NextStep();
    To(State::Idle, 0);
}

void Walker::Stop()
{
    path.clear();
    loots.clear();
    if(state != State::Idle) To(State::Idle, 0);
}

// ---- The room

WalkerRound::WalkerRound(const Setup& setup, ICardProvider& cardProvider, IBallsSequenceProvider& ballsProvider,
    const std::map<PowerUpType, int>& othersPowerups, Walker::Figure figure)
    : ProgressRound(setup, cardProvider, ballsProvider, othersPowerups)
{
    for(int i = 0; i < int(Cards().size()); ++i) {
        // The callbacks capture the index and not the walker's address, which may change as the
        // vector grows.
        auto& walker = walkers.emplace_back(Cards()[std::size_t(i)].data, figure);
        walker.Changed = [this, i] { WalkerChanged(i); };
        walker.Collected = [this, i](GridPosition at, IProgressData::Step won) { Collect(i, at, won); };
    }
    Finished.Add(this, &WalkerRound::OnFinished);
}

void WalkerRound::OnDaubed(int card, GridPosition at, std::optional<IProgressData::Step> won)
{
    auto& walker = walkers[std::size_t(card)];
    if(won) {
        // The loot must be in the list before CellDaubed, or an idle walker would set out without
        // knowing of it.
        walker.AddLoot(at, *won);
        LootCreated(card, at, *won);
    }
    walker.CellDaubed(at);
}

void WalkerRound::OnUpdate(float seconds)
{
    for(int i = 0; i < int(walkers.size()); ++i)
        if(!CardAt(i).isBingo) walkers[std::size_t(i)].Update(seconds);
    ProgressRound::OnUpdate(seconds);
}

}
