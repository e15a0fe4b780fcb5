/*
 * Keeps the running counts and averages of play, event progress, purchases and consents.
 * AddRoundStatistic closes a round: it takes the measurements, moves the day and round counts on,
 * empties the per-round counters into their averages and raises the change at the end. The event
 * methods work on a copy of the progress, and those that alter it write it back to EventsProgress.
 */
#include "model/PlayerStatistic.h"
#include "model/RoundStatistic.h"

namespace bingo {

namespace {

constexpr int MaxConsentRecords = 29;
constexpr int FormerCardsPerRound = 4; // an estimate for old profiles, which counted cards before they counted rounds

// Zeroes the counter and averages what it held; a round without any adds a 0, which counts too.
void Close(int& counter, MiddleValue& average)
{
    average.Add(std::exchange(counter, 0));
}

}

// ---- Days

DateTime PlayerStatistic::GetLaunchDayTime() const { return DateTime::Parse(LaunchDay).value_or(DateTime()); }
// Whole 24-hour spans since the first launch, not calendar days: after 1.9 days it is 1, and
// GetCurrentDay gives 2.
int PlayerStatistic::GetDays() const { return int((DateTime::UtcNow() - GetLaunchDayTime()).TotalDays()); }

// ---- Rounds

void PlayerStatistic::AddRoundStatistic(const RoundStatistic* round)
{
    // Comes before AddRoundsPlayed, whose estimate reads CardsPlayed with this round's cards in
    // it.
    if(round) AddMeasurement(*round);
    AddRoundOfDay();
    AddRoundsPlayed();
    if(round) {
        LastRoomPlayRate.Add(round->IsLastAvailableGame() ? 1 : 0);
        Close(BoughtCoinsForMoneyInCurrentRound, BoughtCoinsForMoneyPerRound);
        Close(BoughtBoostersForMoneyInCurrentRound, BoughtBoostersForMoneyPerRound);
        Close(BoughtBingosForCoinsInCurrentRound, BoughtBingoForCoinPerRound);
        Close(BoughtBoostersForCoinsInCurrentRound, BoughtBoostersForCoinsPerRound);
        Close(FreeCoinsInCurrentRound, FreeCoinsPerRound);
        Close(FreeBingoInCurrentRound, FreeBingoPerRound);
    }
    ++RoundsWithCardType;
    OnChanged();
}

void PlayerStatistic::AddMeasurement(const RoundStatistic& round)
{
    auto& delays = round.MarkNumberDelays();
    if(MarkNumberDelays.size() < delays.size()) MarkNumberDelays.resize(delays.size());
    for(std::size_t i = 0; i < delays.size(); ++i) MarkNumberDelays[i].Add(delays[i]);

    NumbersMissedRate.Add(round.GetNumbersMissedRate());
    UncalledNumberRate.Add(round.GetMarkUncalledNumberRate());
    FixUncalledNumberDelay.Add(round.FixUncalledNumberDelay());

    bool special = round.Mode() == PatternsMode::Special;
    (special ? ClaimBingoDelaySpecialPattern : ClaimBingoDelayStandardPatterns).Add(round.ClaimBingoDelay());
    (special ? MissedBingoRateSpecialPattern : MissedBingoRateStandardPatterns).Add(round.GetMissedBingoRate());
    (special ? BingoCombinationDefinitionErrorSpecialPattern : BingoCombinationDefinitionErrorStandardPatterns)
        .Add(round.GetBingoCombinationDefinitionError());

    BoosterActivationDelay.Add(round.BoosterActivationDelay());
    BoostersPurchasedInRound.Add(round.BoostersPurchasedInRound());
    CardsPerRound.Add(round.CardsCount());
    CardsPlayed += round.CardsCount();
}

void PlayerStatistic::AddRoundOfDay()
{
    int today = GetCurrentDay();
    if(LastPlayRoundDay == today) {
        ++RoundsInCurrentDay;
        return;
    }
    // Three rounds on day 5 leave the counter at 2, since the first one sets it to 0. The first
    // round on day 7 adds that 2 to RoundsPerDay and starts again; day 6 adds nothing.
    if(LastPlayRoundDay) RoundsPerDay.Add(RoundsInCurrentDay);
    LastPlayRoundDay = today;
    RoundsInCurrentDay = 0;
}

void PlayerStatistic::AddRoundsPlayed()
{
    // With no rounds counted yet, 42 cards give 10 rounds, and fewer than 4 cards give 1. From
    // then on each call adds 1.
    if(!RoundsPlayed && CardsPlayed > 0) RoundsPlayed = std::max(1, CardsPlayed / FormerCardsPerRound);
    else ++RoundsPlayed;
}

// ---- Special events

EventProgress PlayerStatistic::GetProgressForEvent(const GameEvent& event) const
{
    auto found = EventsProgress.find(event.Name);
    auto progress = found == EventsProgress.end() ? EventProgress() : found->second;
    auto targets = event.GetStep(progress.Step).Progresses.size();
    // A step may have more targets than the one before it.
    if(progress.Progress.size() < targets) progress.Progress.resize(targets);
    return progress;
}

void PlayerStatistic::AddGameEventProgress(const GameEvent& event, int progressIndex)
{
    auto progress = GetProgressForEvent(event);
    // A negative index turns into a huge size_t and fails the test, like one past the end, so
    // nothing is counted.
    if(std::size_t(progressIndex) < progress.Progress.size()) ++progress.Progress[progressIndex];
    EventsProgress[event.Name] = progress;
}

std::optional<RewardItems> PlayerStatistic::CompleteEventStep(const GameEvent& event)
{
    auto progress = GetProgressForEvent(event);
    auto& step = event.GetStep(progress.Step);
    if(!step.IsCompleted(progress)) return {};
    // Surplus carries over: 5 made towards a target of 3 leave 2 for the next step.
    for(std::size_t i = 0; i < step.Progresses.size(); ++i) progress.Progress[i] -= step.Progresses[i];
    // The last step repeats: with three steps, Step stays at 2. The local step still refers to the
    // finished one, so its reward is returned.
    progress.Step = std::min(progress.Step + 1, int(event.Steps.size()) - 1);
    EventsProgress[event.Name] = progress;
    return step.Reward;
}

// ---- Purchases and consents

void PlayerStatistic::AddPurchase()
{
    LastPurchaseTime = DateTime::UtcNow().ToString();
    ++PurchaseCount;
    OnChanged();
}

bool PlayerStatistic::AddRecordToGDPRLog(const std::string& record)
{
    auto& log = GDPRConsentLog;
    if(std::ranges::find(log, record) != log.end()) return false;
    // Leaves the newest 28 records, so that the new one makes 29: from a log of 35, the oldest 7
    // go.
    if(log.size() >= MaxConsentRecords) log.erase(log.begin(), log.end() - MaxConsentRecords + 1);
    log.push_back(record);
    return true;
}

void PlayerStatistic::AddPrivacyPolicyConsent(const std::vector<std::string>& log, int version)
{
    bool changed = std::exchange(PrivacyPolicyVersion, version) != version;
    // The |= calls AddRecordToGDPRLog for each record even when a change is already known; a
    // short-circuiting || would skip the rest.
    for(auto& record : log) changed |= AddRecordToGDPRLog(record);
    if(changed) OnChanged();
}

void PlayerStatistic::WithdrawConsent(const std::string& record)
{
    AddRecordToGDPRLog(record);
    OnChanged();
}

}
