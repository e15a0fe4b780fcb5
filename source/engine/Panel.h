#pragma once
#include "engine/Widget.h"

namespace engine {

// Something that the screen draws, in this order: by the sorting order (0 for those without one),
// then by the render queue, then by the depth.
class Drawable : public Component {
public:
    int Depth() const { return depth; }
    void SetDepth(int value);
    int SortingOrder() const { return useSortingOrder ? sortingOrder : 0; }
    void SetSortingOrder(int value);
    bool UsesSortingOrder() const { return useSortingOrder; }
    void SetUsesSortingOrder(bool value);
    int RenderQueue() const { return renderQueue; } // 0: automatic
    void SetRenderQueue(int value);
    bool IsBehind(const Drawable& other) const;

    virtual bool Prepare() { return true; } // before the layout; false: it is new, and its pictures aren't ready
    virtual void Layout() {}
    virtual bool IsNew() const { return false; } // never laid out
    virtual void Draw(Renderer&) {}

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnChanged() override;

    int depth = 0, sortingOrder = 0, renderQueue = 0;
    bool useSortingOrder = false;

    BOOST_DESCRIBE_CLASS(Drawable, (Component), (), (depth, sortingOrder, renderQueue, useSortingOrder), ())
};

enum class Clipping { None, Hard, Soft };
BOOST_DESCRIBE_ENUM(Clipping, None, Hard, Soft)

// A group of widgets that is drawn and clipped together, on the panel's layer. Moving a panel costs nothing, however
// much is on it.
class Panel : public Drawable {
public:
    // ---- The window through which its widgets are seen, in its own space
    Clipping GetClipping() const { return clipping; }
    void SetClipping(Clipping value) { clipping = value; }
    Vector2 Softness() const { return softness; }
    Rect BaseClipRegion() const { return Rect::Around(clipCentre, clipSize); }
    void SetBaseClipRegion(Vector2 centre, Vector2 size) { clipCentre = centre, clipSize = size; }
    void SetRect(float x, float y, float width, float height) { SetBaseClipRegion({x, y}, {width, height}); } // around x, y
    Vector2 ClipOffset() const { return clipOffset; } // a scrolled panel moves one way, its window the other
    void SetClipOffset(Vector2 value) { clipOffset = value; }
    Rect FinalClipRegion() const { return Rect::Around(clipCentre + clipOffset, clipSize); }
    Vector2 ConstrainOffset(const Rect& content) const; // the move after which the content fills the window best
    bool Shows(Vector2 point) const;        // clipped by the panels above, too
    bool ShowsAnyOf(const Rect& rect) const;

    float Alpha() const { return alpha; }
    void SetAlpha(float value) { alpha = value; }
    float SeenAlpha() const; // with all that fades it

    // ---- Its widgets
    static Panel& For(const SceneObject& object); // the nearest, on it or above; an object without one gets it at its root
    int PlaceOf(const Widget& widget); // in the order of drawing: higher is in front
    bool Prepare() override;
    void Layout() override;
    bool IsNew() const override { return firstDrawnAt == Never; }
    double FirstDrawnAt() const { return firstDrawnAt; } // on the unscaled clock
    void Draw(Renderer& renderer) override;
    const Mesh& Drawn() const { return mesh; }

protected:
    void OnCreated() override;
    void OnMoved() override;
    void OnDestroyed() override;

private:
    friend class Widget;
    static Panel* Nearest(Ref<SceneObject> object);
    void Sort();
    void Settle();
    void Sharpen(Widget& widget) const;
    static bool MustWait(Widget& widget);
    Matrix PlaceFor(Widget& widget);
    void Rebuild();
    void FindOuter() const;
    std::optional<ClipRegion> SeenClip() const;

    static constexpr double Never = std::numeric_limits<double>::max();
    Clipping clipping = Clipping::None;
    Vector2 clipCentre, clipSize{200, 200}, softness{8, 8}, clipOffset;
    float alpha = 1;

    std::vector<Widget*> widgets, renewed; // null where a widget has left
    std::vector<int> changed, settling;    // indices into `widgets`
    Mesh mesh, former;
    std::size_t left = 0;
    int unsettled = 1; // layouts until its scale is checked
    bool unsorted = false, stale = false, ended = false;
    double firstDrawnAt = Never;
    std::uint32_t carriedBy = 0, generation = 0;
    mutable Ref<Panel> outer;
    mutable Ref<Widget> above; // on the outer panel; fades this one
    mutable std::uint32_t outerKnownAt = 0;

    BOOST_DESCRIBE_CLASS(Panel, (Drawable), (), (), (clipping, clipCentre, clipSize, softness, clipOffset, alpha))
};

}
