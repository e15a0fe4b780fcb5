#pragma once
#include "companion/CompanionRecords.h"

namespace bingo {

// What the owl said last in each situation, so that he can be asked for other words. It lasts over runs of the game.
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
