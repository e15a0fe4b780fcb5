#include "engine/Grid.h"
#include "engine/Class.h"
#include "engine/Clocks.h"
#include "engine/Panel.h"
#include "engine/Screen.h"
#include "engine/ScrollView.h"

namespace engine {

REGISTER(Grid);
REGISTER(Table);
REGISTER(Anchor);
REGISTER(Stretch);

namespace {

std::vector<Ref<SceneObject>> ChildrenOf(const SceneObject& object, bool hideInactive, bool byName)
{
    std::vector<Ref<SceneObject>> children;
    for(auto& child : object.Children())
        if(!child->IsDestroyed() && (!hideInactive || child->IsActiveSelf())) children.push_back(child);
    if(byName) std::stable_sort(children.begin(), children.end(), [](auto& a, auto& b) { return a->Name() < b->Name(); });
    return children;
}

Vector2 ShareOf(Pivot pivot) // from the upper left
{
    Vector2 offset = OffsetOf(pivot);
    return {offset.x, 1 - offset.y};
}

void TellScrollView(const Component& component)
{
    if(auto scrollView = component.GetAbove<ScrollView>()) scrollView->ForgetBounds();
}

}

// ---- Grid

std::vector<Ref<SceneObject>> Grid::GetChildList() const { return ChildrenOf(Owner(), hideInactive, sorting == Sorting::Name); }

int Grid::IndexOf(const SceneObject& child) const
{
    auto all = GetChildList();
    auto found = std::find(all.begin(), all.end(), &child);
    return found == all.end() ? -1 : int(found - all.begin());
}

void Grid::Reposition()
{
    due = false;
    auto children = GetChildList();
    int count = int(children.size()), line = perLine > 0 ? std::min(perLine, count) : count, lines = line ? (count + line - 1) / line : 0;
    bool across = arrangement == Arrangement::Horizontal;
    Vector2 share = ShareOf(pivot);
    float left = float((across ? line : lines) - 1) * cellWidth * share.x, up = float((across ? lines : line) - 1) * cellHeight * share.y;
    for(int i = 0; i < count; ++i) {
        int along = i % line, beside = i / line;
        float x = float(across ? along : beside) * cellWidth - left, y = up - float(across ? beside : along) * cellHeight;
        auto& child = *children[std::size_t(i)];
        Vector3 place(x, y, child.Position().z);
        if(smooth && IsActive() && clocks.Frame() > 0) SpringPosition::Begin(child, place, 15);
        else child.SetPosition(place);
    }
    TellScrollView(*this);
    Repositioned();
}

// ---- Table

std::vector<Ref<SceneObject>> Table::GetChildList() const { return ChildrenOf(Owner(), hideInactive, sortByName); }

void Table::Reposition()
{
    due = false;
    Place(GetChildList());
    TellScrollView(*this);
    if(keepWithinPanel) if(auto scrollView = GetAbove<ScrollView>()) {
        scrollView->RestrictWithinBounds(true);
        scrollView->UpdateScrollbars(true);
    }
    Repositioned();
}

void Table::Place(const std::vector<Ref<SceneObject>>& children)
{
    int line = columns > 0 ? columns : std::max(int(children.size()), 1);
    std::vector<Rect> bounds;
    std::vector<float> widths(std::size_t(line), 0.f), heights;
    for(std::size_t i = 0; i < children.size(); ++i) {
        Rect own = BoundsBelow(*children[i], *children[i]);
        Vector2 scale = children[i]->Scale();
        bounds.push_back({own.x * scale.x, own.y * scale.y, own.width * scale.x, own.height * scale.y});
        auto column = i % std::size_t(line), row = i / std::size_t(line);
        if(row == heights.size()) heights.push_back(0);
        widths[column] = std::max(widths[column], bounds[i].width);
        heights[row] = std::max(heights[row], bounds[i].height);
    }
    float width = 0, height = 0;
    for(float one : widths) width += one + padding.x * 2;
    for(float one : heights) height += one + padding.y * 2;

    Vector2 share = ShareOf(pivot), cell = ShareOf(cellAlignment);
    float top = height * share.y, x = 0;
    for(std::size_t i = 0; i < children.size(); ++i) {
        auto column = i % std::size_t(line), row = i / std::size_t(line);
        if(column == 0) x = -width * share.x;
        float roomX = widths[column] - bounds[i].width, roomY = heights[row] - bounds[i].height;
        float left = x + padding.x + roomX * cell.x, upper = top - padding.y - roomY * cell.y;
        if(direction == Direction::Up) upper = -upper + bounds[i].height;
        children[i]->SetPosition({left - bounds[i].x, upper - bounds[i].Top(), children[i]->Position().z});
        x += widths[column] + padding.x * 2;
        if(column + 1 == std::size_t(line)) top -= heights[row] + padding.y * 2;
    }
}

// ---- Sides

void Anchor::OnEnabled()
{
    screen.Resized.Add(this, &Anchor::Hold);
    Hold();
}

void Anchor::OnDisabled() { screen.Resized.Remove(this, &Anchor::Hold); }

void Anchor::Hold()
{
    Vector2 size = screen.Size(), share = ShareOf(side);
    if(mostWidth > 0) size.x = std::min(size.x, mostWidth);
    Owner().SetWorldPosition({(share.x - 0.5f) * size.x + offset.x, (0.5f - share.y) * size.y + offset.y, Owner().Position().z});
}

void Stretch::Span()
{
    auto widget = Get<Widget>();
    auto panel = Get<Panel>();
    auto parent = Owner().Parent();
    if((!widget && !panel) || !parent) return;
    Rect area;
    auto window = target ? target->Get<Panel>() : Ref<Panel>();
    if(auto other = target ? target->Get<Widget>() : Ref<Widget>()) area = other->RectIn(*parent);
    else if(window && window->GetClipping() != Clipping::None)
        area = (parent->ToWorld().Inverse() * target->ToWorld()) * window->FinalClipRegion();
    else {
        Vector2 low = parent->WorldToLocal(screen.Size() * -0.5f), high = parent->WorldToLocal(screen.Size() * 0.5f);
        area = {low.x, low.y, high.x - low.x, high.y - low.y};
    }
    Rect next{area.x + sides.left, area.y + sides.bottom, area.width - sides.left + sides.right, area.height - sides.bottom + sides.top};
    if(next == spanned) return;
    spanned = next;
    if(!widget) { // the window of a panel; its object stays
        Rect own = Owner().ToParent().Inverse() * next, before = panel->FinalClipRegion();
        if(!horizontal) own.x = before.x, own.width = before.width;
        if(!vertical) own.y = before.y, own.height = before.height;
        return panel->SetBaseClipRegion(own.Centre() - panel->ClipOffset(), own.Size());
    }
    Vector2 offset = widget->PivotOffset(), size = widget->Size();
    Vector3 at = Owner().Position();
    if(horizontal) size.x = next.width, at.x = next.x + next.width * offset.x;
    if(vertical) size.y = next.height, at.y = next.y + next.height * offset.y;
    widget->SetSize(size);
    Owner().SetPosition(at);
}

}
