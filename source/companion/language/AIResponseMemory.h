#pragma once
#include "companion/CompanionRecords.h"

namespace bingo {

// The owl's last lines in each situation. Prompts list them, so that the model finds other words. They are stored.
class AIResponseMemory {
public:
    static std::vector<std::string> GetLast(const std::string& situation); // the newest first, two at most
    static void Add(const std::string& situation, std::string text);
};

// The names of these situations.
class AIKeyBuilder {
public:
    static constexpr auto LobbyGreeting = "LobbyGreeting|LobbyGreeting|default";
    static std::string ForPostRoundRecap(const RoundSnapshot& round);
    static std::string ForPostRoundOfferScoped(const OfferContextContract& offer);
    static std::string ForInRoundMagicBall(bool isOutOfBalls, const std::string& locale);
};

}
