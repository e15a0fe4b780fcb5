#pragma once
#include "core/RewardItems.h"

namespace bingo {

class ITagConfigProvider;

// How far the player is in a room's special event.
struct EventProgress {
    int Step = 0;
    std::vector<int> Progress; // a counter for each target of the step
    bool operator==(const EventProgress&) const = default;
};
BOOST_DESCRIBE_STRUCT(EventProgress, (), (Step, Progress))

struct GameEventStep {
    std::vector<int> Progresses; // the targets
    RewardItems Reward; // coins, chips and power-ups

    bool IsCompleted(const EventProgress& progress) const;
};
BOOST_DESCRIBE_STRUCT(GameEventStep, (), (Progresses, Reward))

// A ladder of steps that a room's bingos climb; each step pays. The last one can be climbed again and again.
struct GameEvent {
    std::string Name, GameName; // the second is the room's
    std::vector<GameEventStep> Steps;

    const GameEventStep& GetStep(int stepIndex) const; // the last one for everything beyond it
};
BOOST_DESCRIBE_STRUCT(GameEvent, (), (Name, GameName, Steps))

struct GameEventsConfig {
    std::vector<GameEvent> Events;

    void Initialize(const ITagConfigProvider& provider);
    const GameEvent* GetGameEventForGame(const std::string& gameName) const; // the first one listed; none for most rooms
};

}
