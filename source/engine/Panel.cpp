#include "engine/Panel.h"
#include "engine/Class.h"
#include "engine/Atlas.h"
#include "engine/Screen.h"

namespace engine {

REGISTER(Panel);

// ---- Order

void Drawable::OnEnabled() { screen.Add(this); }
void Drawable::OnDisabled() { screen.Remove(this); }

void Drawable::SetDepth(int value)
{
    depth = value;
    screen.SortAgain();
}

void Drawable::SetSortingOrder(int value)
{
    sortingOrder = value;
    screen.SortAgain();
}

void Drawable::SetUsesSortingOrder(bool value)
{
    useSortingOrder = value;
    screen.SortAgain();
}

void Drawable::SetRenderQueue(int value)
{
    renderQueue = value;
    screen.SortAgain();
}

// ---- Widgets

Panel& Panel::For(const SceneObject& object)
{
    if(auto panel = object.GetAbove<Panel>(); panel && panel->IsActive()) return *panel;
    auto root = &object;
    while(auto above = root->Parent()) root = above.Get();
    return *const_cast<SceneObject*>(root)->GetOrAdd<Panel>();
}

void Panel::OnDisabled()
{
    Drawable::OnDisabled();
    for(auto widget : std::vector(widgets)) widget->panel = {};
    widgets.clear();
    changed.clear();
    mesh.Clear();
}

void Panel::Layout()
{
    bool redrawn = std::exchange(generation, Pages::Generation()) != Pages::Generation(); // all pictures lie elsewhere now
    if(redrawn) for(auto widget : widgets) widget->MarkChanged();
    if(changed.empty() && !orderChanged) return;

    Matrix intoPanel = Owner().ToWorld().Inverse();
    bool fits = !orderChanged;
    auto now = std::exchange(changed, {});
    for(auto widget : now) {
        widget->changed = false;
        widget->mesh.Clear();
        widget->Fill(widget->mesh, intoPanel * widget->Owner().ToWorld(), widget->colour.WithAlpha(widget->SeenAlpha() * float(widget->colour.a) / 255));
        fits = fits && mesh.CanReplace(widget->firstQuad, widget->quads, widget->mesh);
    }

    if(fits) for(auto widget : now) mesh.Replace(widget->firstQuad, widget->mesh);
    else {
        if(std::exchange(orderChanged, false)) {
            std::map<const SceneObject*, int> places; // of the scene's order, where depths are the same
            int next = 0;
            Owner().ForEachBelow([&](const SceneObject& object) { places[&object] = next++; });
            std::sort(widgets.begin(), widgets.end(), [&](Widget* a, Widget* b) {
                return a->depth != b->depth ? a->depth < b->depth : places[&a->Owner()] < places[&b->Owner()];
            });
        }
        mesh.Clear();
        for(auto widget : widgets) {
            widget->firstQuad = mesh.Quads();
            mesh.Append(widget->mesh);
            widget->quads = mesh.Quads() - widget->firstQuad;
        }
    }
    bool heard = std::any_of(now.begin(), now.end(), [](Widget* widget) { return widget->Filled.HasSubscribers(); });
    if(heard) {
        std::vector<Ref<Widget>> alive(now.begin(), now.end());
        for(auto& widget : alive) if(widget) widget->Filled(widget.Get());
    }
    now.clear();
    if(changed.empty()) changed.swap(now); // keeps its room
}

// ---- The window

std::optional<ClipRegion> Panel::SeenClip() const
{
    std::optional<ClipRegion> clip;
    if(clipping != Clipping::None) clip = ClipRegion{FinalClipRegion(), clipping == Clipping::Soft ? softness : Vector2{1, 1}};
    auto above = Owner().Parent();
    auto outer = above ? above->GetAbove<Panel>() : Ref<Panel>();
    auto outerClip = outer ? outer->SeenClip() : std::nullopt;
    if(!outerClip) return clip;

    Matrix matrix = Owner().ToWorld().Inverse() * outer->Owner().ToWorld(); // panels aren't turned against each other
    Vector2 low = matrix * Vector2{outerClip->region.x, outerClip->region.y}, high = matrix * Vector2{outerClip->region.Right(), outerClip->region.Top()};
    Rect region{low.x, low.y, high.x - low.x, high.y - low.y};
    return ClipRegion{clip ? clip->region.Intersection(region) : region, clip ? clip->softness : outerClip->softness};
}

bool Panel::Shows(Vector2 point) const
{
    auto clip = SeenClip();
    return !clip || clip->region.Contains(point);
}

Vector2 Panel::ConstrainOffset(const Rect& content) const
{
    auto along = [](float low, float high, float windowLow, float windowHigh) {
        if(high - low <= windowHigh - windowLow) return (windowLow + windowHigh - low - high) / 2;
        if(low > windowLow) return windowLow - low;
        return high < windowHigh ? windowHigh - high : 0;
    };
    Rect window = FinalClipRegion();
    return {along(content.x, content.Right(), window.x, window.Right()), along(content.y, content.Top(), window.y, window.Top())};
}

void Panel::Draw(Renderer& renderer)
{
    float seen = alpha;
    for(auto above = Owner().Parent(); above; above = above->Parent())
        if(auto outer = above->Get<Panel>()) seen *= outer->alpha;
    if(seen > 0.001f) renderer.Draw(mesh, Owner().ToWorld(), SeenClip(), seen);
}

}
