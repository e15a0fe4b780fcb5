#pragma once
#include "round/Card.h"

namespace bingo {

// A card's progress in the rooms where cards collect things. A daub can advance one of the card's tracks. When
// enough tracks are full, the card has its bingo.
class IProgressData {
public:
    struct Step { int track, kind, steps; }; // kind: which thing the player sees flying to the track

    IProgressData(int tracks, int stepsForProgress, int tracksForBingo)
        : StepsForProgress(stepsForProgress), progress(std::size_t(tracks)), tracksForBingo(tracksForBingo) {}
    virtual ~IProgressData() = default;
    virtual void StartRound(const CardData& card) = 0;
    virtual std::optional<Step> DaubCell(const CardData& card, int number) = 0; // after the daub; nothing: no track advances
    virtual std::optional<int> KindOf(int /*number*/) const { return {}; }      // the thing that this number will win

    const int StepsForProgress; // that fill a track
    const std::vector<int>& Progress() const { return progress; }
    bool IsBingo() const { return IsBingo(progress); }
    bool IsBingo(const std::vector<int>& reached) const;
    virtual int GetBingoProgressIndex(); // the full track; the first one if there are several

protected:
    std::vector<int> FullTracks() const;
    Step ComeOn(int track, int kind, int steps);
    std::vector<int> progress;

private:
    int tracksForBingo;
};

// A few numbers of the card belong to each track.
class UpgradeData : public IProgressData {
public:
    using IProgressData::IProgressData;
    void StartRound(const CardData& card) override;
    std::optional<Step> DaubCell(const CardData& card, int number) override;
    std::optional<int> KindOf(int number) const override;
    int GetBingoProgressIndex() override; // a random one if there are several, but always the same for a card

private:
    std::map<int, int> trackByNumber;
    std::optional<int> bingoTrack;
};

// Each column is a track. Its progress is the number of daubed cells from the bottom up, without a gap.
class TwoColumnsData : public IProgressData {
public:
    TwoColumnsData(int stepsForProgress, int tracksForBingo) : IProgressData(CardData::Side, stepsForProgress, tracksForBingo) {}
    void StartRound(const CardData&) override { std::ranges::fill(progress, 0); }
    std::optional<Step> DaubCell(const CardData& card, int number) override;
};

// A flight, as the only track. Every number is an engine: a propeller moves the plane by one step,
// one of the few turbines by five.
class CityFlightData : public IProgressData {
public:
    enum Buster { Propeller, Turbine };
    static constexpr int Steps = 24, StepsToTown = 8, TurbineCount = 2, TurbineSteps = 5;

    CityFlightData() : IProgressData(1, Steps, 1) {}
    void StartRound(const CardData& card) override;
    std::optional<Step> DaubCell(const CardData& card, int number) override;
    std::optional<int> KindOf(int number) const override { return std::ranges::find(turbines, number) == turbines.end() ? Propeller : Turbine; }

private:
    std::vector<int> turbines;
};

}
