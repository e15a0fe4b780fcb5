#pragma once
#include "round/MultiBingoRound.h"
#include "round_ui/CardView.h"

namespace bingo {

// A card that wins up to four times. Each line shines when it is complete, and one more of its treasures with it.
class MultiBingoCardView : public BingoCardView {
public:
    void SayBingo(int place) override { StartRoutine(SayCount(place)); }

protected:
    void OnBegin() override;
    void ShowBingo(int place, bool isNew) override; // one more

private:
    void OnWrongDaub(int card, GridPosition at) { if(card == index) Cell(at).PlayWrongDaub(); }
    void OnLineDrawn(int card, const BingoLine& line);
    void ShowTreasures(); // that are won
    MultiBingoRound& Multi() const { return static_cast<MultiBingoRound&>(*round); }
    Routine DrawLine(std::vector<GridPosition> cells);
    Routine SayCount(int place); // of the first one its place, then how many there are

    int saidCount = 0;
    std::vector<Ref<Sprite>> sockets, treasures;
    BOOST_DESCRIBE_CLASS(MultiBingoCardView, (BingoCardView), (), (), (sockets, treasures))
};

}
