#pragma once
#include "round/Card.h"

namespace bingo {

// What a card collects in the rooms where cards collect things: some daubs bring one of its tracks on, and when enough
// tracks are full, the card has its bingo.
class IProgressData {
public:
    struct Step { int track, kind, steps; }; // the kind is what the player sees flying there

    IProgressData(int tracks, int stepsForProgress, int tracksForBingo) : StepsForProgress(stepsForProgress), progress(std::size_t(tracks)), tracksForBingo(tracksForBingo) {}
    virtual ~IProgressData() = default;
    virtual void StartRound(const CardData& card) = 0;
    virtual std::optional<Step> DaubCell(const CardData& card, int number) = 0; // once it is daubed; nothing: no track cares
    virtual std::optional<int> KindOf(int /*number*/) const { return {}; }      // what waits under it

    const int StepsForProgress; // fill a track
    const std::vector<int>& Progress() const { return progress; }
    bool IsBingo() const { return IsBingo(progress); }
    bool IsBingo(const std::vector<int>& reached) const;
    virtual int GetBingoProgressIndex(); // the track that has brought it; the first of several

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
    int GetBingoProgressIndex() override; // one of several, and always the same one of a card

private:
    std::map<int, int> trackByNumber;
    std::optional<int> bingoTrack;
};

// Each column is a track: as high as the daubed cells that stand on its foot without a gap.
class TwoColumnsData : public IProgressData {
public:
    TwoColumnsData(int stepsForProgress, int tracksForBingo) : IProgressData(CardData::Side, stepsForProgress, tracksForBingo) {}
    void StartRound(const CardData&) override { std::ranges::fill(progress, 0); }
    std::optional<Step> DaubCell(const CardData& card, int number) override;
};

// One long flight. Every number is an engine: a propeller brings it on by a step, one of the few turbines by five.
class CityFlightData : public IProgressData {
public:
    enum Buster { Propeller, Turbine };
    static constexpr int Steps = 24, TurbineCount = 2, TurbineSteps = 5;

    CityFlightData() : IProgressData(1, Steps, 1) {}
    void StartRound(const CardData& card) override;
    std::optional<Step> DaubCell(const CardData& card, int number) override;
    std::optional<int> KindOf(int number) const override { return std::ranges::find(turbines, number) == turbines.end() ? Propeller : Turbine; }

private:
    std::vector<int> turbines;
};

}
