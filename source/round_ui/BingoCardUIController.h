#pragma once
#include "engine/Button.h"
#include "round_ui/CardView.h"

namespace bingo {

// The card of the usual rooms, with its BINGO button. If the player presses it without a bingo, the card is locked for a while.
class BingoCardUIController : public BingoCardView {
public:
    void OnBingoClick() { if(round) round->Claim(index); }
    void ShowHints(bool value) override;

protected:
    void OnBegin() override;
    void ShowBingo(int place, bool isNew) override;
    void Update() override;

private:
    void OnBingoIsReady(int card);
    void OnAnyBingo(int, int);
    void OnCardBlocked(int card);
    void OnCardUnblocked(int card) { if(card == index) SwitchToPlayState(); }
    void SwitchToPlayState();
    void SwitchToBadCallState();
    void ShowBingoIsReady(); // the button pulses with hints, or if a magic ball completed the line

    Ref<SceneObject> disableCard;
    Ref<Label> unlockTimerLabel, bingoTitle;
    Ref<Button> bingoButton;
    bool isHinted = false, isFresh = true; // isFresh: nobody has got a bingo since this card's line was ready

    BOOST_DESCRIBE_CLASS(BingoCardUIController, (BingoCardView), (OnBingoClick), (), (disableCard, unlockTimerLabel, bingoTitle, bingoButton))
};

}
