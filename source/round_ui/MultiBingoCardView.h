#pragma once
#include "round/MultiBingoRound.h"
#include "round_ui/CardView.h"

namespace bingo {

// A card that can win up to four times. Each complete line lights up, together with one more treasure.
class MultiBingoCardView : public BingoCardView {
public:
    void SayBingo(int place) override { StartRoutine(SayCount(place)); }

protected:
    void OnBegin() override;
    void ShowBingo(int place, bool isNew) override;

private:
    void OnWrongDaub(int card, GridPosition at) { if(card == index) Cell(at).PlayWrongDaub(); }
    void OnLineDrawn(int card, const BingoLine& line);
    void ShowTreasures(); // one for each bingo
    MultiBingoRound& Multi() const { return static_cast<MultiBingoRound&>(*round); }
    Routine DrawLine(std::vector<GridPosition> cells);
    Routine SayCount(int place); // for the first bingo its place, then the number of bingos

    int saidCount = 0;
    std::vector<Ref<Sprite>> sockets, treasures;
    BOOST_DESCRIBE_CLASS(MultiBingoCardView, (BingoCardView), (), (), (sockets, treasures))
};

}
