#pragma once
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "round/BingoRound.h"
#include "ui/LabelHelpers.h"

namespace bingo {

void Pulse(SceneObject& object, bool value, float scale); // draws the player's attention to a button

// One cell of a card. Its picture shows the state of the number.
class BingoCardCellUIController : public Component {
public:
    Event<GridPosition> Clicked, MagicBallDropped;
    void Setup(GridPosition place, const CellData& data, bool isTall);
    void Show(const CellData& data); // as it is now
    void ShowCalled(bool value) { isHinted = value; }
    void ShowLine(); // marks the cell as part of a winning line, for good
    void ShowCross(bool value) { cross->SetActive(value); }
    void ExpectPowerUp(Ref<SceneObject> value) { flying = value; } // its picture appears when it lands
    void Arrive(const CellData& data);
    void PlayDaub();
    void PlayLanding();
    void PlayWrongDaub();
    void PlayProfit(const std::string& text);
    void OnCellCardClicked() { Clicked(at); }
    void ProcessMagicBallDrop() { MagicBallDropped(at); }

protected:
    void OnDisabled() override { if(flying) flying->Destroy(); }

private:
    Ref<Sprite> face, mark;
    Ref<Label> number, profit;
    Ref<SceneObject> cross;
    GridPosition at;
    std::string ending;
    Ref<SceneObject> flying;
    bool isHinted = false, isInLine = false;

    BOOST_DESCRIBE_CLASS(BingoCardCellUIController, (Component), (OnCellCardClicked), (), (face, mark, number, profit, cross))
};

// One of the player's cards. It follows the state of the round, even if it is created in the middle of one, and passes taps on
// to the round. The derived classes show bingos and mistakes in the way of their room.
class BingoCardView : public Component {
public:
    Event<int, GridPosition> MagicBallDropped;

    void BeginGame(int index, BingoRound& round);
    BingoCardCellUIController& Cell(GridPosition at) { return *cells[std::size_t(at.x * CardData::Side + at.y)]; }
    const CardData& Data() const { return Card().data; }
    virtual void ShowHints(bool value); // highlights called numbers that the player hasn't daubed
    virtual void SayBingo(int place);
    void ShowPrize(int coins) { coinsLabel->Count(coins); } // of the bingos won so far
    void HidePrize() { coinsLabel->Owner().Parent()->SetActive(false); } // for demonstrations, which pay nothing

protected:
    static constexpr float FanfareVolume = 0.5f; // under the caller's voice
    virtual void OnBegin() {} // listens to the round's special events, and shows their results so far
    virtual void ShowBingo(int place, bool isNew);
    float CellWidth() const { return cellWidth; }
    const BingoRound::Card& Card() const { return round->Cards()[std::size_t(index)]; }
    template<class Do> void ForEachCell(const Do& act)
    {
        for(int x = 0; x < CardData::Side; ++x)
            for(int y = 0; y < CardData::Side; ++y) act(GridPosition{x, y});
    }

    int index = 0;
    Ref<BingoRound> round;

private:
    void OnCellClicked(GridPosition at) { if(round) round->Tap(index, at); }
    void OnMagicBallDropped(GridPosition at) { MagicBallDropped(index, at); }
    void OnCellDaubed(int card, GridPosition at, BingoRound::Why why);
    void OnCellChanged(int card, GridPosition at);
    void OnPowerUpLanded(int card, GridPosition at);
    void OnCardBingo(int card, int place) { if(card == index) ShowBingo(place, true); }
    Routine Congratulate(); // after a moment in which the player sees what has won

    Ref<SceneObject> cellsGrid, congratulationGroup;
    Ref<Label> placeLabel;
    Ref<CountingLabel> coinsLabel;
    Template<BingoCardCellUIController> cardCellPrefab;
    bool isTall = false;
    float cellWidth = 174, cellHeight = 174;
    std::vector<Ref<BingoCardCellUIController>> cells;

    BOOST_DESCRIBE_CLASS(BingoCardView, (Component), (), (), (cellsGrid, congratulationGroup, placeLabel, coinsLabel, cardCellPrefab,
        isTall, cellWidth, cellHeight))
};

}
