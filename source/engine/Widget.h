#pragma once
#include "engine/Component.h"
#include "engine/Drawing.h"

namespace engine {

class Panel;

enum class Pivot { Centre, Left, Right, Top, Bottom, TopLeft, TopRight, BottomLeft, BottomRight };
BOOST_DESCRIBE_ENUM(Pivot, Centre, Left, Right, Top, Bottom, TopLeft, TopRight, BottomLeft, BottomRight)

// Something seen on a panel: a rectangle with a colour. Sprites, labels and textures are widgets; a bare one only
// takes room and touches. It draws into its panel, and only when something of it has changed.
class Widget : public Component {
public:
    virtual Vector2 Size() const { return size; }
    void SetSize(Vector2 value);
    int Depth() const { return depth; } // within the panel: higher is in front; the same: later in the scene
    void SetDepth(int value);
    Colour GetColour() const { return colour; }
    void SetColour(Colour value);
    float Alpha() const { return alpha; } // fades everything below its object, too
    void SetAlpha(float value);
    Pivot GetPivot() const { return pivot; }
    void SetPivot(Pivot value);

    Vector2 PivotOffset() const; // 0 to 1 from the lower left
    Rect LocalRect() const;      // around the object's place, as the pivot has it
    Rect RectIn(const SceneObject& space) const;
    Ref<Panel> GetPanel() const { return panel; }
    bool IsVisible() const; // active, not transparent, and in its panel's window

    Event<Widget*> Filled; // its geometry has been made anew; a handler may do anything

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnMoved() override;
    void OnChanged() override { MarkChanged(); }
    virtual void Fill(Mesh&, const Matrix& /* into the panel */, Colour /* with all that fades it */) {}
    void MarkChanged(); // it is filled again before the next picture

    Vector2 size{100, 100};
    int depth = 0;
    Colour colour;
    float alpha = 1;
    Pivot pivot = Pivot::Centre;

private:
    friend class Panel;
    float SeenAlpha() const;

    Ref<Panel> panel;
    Ref<Widget> above; // fades this one, too
    Mesh mesh; // in the panel's space
    int firstQuad = 0, quads = 0;
    bool changed = false;

    BOOST_DESCRIBE_CLASS(Widget, (Component), (), (size, depth, colour, alpha, pivot), ())
};

// Everything seen below an object, as one rectangle in the given space.
Rect BoundsBelow(const SceneObject& top, const SceneObject& space, bool inactiveToo = false);

}
