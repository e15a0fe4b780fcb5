#include "engine/Panel.h"
#include "engine/Atlas.h"
#include "engine/Class.h"
#include "engine/Clocks.h"
#include "engine/Screen.h"

namespace engine {

REGISTER(Panel);

// ---- Order

void Drawable::OnEnabled() { screen.Add(this); }
void Drawable::OnDisabled() { screen.Remove(this); }
void Drawable::OnChanged() { screen.SortAgain(); }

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

bool Drawable::IsBehind(const Drawable& other) const
{
    return std::tuple(SortingOrder(), renderQueue, depth) < std::tuple(other.SortingOrder(), other.renderQueue, other.depth);
}

// ---- Whose widgets are whose

Panel* Panel::Nearest(Ref<SceneObject> object)
{
    for(; object; object = object->Parent())
        for(auto& component : object->Components())
            if(auto panel = dynamic_cast<Panel*>(component.Get()); panel && !panel->ended) return panel;
    return nullptr;
}

Panel& Panel::For(const SceneObject& object)
{
    Ref<SceneObject> root = const_cast<SceneObject*>(&object);
    if(auto panel = Nearest(root)) return *panel;
    while(auto above = root->Parent()) root = above;
    return *root->Add<Panel>();
}

// A panel can be added to an object that is there already, and removed from one that stays.
void Panel::OnCreated()
{
    ++Widget::families;
    Owner().ForEachBelow([this](const SceneObject& object) {
        for(auto& component : object.Components()) {
            auto widget = dynamic_cast<Widget*>(component.Get());
            if(!widget || !widget->panel || &For(object) != this) continue;
            widget->Leave();
            widget->Join(*this);
        }
    });
}

void Panel::OnDestroyed()
{
    ended = true;
    ++Widget::families;
    for(auto widget : std::vector(widgets)) {
        if(!widget) continue;
        widget->Leave();
        if(!widget->Owner().IsDestroyed()) widget->Join(For(widget->Owner()));
    }
}

void Panel::OnMoved()
{
    carriedBy = SceneObject::CurrentMove();
    unsettled = 2;
    if(SceneObject::IsNewParentMove()) ++Widget::families;
}

void Panel::FindOuter() const
{
    if(std::exchange(outerKnownAt, Widget::families) == Widget::families) return;
    auto parent = Owner().Parent();
    outer = Nearest(parent);
    above = parent ? parent->GetAbove<Widget>() : Ref<Widget>();
    if(above && above->panel != outer.Get()) above = {}; // then it fades the outer panel as a whole
}

// ---- Its picture

bool Panel::Prepare()
{
    if(std::exchange(generation, Pages::Generation()) != Pages::Generation()) // all pictures lie elsewhere now
        for(auto widget : widgets) if(widget) widget->MarkChanged();
    if(!IsNew() && changed.size() < 4) return true;
    bool isReady = true;
    for(int spot : changed) {
        auto widget = widgets[std::size_t(spot)];
        if(!widget || widget->filled) continue;
        Sharpen(*widget);
        isReady = widget->Prepare() && isReady;
    }
    return isReady || !IsNew();
}

void Panel::Layout()
{
    bool wasNew = IsNew();
    if(wasNew) firstDrawnAt = clocks.Unscaled();
    Settle();
    Sort();
    if(changed.empty() && !stale) return;

    std::vector<Widget*> waiting;
    for(int spot : changed) {
        auto widget = widgets[std::size_t(spot)];
        if(!widget) continue;
        widget->marked = false;
        if(!widget->filled) Sharpen(*widget);
        if(!widget->filled && !wasNew && MustWait(*widget)) waiting.push_back(widget);
        else if(!std::exchange(widget->filled, true)) {
            widget->mesh.Clear();
            widget->filledRect = widget->LocalRect();
            try { widget->Fill(widget->mesh); }
            catch(...) { LogError("{} can't be drawn: {}", widget->Name(), Describe(std::current_exception())); }
            renewed.push_back(widget);
            stale = stale || !mesh.CanReplace(widget->firstQuad, widget->quads, widget->mesh);
        }
        widget->copied = !stale;
        if(!stale) mesh.Replace(widget->firstQuad, widget->quads, widget->mesh, PlaceFor(*widget), widget->SeenTint());
    }
    changed.clear();
    if(stale) Rebuild();
    for(auto widget : waiting) widget->MarkChanged();

    bool heard = std::any_of(renewed.begin(), renewed.end(), [](Widget* widget) { return widget->Filled.HasSubscribers(); });
    std::vector<Ref<Widget>> told;
    if(heard) told.assign(renewed.begin(), renewed.end());
    renewed.clear();
    for(auto& widget : told) if(widget) widget->Filled(widget.Get());
}

// Whether a widget must wait for its new picture. The frame doesn't wait: meanwhile the widget stretches its former picture.
bool Panel::MustWait(Widget& widget)
{
    if(screen.patience == 0 || !widget.mesh.HasItsPictures() || widget.Prepare()) return false;
    widget.mesh.Stretch(std::exchange(widget.filledRect, widget.LocalRect()), widget.LocalRect());
    return true;
}

namespace { bool IsSharpAt(float scale) { return scale > 0.1f && scale < 4; } }

// A moving widget glides. At rest it lies on whole pixels, and is as sharp as it was drawn.
Matrix Panel::PlaceFor(Widget& widget)
{
    Matrix place = widget.PlaceInPanel();
    if(std::exchange(widget.moving, false) && widget.quads > 0) settling.push_back(widget.spot);
    else if(place.b == 0 && place.c == 0) place.x = Pages::Nearest(place.x, mesh.seenAt), place.y = Pages::Nearest(place.y, mesh.seenAt);
    return place;
}

void Panel::Settle()
{
    for(int spot : settling) {
        auto widget = widgets[std::size_t(spot)];
        if(!widget || widget->moving) continue;
        float before = widget->mesh.seenAt;
        Sharpen(*widget);
        widget->mesh.seenAt == before ? widget->MarkCopied() : widget->MarkChanged();
    }
    settling.clear();
    if(unsettled == 0 || --unsettled > 0) return;
    float scale = Owner().ToWorld().Scale();
    if(!IsSharpAt(scale) || std::exchange(mesh.seenAt, scale) == scale) return;
    for(auto widget : widgets) if(widget) widget->MarkChanged();
}

// Pictures are drawn for the size at which they are seen at rest, and not for each size on the way there.
void Panel::Sharpen(Widget& widget) const
{
    float scale = widget.moving ? 0 : widget.PlaceInPanel().Scale() * mesh.seenAt;
    if(IsSharpAt(scale)) widget.mesh.seenAt = scale;
}

void Panel::Sort()
{
    if(!std::exchange(unsorted, false)) return;
    std::vector<Widget*> resting;
    for(int spot : std::exchange(settling, {})) if(auto widget = widgets[std::size_t(spot)]) resting.push_back(widget);
    std::erase(widgets, nullptr);
    left = 0;
    int next = 0;
    Owner().ForEachBelow([&](const SceneObject& object) {
        for(auto& component : object.Components())
            if(auto widget = dynamic_cast<Widget*>(component.Get())) widget->sceneOrder = next++;
    });
    std::sort(widgets.begin(), widgets.end(),
        [](Widget* a, Widget* b) { return std::tie(a->depth, a->sceneOrder) < std::tie(b->depth, b->sceneOrder); });

    changed.clear();
    next = 0;
    for(auto widget : widgets) {
        widget->spot = next++;
        if(widget->marked) changed.push_back(widget->spot);
    }
    for(auto widget : resting) settling.push_back(widget->spot);
    stale = true;
}

int Panel::PlaceOf(const Widget& widget)
{
    Sort();
    return widget.panel == this ? widget.spot : -1;
}

void Panel::Rebuild()
{
    stale = false;
    mesh.MoveTo(former);
    for(auto widget : widgets) {
        if(!widget) continue;
        int first = mesh.Quads();
        if(std::exchange(widget->copied, true)) mesh.Append(widget->mesh, former, widget->firstQuad);
        else mesh.Append(widget->mesh, PlaceFor(*widget), widget->SeenTint());
        widget->firstQuad = first;
        widget->quads = mesh.Quads() - first;
    }
}

void Panel::Draw(Renderer& renderer)
{
    float seen = mesh.IsEmpty() ? 0 : SeenAlpha();
    if(seen > 0.001f) renderer.Draw(mesh, Owner().ToWorld(), SeenClip(), seen);
}

float Panel::SeenAlpha() const
{
    FindOuter();
    return alpha * (above ? above->SeenAlpha() : 1) * (outer ? outer->SeenAlpha() : 1);
}

// ---- The window

std::optional<ClipRegion> Panel::SeenClip() const
{
    FindOuter();
    std::optional<ClipRegion> clip;
    if(clipping != Clipping::None) clip = ClipRegion{FinalClipRegion(), clipping == Clipping::Soft ? softness : Vector2{1, 1}};
    auto outerClip = outer ? outer->SeenClip() : std::nullopt;
    if(!outerClip) return clip;
    Rect region = Owner().To(outer->Owner()).Inverse() * outerClip->region; // panels aren't turned against each other
    return ClipRegion{clip ? clip->region.Intersection(region) : region, clip ? clip->softness : outerClip->softness};
}

bool Panel::Shows(Vector2 point) const
{
    auto clip = SeenClip();
    return !clip || clip->region.Contains(point);
}

bool Panel::ShowsAnyOf(const Rect& rect) const
{
    auto clip = SeenClip();
    return !clip || !clip->region.Intersection(rect).IsEmpty();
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

}
