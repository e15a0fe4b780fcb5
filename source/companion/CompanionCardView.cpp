/*
 * Lays out a card's cells from a snapshot and dresses each according to its state. Show places the
 * cells and ShowCell sets picture, colour, number and cross. Show only adds cells, so it is meant
 * for one call per view.
 */
#include "companion/CompanionCardView.h"
#include "engine/Class.h"
#include "engine/Label.h"
#include "model/Looks.h"
#include "model/Player.h"

namespace bingo {

REGISTER(CompanionCardView);

void CompanionCardView::Show(const CardSnapshot& card)
{
    for(int i = 0; i < int(card.Cells.size()); ++i) {
        auto cell = AddChild(cellPrefab, cells);
        // The cells run down each column, from the left. With five to a side and a cellSize of
        // 174, index 7 is column 1, row 2, and stands at (-174, 0).
        cell->SetPosition({float(i / CardData::Side - 2) * cellSize, float(2 - i % CardData::Side) * cellSize});
        ShowCell(*cell, card.Cells[std::size_t(i)]);
    }
}

void CompanionCardView::ShowCell(SceneObject& cell, const CardSnapshot::CellSnapshot& data)
{
    auto& dauber = Player::Instance()->PersonalData().Dauber;
    bool isDaubed = data.State == CellState::Correct || data.State == CellState::Incorrect;
    // The order matters: the free cell and missed numbers are settled first, so the magic ball's
    // picture appears only on daubed cells.
    auto picture = data.State == CellState::FreeCell ? CentreOf(dauber) : data.State == CellState::Missed ? "cell_called"
        : !isDaubed ? "cell" : data.HasMagicBall ? "cell_magic" : PictureOf(dauber);
    auto face = cell.Find("face")->Get<Sprite>();
    face->SetPicture(picture);
    // The player's colour goes with his own dauber's pictures; a cell daubed by a magic ball keeps
    // its own.
    if(data.State == CellState::FreeCell || (isDaubed && !data.HasMagicBall)) face->SetColour(ColourOf(dauber));
    auto number = cell.Find("number")->Get<Label>();
    number->SetActive(data.State != CellState::FreeCell);
    number->SetText(fmt::to_string(data.Number));
    number->SetStyle(isDaubed ? "daubed" : "cell");
    cell.Find("cross")->SetActive(data.State == CellState::Incorrect);
}

}
