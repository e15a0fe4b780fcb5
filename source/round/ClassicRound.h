#pragma once
#include "round/BingoRound.h"

namespace bingo {

// The usual rules: a line of daubed numbers wins, and has to be claimed. A number may be daubed ahead of its call, and
// the daub be taken back; a false claim locks the card for a while.
class ClassicRound : public BingoRound {
public:
    ClassicRound(const Setup& setup, ICardProvider& cardProvider, IBallsSequenceProvider& ballsProvider);
    void Tap(int card, GridPosition at) override;
    void Claim(int card) override;

protected:
    void FollowDaub(int card) override;
    bool PlayNumber(const std::shared_ptr<UserData>& other, CardData& card, int number) override;
    void OnUpdate(float seconds) override; // locks run out
};

}
