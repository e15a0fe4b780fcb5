#include "round_ui/MultiBingoCardView.h"
#include "content/ScenesManager.h"
#include "core/AudioManager.h"
#include "engine/Class.h"
#include "engine/Tween.h"
#include "model/GameFlow.h"

namespace bingo {

REGISTER(MultiBingoCardView);

void MultiBingoCardView::OnBegin()
{
    auto game = As<ExoticGame>(ScenesManager::Instance()->GetCurrentGame());
    for(std::size_t i = 0; game && i < std::min(treasures.size(), game->Loots.size()); ++i) {
        treasures[i]->SetPicture("loot_" + game->Loots[i]);
        treasures[i]->SetAlpha(0.43f);
    }
    auto& multi = static_cast<MultiBingoRound&>(*round);
    round->WrongDaub.Add(this, &MultiBingoCardView::OnWrongDaub);
    multi.LineDrawn.Add(this, &MultiBingoCardView::OnLineDrawn);
    round->Events.CardBingo.Add(this, &MultiBingoCardView::OnCardBingo);
}

void MultiBingoCardView::OnLineDrawn(int card, const BingoLine& line)
{
    if(card == index) StartRoutine(DrawLine(line.GridPositions));
}

Routine MultiBingoCardView::DrawLine(std::vector<GridPosition> cells)
{
    for(auto at : cells) {
        Cell(at).ShowLine();
        Cell(at).PlayDaub();
        co_await Seconds(0.15);
    }
}

void MultiBingoCardView::SayBingo(int place) const
{
    int count = static_cast<MultiBingoRound&>(*round).BingoCount(index);
    if(count == 1) BingoCardView::SayBingo(place);
    else AudioManager::PlayVoice(count == 2 ? "DoubleBingo" : count == 3 ? "TripleBingo" : "SuperBingo");
}

void MultiBingoCardView::OnCardBingo(int card, int place)
{
    if(card != index) return;
    int count = static_cast<MultiBingoRound&>(*round).BingoCount(index);
    if(auto won = std::size_t(count - 1); won < sockets.size()) {
        sockets[won]->SetPicture("socket_full");
        treasures[won]->SetAlpha(1);
        sockets[won]->Owner().SetScale(1.4f);
        ScaleTween::Begin(sockets[won]->Owner(), 0.5f, {1, 1, 1})->SetEase(Ease::Back);
    }
    if(count == MultiBingoRound::MaxBingoCount) StartRoutine(Congratulate(place));
}

}
