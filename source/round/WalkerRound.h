#pragma once
#include "round/ProgressRound.h"

namespace bingo {

// A figure that walks over a card and collects the things that daubs have uncovered. It walks on daubed cells only, never
// diagonally, to the nearest thing. Things that it can't reach stay where they are.
class Walker {
public:
    struct Figure { float cellsPerSecond = 2.4f, collectingSeconds = 1; };
    struct Loot { GridPosition at; IProgressData::Step won; };

    Walker(const CardData& card, Figure figure) : card(card), figure(figure) {}
    void AddLoot(GridPosition at, IProgressData::Step won) { loots.push_back({at, won}); }
    void CellDaubed(GridPosition at); // an idle walker sets out
    void Update(float seconds);
    void Stop();

    enum class State { Idle, Moving, Collecting };
    State Doing() const { return state; }
    GridPosition At() const { return at; } // during a step, the cell that it leads to
    const std::vector<GridPosition>& Ahead() const { return path; } // the cells after At()
    const std::vector<Loot>& Waiting() const { return loots; } // the oldest first
    float StepSeconds() const { return 1 / figure.cellsPerSecond; }
    float CollectingSeconds() const { return figure.collectingSeconds; }

    std::function<void()> Changed;                                 // the state, or At()
    std::function<void(GridPosition, IProgressData::Step)> Collected;

private:
    using Path = std::vector<GridPosition>;

    std::optional<Path> FindPath(GridPosition to) const; // without the present cell
    std::optional<Path> FindLoot() const;                // the path to the nearest one
    std::optional<Loot> TakeLoot();
    void Go(Path newPath, bool toLoot);
    void NextStep();
    void To(State newState, float seconds);

    const CardData& card;
    Figure figure;
    State state = State::Idle;
    GridPosition at{2, 2};
    Path path; // the rest of it
    bool isToLoot = false;
    float left = 0;
    std::vector<Loot> loots;
};
BOOST_DESCRIBE_STRUCT(Walker::Figure, (), (cellsPerSecond, collectingSeconds))

// The rules of the rooms with a walker on each card.
class WalkerRound : public ProgressRound {
public:
    WalkerRound(const Setup& setup, ICardProvider& cardProvider, IBallsSequenceProvider& ballsProvider,
        const std::map<PowerUpType, int>& othersPowerups, Walker::Figure figure);
    const Walker& WalkerOf(int card) const { return walkers[std::size_t(card)]; }
    Event<int> WalkerChanged; // card

protected:
    void OnDaubed(int card, GridPosition at, std::optional<IProgressData::Step> won) override;
    void OnUpdate(float seconds) override;

private:
    void OnFinished(bool) { for(auto& walker : walkers) walker.Stop(); }

    std::vector<Walker> walkers; // a walker stops for good when its card has a bingo
};

}
