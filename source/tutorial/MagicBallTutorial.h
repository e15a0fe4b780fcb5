#pragma once
#include "round/BingoRound.h"

namespace bingo {

class GameController;
class TutorialPopup;

// After some rounds, a player who has never used a magic ball gets two, unless the companion throws balls for him. Early in
// a round, the owl shows him how to drag one onto the last open cell of his card's middle row, and that its number is
// called next.
class MagicBallTutorial : public Object {
public:
    static bool CanPlay(const GameController& room, const BingoRound::Setup& setup);
    MagicBallTutorial(GameController& room, BingoRound::Setup& setup); // and prepares the round for it
    Task<> Play();

private:
    static constexpr int RoundsBefore = 4, Gift = 2;
    static constexpr float SecondsToDrag = 15;

    Task<bool> TryTeachDrag(CancelToken token); // a failure ends the lesson, and not the round
    Task<> TeachDrag(CancelToken token);
    void OnCellDaubed(int card, GridPosition at, BingoRound::Why why);

    Ref<GameController> room;
    int triggerNumber = 0; // when it is called, the lesson begins
    Ref<TutorialPopup> popup;
    bool wasDropped = false;
};

}
