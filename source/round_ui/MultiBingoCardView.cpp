#include "round_ui/MultiBingoCardView.h"
#include "content/ScenesManager.h"
#include "core/AudioManager.h"
#include "engine/Class.h"
#include "engine/Tween.h"
#include "model/GameFlow.h"

namespace bingo {

REGISTER(MultiBingoCardView);

namespace {
constexpr double CellSeconds = 0.15; // from one cell of a new line to the next
}

void MultiBingoCardView::OnBegin()
{
    auto game = As<ExoticGame>(ScenesManager::Instance()->GetCurrentGame());
    for(std::size_t i = 0; game && i < std::min(treasures.size(), game->Loots.size()); ++i) {
        treasures[i]->SetPicture("loot_" + game->Loots[i]);
        treasures[i]->SetAlpha(0.43f);
    }
    round->WrongDaub.Add(this, &MultiBingoCardView::OnWrongDaub);
    Multi().LineDrawn.Add(this, &MultiBingoCardView::OnLineDrawn);
    for(auto& line : Multi().DrawnLines(index)) for(auto at : line.GridPositions) Cell(at).ShowLine();
    ShowTreasures();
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
        co_await Seconds(CellSeconds);
    }
}

// One daub can complete several lines. Then the caller says the new total once.
Routine MultiBingoCardView::SayCount(int place)
{
    co_await Seconds(CellSeconds);
    int count = std::min(Multi().BingoCount(index), MultiBingoRound::MaxBingoCount);
    if(std::exchange(saidCount, count) == count) co_return;
    if(count == 1) co_return BingoCardView::SayBingo(place);
    AudioManager::PlaySound(fmt::format("BingoFanfare_{}", count), FanfareVolume);
    AudioManager::PlayVoice(count == 2 ? "DoubleBingo" : count == 3 ? "TripleBingo" : "SuperBingo");
}

void MultiBingoCardView::ShowTreasures()
{
    for(std::size_t i = 0; i < std::min(sockets.size(), std::size_t(Multi().BingoCount(index))); ++i) {
        sockets[i]->SetPicture("socket_full");
        treasures[i]->SetAlpha(1);
    }
}

void MultiBingoCardView::ShowBingo(int place, bool isNew)
{
    ShowTreasures();
    int count = Multi().BingoCount(index);
    if(isNew) {
        auto& newest = sockets[std::min(sockets.size(), std::size_t(count)) - 1]->Owner();
        newest.SetScale(1.4f);
        ScaleTween::Begin(newest, 0.5f, {1, 1, 1})->SetEase(Ease::Back);
    }
    if(count >= MultiBingoRound::MaxBingoCount) BingoCardView::ShowBingo(place, isNew);
}

}
