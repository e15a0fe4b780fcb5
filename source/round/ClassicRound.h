#pragma once
#include "round/BingoRound.h"

namespace bingo {

// The usual rules: a line of called and daubed numbers wins, and the player has to claim it. He may daub a number before its
// call, and take such a daub back. A false claim locks the card for a while.
class ClassicRound : public BingoRound {
public:
    ClassicRound(const Setup& setup, ICardProvider& cardProvider, IBallsSequenceProvider& ballsProvider);
    void Tap(int card, GridPosition at) override;
    void Claim(int card) override;

protected:
    void FollowDaub(int card) override;
    bool PlayNumber(const std::shared_ptr<UserData>& other, CardData& card, int number) override;
    void OnUpdate(float seconds) override; // unlocks cards when their time is up
};

}
