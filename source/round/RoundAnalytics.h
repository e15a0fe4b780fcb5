#pragma once
#include "analytics/IBingoAnalytic.h"
#include "core/Price.h"
#include "round/BingoRound.h"
#include "round/RoundRewards.h"

namespace bingo {

class Game;
class Player;

// Tells the analytics of a room and of its rounds: what was paid for one, what it has brought, and how it ended.
class RoundAnalytics : public Object {
public:
    RoundAnalytics(Ref<Player> player, Ref<Game> game) : player(player), game(game) {}

    void EnterRoom() const;
    void LeaveRoom() const;
    void StartRound(int cards, const std::optional<Price>& paid, PatternsMode mode, CardType cardType);
    void EndRound(const BingoRound& round, const RoundRewards& rewards) const; // all of it is the player's by now
    void BreakOff(const BingoRound& round) const;                              // he has left a round that was paid for
    void GiveUpCards(const std::optional<Price>& paid) const;                  // or before it began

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
