#include "round_ui/PatternView.h"
#include "engine/Class.h"
#include "engine/World.h"
#include "model/GameFlow.h"

namespace bingo {

REGISTER(PatternView);

void PatternView::Initialize(const SpecialPattern& pattern)
{
    std::vector<GridPosition> won;
    for(auto [column, row] : pattern.GetValue()) won.push_back({column, row});
    Show(won);
}

void PatternView::Show(const std::vector<GridPosition>& pattern)
{
    for(int i = int(cells.size()); i < CardData::Side * CardData::Side; ++i) {
        auto object = world.Create("cell", &Owner());
        object->SetPosition({float(i / CardData::Side - 2) * distance, float(2 - i % CardData::Side) * distance});
        auto cell = object->Add<Sprite>();
        cell->SetSize({distance * 0.94f, 0});
        cell->SetDepth(1);
        cells.push_back(cell);
    }
    for(std::size_t i = 0; i < cells.size(); ++i) {
        GridPosition at{int(i) / CardData::Side, int(i) % CardData::Side};
        cells[i]->SetPicture(std::ranges::find(pattern, at) != pattern.end() ? "numbers_cell_called" : "numbers_cell");
    }
}

void PatternView::SetProgress(int count, int maxCount)
{
    if(progressLabel) progressLabel->SetText(fmt::format("{}/{}", std::clamp(count, 0, std::max(maxCount, 0)), maxCount));
    if(completedCheckmark) completedCheckmark->SetActive(count >= maxCount);
}

}
