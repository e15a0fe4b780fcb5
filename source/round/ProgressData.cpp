/*
 * Turns daubed numbers into steps on a card's tracks and decides when enough tracks are full.
 * StartRound begins each round by clearing the tracks and, where numbers have a kind, dealing the
 * shuffled numbers out. After that, DaubCell works out what a daub is worth and books it through
 * ComeOn, which returns the step for the caller to show.
 */
#include "round/ProgressData.h"
#include "core/MathUtility.h"

namespace bingo {

namespace {

std::vector<int> ShuffledNumbers(const CardData& card)
{
    auto numbers = card.GetNumbers();
    MathUtility::ShuffleNumbers(numbers);
    return numbers;
}

}

bool IProgressData::IsBingo(const std::vector<int>& reached) const
{
    // The steps are passed in, so a caller can test what has arrived instead of what is already
    // booked. A track may run past StepsForProgress, hence >=.
    return std::ranges::count_if(reached, [&](int steps) { return steps >= StepsForProgress; }) >= tracksForBingo;
}

std::vector<int> IProgressData::FullTracks() const
{
    std::vector<int> full;
    for(std::size_t i = 0; i < progress.size(); ++i) if(progress[i] >= StepsForProgress) full.push_back(int(i));
    return full;
}

int IProgressData::GetBingoProgressIndex()
{
    auto full = FullTracks();
    return full.empty() ? 0 : full.front();
}

IProgressData::Step IProgressData::ComeOn(int track, int kind, int steps)
{
    progress[std::size_t(track)] += steps;
    return {track, kind, steps};
}

// ---- A few numbers for each track

void UpgradeData::StartRound(const CardData& card)
{
    std::ranges::fill(progress, 0);
    trackByNumber.clear();
    bingoTrack.reset();
    auto numbers = ShuffledNumbers(card);
    auto taken = std::min(numbers.size(), progress.size() * std::size_t(StepsForProgress));
    // Integer division cuts the shuffled list into runs: with 3 steps, positions 0 to 2 belong to
    // track 0 and 3 to 5 to track 1. Numbers after the last run win nothing.
    for(std::size_t i = 0; i < taken; ++i) trackByNumber[numbers[i]] = int(i) / StepsForProgress;
}

std::optional<int> UpgradeData::KindOf(int number) const
{
    auto found = trackByNumber.find(number);
    return found == trackByNumber.end() ? std::nullopt : std::optional(found->second);
}

std::optional<IProgressData::Step> UpgradeData::DaubCell(const CardData&, int number)
{
    auto track = KindOf(number);
    return track ? std::optional(ComeOn(*track, *track, 1)) : std::nullopt;
}

int UpgradeData::GetBingoProgressIndex()
{
    if(auto full = FullTracks(); !bingoTrack && !full.empty()) bingoTrack = MathUtility::SelectRandomValue(full);
    return bingoTrack.value_or(0);
}

// ---- Columns that grow

std::optional<IProgressData::Step> TwoColumnsData::DaubCell(const CardData& card, int number)
{
    int column = CardData::GetColumnByNumber(number), height = 0;
    while(height < CardData::Side && card.At({column, CardData::Side - 1 - height}).clickedPosition) ++height;
    int grown = height - progress[std::size_t(column)];
    // One daub can close a gap: with 2 steps booked and the fourth cell already daubed, the third
    // makes the height 4, so 2 steps are added, of kind 3. Higher columns keep kind 3.
    return grown > 0 ? std::optional(ComeOn(column, std::min(height, 4) - 1, grown)) : std::nullopt;
}

// ---- The flight

void CityFlightData::StartRound(const CardData& card)
{
    std::ranges::fill(progress, 0);
    turbines = ShuffledNumbers(card);
    turbines.resize(std::min(turbines.size(), std::size_t(TurbineCount)));
}

std::optional<IProgressData::Step> CityFlightData::DaubCell(const CardData&, int number)
{
    auto kind = *KindOf(number);
    return ComeOn(0, kind, kind == Turbine ? TurbineSteps : 1);
}

}
