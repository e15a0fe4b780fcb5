/*
 * Keeps one card's button, lock and crosses in step with its round. OnBegin subscribes to the
 * round's events, and the handlers for a lock or a ready bingo ignore other cards by comparing the
 * index. A bad call switches the card to a locked state, for which Update shows the countdown.
 * ShowBingoIsReady decides whether the button pulses, so it is called again after changes that can
 * affect this.
 */
#include "round_ui/BingoCardUIController.h"
#include "core/Localisation.h"
#include "engine/Class.h"
#include "engine/Format.h"
#include "engine/Tween.h"

namespace bingo {

REGISTER(BingoCardUIController);

void BingoCardUIController::OnBegin()
{
    round->Events.BingoIsReady.Add(this, &BingoCardUIController::OnBingoIsReady);
    round->Events.CardBingo.Add(this, &BingoCardUIController::OnAnyBingo);
    round->Events.CardBlocked.Add(this, &BingoCardUIController::OnCardBlocked);
    round->Events.CardUnblocked.Add(this, &BingoCardUIController::OnCardUnblocked);
    bingoTitle->SetText(Localisation::GetString(Localisation::BingoGame_BingoCard_BINGObtn_Title));
    SwitchToPlayState();
    // The card may already be locked when the view begins.
    if(Card().lockedFor > 0) SwitchToBadCallState();
}

void BingoCardUIController::Update()
{
    if(!round || Card().lockedFor <= 0) return;
    // Rounding up keeps the timer above zero until the lock ends: 61.2 seconds left become 62,
    // shown as 1 and 2, if BadCallLockTime is no shorter.
    auto left = std::int64_t(std::ceil(std::min(Card().lockedFor, BingoRound::BadCallLockTime)));
    unlockTimerLabel->SetText(Format(Localisation::GetString(Localisation::BingoGame_BingoCard_UnlockTimer), {left / 60, left % 60}));
}

void BingoCardUIController::SwitchToPlayState()
{
    disableCard->SetActive(false);
    bingoButton->SetInteractable(true);
    ForEachCell([&](auto at) { Cell(at).ShowCross(false); });
}

void BingoCardUIController::OnCardBlocked(int card)
{
    if(card != index) return;
    SwitchToBadCallState();
    Owner().SetTurn(-3);
    TurnTween::Begin(Owner(), BingoRound::BadCallShakeSeconds, 0)->SetEase(Ease::Bounce);
}

void BingoCardUIController::SwitchToBadCallState()
{
    disableCard->SetActive(true);
    bingoButton->SetInteractable(false);
    ShowBingoIsReady();
    // A cross marks a daub whose number hasn't been called.
    ForEachCell([&](auto at) { Cell(at).ShowCross(Data().At(at).clickedPosition && !Data().At(at).numberWasCalled); });
}

void BingoCardUIController::ShowBingo(int place, bool isNew)
{
    ShowBingoIsReady();
    bingoButton->SetInteractable(false);
    if(auto line = round->FindLine(Data())) for(auto at : line->GridPositions) Cell(at).ShowLine();
    BingoCardView::ShowBingo(place, isNew);
}

void BingoCardUIController::ShowHints(bool value)
{
    BingoCardView::ShowHints(value);
    isHinted = value;
    ShowBingoIsReady();
}

void BingoCardUIController::OnBingoIsReady(int card)
{
    if(card != index) return;
    isFresh = true;
    ShowBingoIsReady();
}

void BingoCardUIController::OnAnyBingo(int, int)
{
    // A bingo on whichever card ends the magic pulse here.
    isFresh = false;
    ShowBingoIsReady();
}

void BingoCardUIController::ShowBingoIsReady()
{
    auto line = Card().IsLocked() || !round->InPlay() ? std::nullopt : round->FindLine(Data());
    // Without hints, the button pulses only for a complete line with a magic ball's cell, from the
    // moment the bingo is ready until the next bingo.
    bool isMagic = isFresh && line && std::ranges::any_of(line->GridPositions, [&](auto at) { return Data().At(at).hasMagicBall; });
    Pulse(bingoButton->Owner(), isMagic || (isHinted && !Card().IsLocked() && round->HasBingo(Data(), false)), 1.08f);
}

}
