#pragma once
#include "analytics/IBingoAnalytic.h"
#include "core/Price.h"
#include "round/BingoRound.h"
#include "round/RoundRewards.h"

namespace bingo {

class Game;
class Player;

// Reports a room and its rounds to the analytics: what a round cost, what it paid, and how it ended.
class RoundAnalytics : public Object {
public:
    RoundAnalytics(Ref<Player> player, Ref<Game> game) : player(player), game(game) {}

    void EnterRoom() const;
    void LeaveRoom() const;
    void StartRound(int cards, const std::optional<Price>& paid, PatternsMode mode, CardType cardType);
    void EndRound(const BingoRound& round, const RoundRewards& rewards) const; // after the rewards were paid
    void BreakOff(const BingoRound& round) const;                              // the player has left during a round
    void GiveUpCards(const std::optional<Price>& paid) const;                  // he has left before the round

private:
    EventParameters Owned() const; // what the player has now
    CurrencyAmounts Spent(const BingoRound& round) const;
    int Seconds() const;

    Ref<Player> player;
    Ref<Game> game;
    std::optional<Price> price;
    std::int64_t startRoundTime = 0;
};

}
