#pragma once
#include "engine/Component.h"
#include "engine/Drawing.h"

namespace engine {

class Panel;

enum class Pivot { Centre, Left, Right, Top, Bottom, TopLeft, TopRight, BottomLeft, BottomRight };

// Something seen on a panel: a rectangle with a colour. Sprites, labels and textures are widgets; a bare one
// only takes room and touches. It draws into its panel's mesh, and only when it has changed.
class Widget : public Component {
public:
    Vector2 Size() const { return size; }
    void SetSize(Vector2 value);
    int Depth() const { return depth; } // within the panel; higher is in front
    void SetDepth(int value);
    Colour GetColour() const { return colour; }
    void SetColour(Colour value);
    float Alpha() const { return alpha; } // fades what is below it in the scene, too
    void SetAlpha(float value);
    void SetPivot(Pivot value);
    Vector2 PivotOffset() const;       // 0 to 1, from the lower left
    Rect LocalRect() const;            // around the object's place, as the pivot says
    Rect RectIn(const SceneObject& space) const;
    Ref<Panel> GetPanel() const;       // the nearest above
    bool IsVisible() const;            // active, not transparent, inside its panel's window

    Event<Widget*> Filled; // its geometry has been made again

protected:
    virtual void Fill(Mesh& mesh, const Matrix& place, Colour tint) {(void)mesh, (void)place, (void)tint; }
    void MarkChanged(); // it has to be filled again

    Vector2 size{100, 100};
    int depth = 0;
    Colour colour;
    float alpha = 1;
    Pivot pivot = Pivot::Centre;
};

// Everything seen below an object, as one rectangle in the given space.
Rect BoundsBelow(const SceneObject& top, const SceneObject& space, bool inactiveToo = false);

}
