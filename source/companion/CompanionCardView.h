#pragma once
#include "companion/CompanionRecords.h"
#include "engine/Sprite.h"
#include "engine/Template.h"

namespace bingo {

// One of the player's cards after the round. It shows what he has daubed and what he has overlooked.
class CompanionCardView : public Component {
public:
    void Show(const CardSnapshot& card);
    float Width() const { return apart; }

private:
    void ShowCell(SceneObject& cell, const CardSnapshot::CellSnapshot& data);

    Ref<SceneObject> cells;
    Template<> cellPrefab;
    float cellSize = 174, apart = 1000; // apart: from card to card
    BOOST_DESCRIBE_CLASS(CompanionCardView, (Component), (), (), (cells, cellPrefab, cellSize, apart))
};

}
