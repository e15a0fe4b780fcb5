#pragma once
#include "round/ProgressRound.h"

namespace bingo {

// Somebody who walks over a card and collects what its daubs have brought to light. He goes along daubed cells only,
// never across a corner, to what is nearest; what he can't reach waits for him.
class Walker {
public:
    struct Figure { float cellsPerSecond = 2.4f, collectingSeconds = 1; };
    struct Loot { GridPosition at; IProgressData::Step won; };

    Walker(const CardData& card, Figure figure) : card(card), figure(figure) {}
    void AddLoot(GridPosition at, IProgressData::Step won) { loots.push_back({at, won}); }
    void CellDaubed(GridPosition at); // a reason to go, if he stands idle
    void Update(float seconds);
    void Stop();

    enum class State { Idle, Moving, Collecting };
    State Doing() const { return state; }
    GridPosition At() const { return at; } // or where the step that he makes leads
    const std::vector<GridPosition>& Ahead() const { return path; } // the cells after that
    const std::vector<Loot>& Waiting() const { return loots; } // the oldest first
    float StepSeconds() const { return 1 / figure.cellsPerSecond; }
    float CollectingSeconds() const { return figure.collectingSeconds; }

    std::function<void()> Changed;                                 // he makes a step, begins to collect, or stands idle
    std::function<void(GridPosition, IProgressData::Step)> Collected;

private:
    using Path = std::vector<GridPosition>;

    std::optional<Path> FindPath(GridPosition to) const; // without the cell where he stands
    std::optional<Path> FindLoot() const;                // to the nearest
    std::optional<Loot> TakeLoot();
    void Go(Path newPath, bool toLoot);
    void NextStep();
    void To(State newState, float seconds);

    const CardData& card;
    Figure figure;
    State state = State::Idle;
    GridPosition at{2, 2};
    Path path; // what is left of it
    bool isToLoot = false;
    float left = 0;
    std::vector<Loot> loots;
};
BOOST_DESCRIBE_STRUCT(Walker::Figure, (), (cellsPerSecond, collectingSeconds))

// A room where on each card somebody collects.
class WalkerRound : public ProgressRound {
public:
    WalkerRound(const Setup& setup, ICardProvider& cardProvider, IBallsSequenceProvider& ballsProvider, const std::map<PowerUpType, int>& othersPowerups, Walker::Figure figure);
    const Walker& WalkerOf(int card) const { return walkers[std::size_t(card)]; }
    Event<int> WalkerChanged; // of that card

protected:
    void OnDaubed(int card, GridPosition at, std::optional<IProgressData::Step> won) override;
    void OnUpdate(float seconds) override;

private:
    void OnFinished(bool) { for(auto& walker : walkers) walker.Stop(); }

    std::vector<Walker> walkers; // gone with its card's bingo
};

}
