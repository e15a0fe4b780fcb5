#pragma once
#include "engine/Button.h"
#include "round_ui/CardView.h"

namespace bingo {

// The card of the usual rooms, with its BINGO button. Pressed too early, it puts a lock on the card for a while.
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
    void ShowBingoIsReady(); // with hints only; after a magic ball everybody sees it, until the next bingo

    Ref<SceneObject> disableCard;
    Ref<Label> unlockTimerLabel, bingoTitle;
    Ref<Button> bingoButton;
    bool isHinted = false, isFresh = true; // no bingo has come since its line was ready

    BOOST_DESCRIBE_CLASS(BingoCardUIController, (BingoCardView), (OnBingoClick), (), (disableCard, unlockTimerLabel, bingoTitle, bingoButton))
};

}
