/*
 * Reads the rooms' events, finds the one for a room, and tells which step applies and whether its
 * targets are met.
 */
#include "core/GameEvents.h"
#include "core/ITagConfigProvider.h"

namespace bingo {

bool GameEventStep::IsCompleted(const EventProgress& progress) const
{
    // The size test keeps std::equal from reading past the counters. Targets 3 and 5 are met by 4
    // and 5, but not by a lone 3.
    return progress.Progress.size() >= Progresses.size()
        && std::equal(Progresses.begin(), Progresses.end(), progress.Progress.begin(), [](int target, int done) { return done >= target; });
}

// With three steps, index 7 gives the last. An event without steps throws.
const GameEventStep& GameEvent::GetStep(int stepIndex) const { return Steps.at(std::min(std::size_t(stepIndex), Steps.size() - 1)); }

void GameEventsConfig::Initialize(const ITagConfigProvider& provider)
{
    Events = provider.GetRequiredObjectByTag<std::vector<GameEvent>>("game_events");
    for(auto& event : Events)
        // An event pays nothing else.
        for(auto& step : event.Steps) step.Reward = {.Coins = step.Reward.Coins, .Bingos = step.Reward.Bingos, .Powerups = step.Reward.Powerups};
}

const GameEvent* GameEventsConfig::GetGameEventForGame(const std::string& gameName) const
{
    auto found = std::ranges::find(Events, gameName, &GameEvent::GameName);
    // The pointer leads into Events, so it doesn't outlast the next Initialize.
    return found == Events.end() ? nullptr : &*found;
}

}
