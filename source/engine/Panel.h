#pragma once
#include "engine/Widget.h"

namespace engine {

// Draws by depth among everything else on the screen: first the sorting order (who uses none counts as 0), then the
// render queue, then the depth.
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

    virtual void Layout() {}
    virtual void Draw(Renderer&) {}

protected:
    void OnEnabled() override;
    void OnDisabled() override;

    int depth = 0, sortingOrder = 0, renderQueue = 0;
    bool useSortingOrder = false;

    BOOST_DESCRIBE_CLASS(Drawable, (Component), (), (depth, sortingOrder, renderQueue, useSortingOrder), ())
};

enum class Clipping { None, Hard, Soft };
BOOST_DESCRIBE_ENUM(Clipping, None, Hard, Soft)

// A group of widgets that is drawn and clipped together. Moving a panel costs nothing, however much is on it.
class Panel : public Drawable {
public:
    Clipping GetClipping() const { return clipping; }
    void SetClipping(Clipping value) { clipping = value; }
    Vector2 Softness() const { return softness; }
    Rect BaseClipRegion() const { return Rect::Around(clipCentre, clipSize); }
    void SetBaseClipRegion(Vector2 centre, Vector2 size) { clipCentre = centre, clipSize = size; }
    void SetRect(float x, float y, float width, float height) { SetBaseClipRegion({x, y}, {width, height}); }
    Vector2 ClipOffset() const { return clipOffset; } // a scrolled panel moves one way, its window the other
    void SetClipOffset(Vector2 value) { clipOffset = value; }
    Rect FinalClipRegion() const { return Rect::Around(clipCentre + clipOffset, clipSize); }
    float Alpha() const { return alpha; }
    void SetAlpha(float value) { alpha = value; }

    // How far the content must move so that it fills the window as well as it can.
    Vector2 ConstrainOffset(const Rect& content) const;
    bool Shows(Vector2 point) const; // a point of its own space, clipped by the panels above, too

    void Layout() override;
    void Draw(Renderer& renderer) override;
    const std::vector<Widget*>& Widgets() const { return widgets; }

    static Panel& For(const SceneObject& object); // the nearest above; an object without one gets it at its root

protected:
    void OnMoved() override { carriedBy = SceneObject::CurrentMove(); }
    void OnDisabled() override;

private:
    friend class Widget;
    std::optional<ClipRegion> SeenClip() const;
    Colour Tint() const;

    Clipping clipping = Clipping::None;
    Vector2 clipCentre, clipSize{200, 200}, softness{8, 8}, clipOffset;
    float alpha = 1;

    std::vector<Widget*> widgets, changed;
    Mesh mesh;
    bool orderChanged = false;
    std::uint32_t carriedBy = 0, generation = 0;

    BOOST_DESCRIBE_CLASS(Panel, (Drawable), (), (), (clipping, clipCentre, clipSize, softness, clipOffset, alpha))
};

}
