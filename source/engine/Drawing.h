#pragma once
#include "engine/Math.h"
#include "engine/Object.h"

namespace engine {

struct Vertex {
    float x = 0, y = 0, u = 0, v = 0;
    Colour colour;
};

enum class Effect : std::uint8_t { None, Additive, Grey, CoolDown };

// A page of pixels on the graphics card.
class Texture : public Object {
public:
    virtual int Width() const = 0;
    virtual int Height() const = 0;
};

// One drawn thing of an atlas: where it lies on its page, how large it is drawn, what must not stretch.
struct Picture {
    Texture* texture = nullptr;
    Rect place;             // on the page, 0 to 1
    Vector2 size;           // in units, shadows included
    float left = 0, top = 0, right = 0, bottom = 0; // margins in units
};

// Quads that are drawn together, in their order; neighbours with one texture and effect go out in one call.
// Whoever owns a mesh fills it again only when something in it has changed.
class Mesh {
public:
    struct Run {
        Texture* texture = nullptr;
        Effect effect = Effect::None;
        int first = 0, count = 0; // vertices, four a quad
    };
    std::vector<Vertex> vertices;
    std::vector<Run> runs;
    bool changed = true; // since it was last drawn

    void Clear();
    std::span<Vertex> AddQuads(Texture* texture, Effect effect, int quads);
};

// What of a mesh is seen: nothing outside the region, fading over the softness inside its edges.
struct Clip {
    Rect region;
    Vector2 softness;
    bool operator==(const Clip&) const = default;
};

// The graphics card. Coordinates are units of the screen: y up, origin in the middle.
class Renderer {
public:
    virtual ~Renderer() = default;
    virtual void Begin(Vector2 screen, Colour background) = 0; // the screen's size in units
    virtual void Draw(Mesh& mesh, const Matrix& place, const std::optional<Clip>& clip) = 0; // the clip is in the mesh's own space
    virtual void End() = 0;
};

}
