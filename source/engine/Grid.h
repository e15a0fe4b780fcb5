#pragma once
#include "engine/Widget.h"
#include "engine/Template.h"

namespace engine {

// Sets its children in cells of one size, from the upper left. Inactive objects leave no gap.
class Grid : public Component {
public:
    enum class Arrangement { Horizontal, Vertical }; // how a line runs
    enum class Sorting { None, Name };

    void Reposition();      // now
    void RepositionLater() { due = true; } // in this frame, once

    float CellWidth() const { return cellWidth; }
    void SetCell(float width, float height) { cellWidth = width, cellHeight = height; }
    void SetPerLine(int value) { perLine = value; }
    std::vector<Ref<SceneObject>> GetChildList() const; // in their cells' order
    int IndexOf(const SceneObject& child) const;
    Event<> Repositioned;

protected:
    void OnFirstFrame() override { Reposition(); }
    void OnChanged() override { due = true; }
    void LateUpdate() override { if(due) Reposition(); }

private:
    Arrangement arrangement = Arrangement::Horizontal;
    Sorting sorting = Sorting::None;
    Pivot pivot = Pivot::TopLeft; // the point of the grid that lies at the object's place; TopLeft: the first cell's middle
    float cellWidth = 200, cellHeight = 200;
    int perLine = 0; // 0: one line
    bool hideInactive = true, smooth = false;
    bool due = false;

    BOOST_DESCRIBE_CLASS(Grid, (Component), (), (), (arrangement, sorting, pivot, cellWidth, cellHeight, perLine, hideInactive, smooth))
};
BOOST_DESCRIBE_ENUM(Grid::Arrangement, Horizontal, Vertical)
BOOST_DESCRIBE_ENUM(Grid::Sorting, None, Name)

// Sets its children one after the other, each with the room that it needs.
class Table : public Component {
public:
    enum class Direction { Down, Up };

    void Reposition();
    void RepositionLater() { due = true; }
    Event<> Repositioned;
    std::vector<Ref<SceneObject>> GetChildList() const;

protected:
    void OnFirstFrame() override { Reposition(); }
    void OnChanged() override { due = true; }
    void LateUpdate() override { if(due) Reposition(); }
    virtual void Place(const std::vector<Ref<SceneObject>>& children);

    int columns = 1; // 0: all in one row
    Direction direction = Direction::Down;
    Vector2 padding;
    Pivot pivot = Pivot::TopLeft, cellAlignment = Pivot::TopLeft;
    bool hideInactive = true, sortByName = false, keepWithinPanel = false;
    bool due = false;

    BOOST_DESCRIBE_CLASS(Table, (Component), (), (columns, direction, padding, pivot, cellAlignment, hideInactive, sortByName, keepWithinPanel), ())
};
BOOST_DESCRIBE_ENUM(Table::Direction, Down, Up)

// Holds its object at a side of the screen, whatever the screen's shape.
class Anchor : public Component {
public:
    void SetSide(Pivot value, Vector2 away) { side = value, offset = away, Hold(); }
    void Hold();

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnChanged() override { Hold(); }

private:
    Pivot side = Pivot::Centre;
    Vector2 offset;         // units: x right, y up
    float mostWidth = 0;    // on very wide screens the sides stay this near to each other; 0: no limit
    BOOST_DESCRIBE_CLASS(Anchor, (Component), (), (), (side, offset, mostWidth))
};

// Spans its widget, or the window of its panel, over another widget, another panel's window or the screen, with distances
// from the four sides.
class Stretch : public Component {
public:
    struct Sides { float left = 0, bottom = 0, right = 0, top = 0; }; // absolute: right 8 is 8 beyond the right edge
    void SetSides(Sides value) { sides = value, Span(); }
    void SetTarget(Ref<SceneObject> value) { target = value; }
    void Span();

protected:
    void OnEnabled() override { Span(); }
    void LateUpdate() override { Span(); }

private:
    Optional<SceneObject> target;
    Sides sides;
    Rect spanned;
    bool horizontal = true, vertical = true;
    BOOST_DESCRIBE_CLASS(Stretch, (Component), (), (), (target, sides, horizontal, vertical))
};
BOOST_DESCRIBE_STRUCT(Stretch::Sides, (), (left, bottom, right, top))

}
