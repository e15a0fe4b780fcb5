#pragma once
#include "engine/Button.h"
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "round/BingoRound.h"

namespace bingo {

// One cell of a card: its face says what has become of the number.
class BingoCardCellUIController : public Component {
public:
    Event<GridPosition> Clicked, MagicBallDropped;
    void Setup(GridPosition place, const CellData& data, bool isTall);
    void Show(const CellData& data); // as it is now
    void ShowCalled(bool value) { isHinted = value; }
    void ShowLine() { face->SetPicture("cell_line" + ending); }
    void ShowCross(bool value) { cross->SetActive(value); }
    void PlayDaub();
    void PlayProfit(const std::string& text);
    void OnCellCardClicked() { Clicked(at); }
    void ProcessMagicBallDrop() { MagicBallDropped(at); }

private:
    Ref<Sprite> face, mark;
    Ref<Label> number, profit;
    Ref<SceneObject> cross;
    GridPosition at;
    std::string ending;
    bool isHinted = false;

    BOOST_DESCRIBE_CLASS(BingoCardCellUIController, (Component), (OnCellCardClicked), (), (face, mark, number, profit, cross))
};

// A card of the player's with its BINGO button.
class BingoCardUIController : public Component {
public:
    Event<int, GridPosition> CellClicked, MagicBallDropped;
    Event<int> BingoClicked;

    void BeginGame(int index, const BingoRound::Card& card);
    BingoCardCellUIController& Cell(GridPosition at) { return *cells[std::size_t(at.x * CardData::Side + at.y)]; }
    void SwitchToBingoState(int place, const std::optional<BingoLine>& line);
    void SwitchToBadCallState(const CardData& data);
    void SwitchToPlayState();
    void ShowLockTime(float seconds);
    void ShowBingoIsReady(bool value);
    void OnBingoClick() { BingoClicked(index); }

private:
    void OnCellClicked(GridPosition at) { CellClicked(index, at); }
    void OnMagicBallDropped(GridPosition at) { MagicBallDropped(index, at); }
    Routine Celebrate();

    Ref<SceneObject> cellsGrid, disableCard, congratulationGroup;
    Ref<Label> unlockTimerLabel, placeLabel;
    Ref<Button> bingoButton;
    Template<BingoCardCellUIController> cardCellPrefab;
    bool isTall = false;
    float cellWidth = 174, cellHeight = 174;

    int index = 0;
    std::vector<Ref<BingoCardCellUIController>> cells;

    BOOST_DESCRIBE_CLASS(BingoCardUIController, (Component), (OnBingoClick), (), (cellsGrid, disableCard, congratulationGroup, unlockTimerLabel, placeLabel,
        bingoButton, cardCellPrefab, isTall, cellWidth, cellHeight))
};

}
