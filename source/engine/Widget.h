#pragma once
#include "engine/Component.h"
#include "engine/Drawing.h"

namespace engine {

class Panel;

enum class Pivot { Centre, Left, Right, Top, Bottom, TopLeft, TopRight, BottomLeft, BottomRight };
BOOST_DESCRIBE_ENUM(Pivot, Centre, Left, Right, Top, Bottom, TopLeft, TopRight, BottomLeft, BottomRight)
Vector2 OffsetOf(Pivot pivot); // 0 to 1 from the lower left

// Something seen on a panel: a rectangle with a colour. Sprites, labels and textures are widgets; a plain one only takes room
// and touches. Its mesh is filled again only after a change; if it has only moved or faded, the mesh is copied.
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
    void SetSunk(float units); // drawn so much lower, as all that stands on a pressed button

    Vector2 PivotOffset() const { return OffsetOf(pivot); }
    Rect LocalRect() const;      // around the object's place, as the pivot has it
    Rect RectIn(const SceneObject& space) const;
    Ref<Panel> GetPanel() const;
    bool IsVisible() const; // active, not transparent, in its panel's window, and before a camera
    float SeenAlpha() const; // with all that fades it, up to its panel

    void MarkChanged(); // it is filled again before the next picture
    Event<Widget*> Filled; // after it has been filled; a handler may do anything

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnMoved() override;
    void OnChanged() override;
    virtual bool Prepare() const { return true; } // lets other threads draw its pictures; false: they aren't done yet
    virtual void Fill(Mesh&) {} // in its own space, before its colour and alpha
    virtual Colour Tint() const { return colour; }
    float SeenAt() const { return mesh.seenAt; } // the scale for which it is filled

    Vector2 size{100, 100};
    int depth = 0;
    Colour colour;
    float alpha = 1;
    Pivot pivot = Pivot::Centre;

private:
    friend class Panel;
    void Join(Panel& next);
    void Leave();
    void MarkCopied();  // only its place, colour or alpha has changed
    void TellOthers();  // of a new depth or alpha
    void MarkBelow();
    Matrix PlaceInPanel() const;
    Colour SeenTint() const;

    Panel* panel = nullptr; // the panel clears this when it ends
    mutable Ref<Widget> above; // fades this one, too
    mutable std::uint32_t aboveKnownAt = 0;
    inline static std::uint32_t families = 1; // grows whenever a widget or panel comes, goes or gets another parent
    Mesh mesh;
    Rect filledRect; // which the mesh covers
    int spot = 0, sceneOrder = 0; // among its panel's widgets
    int firstQuad = 0, quads = 0; // of its panel's mesh
    int knownDepth = 0;
    float knownAlpha = 1, sunk = 0;
    bool filled = false, copied = false, marked = false; // filled, copied: its own mesh and the panel's are up to date
    bool moving = false;

    BOOST_DESCRIBE_CLASS(Widget, (Component), (), (size, depth, colour, alpha, pivot), ())
};

// Everything seen below an object, as one rectangle in the given space.
Rect BoundsBelow(const SceneObject& top, const SceneObject& space, bool inactiveToo = false);

}
