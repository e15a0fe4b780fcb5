/*
 * Lets the player daub ahead of the calls and makes him claim his lines, while an opponent wins as
 * soon as one of his lines is complete. FollowDaub only announces a bingo; Claim takes it or locks
 * the card, and OnUpdate runs that lock down.
 */
#include "round/ClassicRound.h"

namespace bingo {

ClassicRound::ClassicRound(const Setup& setup, ICardProvider& cardProvider, IBallsSequenceProvider& ballsProvider)
    : BingoRound(setup, cardProvider, ballsProvider)
{
    if(OthersCount() == 0) OfferBingos(setup.cards + 1); // enough for all of the player's cards
}

void ClassicRound::Tap(int card, GridPosition at)
{
    if(!InPlay() || CardAt(card).IsLocked()) return;
    Land(card, at);
    auto& cell = Cell(card, at);
    if(!cell.clickedPosition) return Daub(card, at, Why::Tap);
    // A daub on a called number stays. The free centre is marked as called, so it can't be undone
    // either.
    if(cell.numberWasCalled) return;
    cell.clickedPosition = false;
    CellChanged(card, at);
    Events.NumberWasUnmarked(card, cell.number);
}

void ClassicRound::Claim(int card)
{
    auto& claimed = CardAt(card);
    if(!InPlay() || claimed.IsLocked()) return;
    if(HasBingo(claimed.data, false)) return GoodBingo(card);
    // The lock lasts 0.5 + 15 = 15.5 seconds, so the full 15 remain after the shake.
    claimed.lockedFor = BadCallShakeSeconds + BadCallLockTime;
    Events.CardBlocked(card);
}

void ClassicRound::FollowDaub(int card)
{
    Events.CellWasDaubed(card);
    if(InPlay() && HasBingo(CardAt(card).data, false)) Events.BingoIsReady(card);
}

bool ClassicRound::PlayNumber(const std::shared_ptr<UserData>& other, CardData& card, int number)
{
    if(auto at = Overlooks() ? std::nullopt : card.Find(number)) card.At(*at).numberWasCalled = card.At(*at).clickedPosition = true;
    if(!HasBingo(card, true)) return false;
    AddToTop(other);
    return true;
}

void ClassicRound::OnUpdate(float seconds)
{
    for(int i = 0; InPlay() && i < int(Cards().size()); ++i) {
        auto& card = CardAt(i);
        // Cards without a lock are skipped before anything is subtracted. With 0.1 seconds left, a
        // step of 0.25 gives -0.15, and the card opens.
        if(card.lockedFor <= 0 || (card.lockedFor -= seconds) > 0) continue;
        card.lockedFor = 0;
        Events.CardUnblocked(i);
        if(!card.IsLocked()) FollowDaub(i); // numbers that were called meanwhile can have completed a line
    }
}

}
