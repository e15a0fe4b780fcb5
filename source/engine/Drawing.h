#pragma once
#include "engine/Math.h"
#include "engine/Object.h"

struct SDL_Surface;

namespace engine {

// A picture in memory: rows from the top, colours multiplied by their alpha.
struct Pixels {
    int width = 0, height = 0;
    std::vector<std::uint32_t> colours; // red first in memory

    bool IsOpaque() const;
    std::string ToPng() const;
    std::string ToJpeg(int quality) const; // 0 to 100
    void SavePng(const std::string& path) const;

    // A picture file from outside, PNG or JPEG; a huge one is refused before it takes memory. From any thread.
    static Pixels Decode(std::string_view file, int largestSide = 4096);
    static Pixels Take(SDL_Surface* surface); // and frees it
};

// Pixels on the graphics card. It lasts as long as the window; without one it only has its size.
class Texture : public Object {
public:
    explicit Texture(const Pixels& pixels);
    Texture(int width, int height); // empty, to be filled in parts
    ~Texture() override;

    void Fill(const Pixels& part, int x, int y); // only a part that isn't seen yet
    int Width() const { return width; }
    int Height() const { return height; }
    bool IsOpaque() const { return opaque; }
    unsigned Handle() const; // none once its window has closed
    static std::uint64_t Ended() { return ended; } // how many textures have ended

private:
    friend class Pages;
    int width, height;
    bool opaque = false;
    unsigned handle = 0, context = 0;
    std::uint32_t askedFor = 0; // the last generation of the pages in which it was in use
    inline static std::uint64_t ended = 0;
};

// One drawn thing of an atlas: where it lies on its page, how large it is drawn, what must not stretch.
struct Picture {
    Ref<Texture> texture;
    Rect place;   // on the page, 0 to 1, downwards
    Vector2 size; // in units, shadows included
    float left = 0, top = 0, right = 0, bottom = 0; // margins in units

    explicit operator bool() const { return bool(texture); }
};

enum class Effect : std::uint8_t { None, Additive, Grey, CoolDown };
BOOST_DESCRIBE_ENUM(Effect, None, Additive, Grey, CoolDown)

struct Vertex {
    float x = 0, y = 0, u = 0, v = 0;
    Colour colour;
    bool operator==(const Vertex&) const = default;
};

// A few rectangles that cover all that were added. Neighbours become one where that saves work.
class Places {
public:
    void Add(Rect place);
    void Add(const Places& other) { for(auto& place : other.all) Add(place); }
    float Area() const;
    auto begin() const { return all.begin(); }
    auto end() const { return all.end(); }

private:
    std::vector<Rect> all;
};

// Quads that are drawn together, in their order. Successive ones with the same texture and effect are drawn in one call. The
// owner of a mesh fills it again only when something in it has changed.
class Mesh {
public:
    struct Run {
        Ref<Texture> texture;
        Effect effect;
        int first, count; // quads
        bool operator==(const Run&) const = default;
    };

    float seenAt = 1; // the scale at which it is seen at rest; its pictures are drawn for that

    Mesh() = default;
    Mesh(const Mesh&) = delete;
    Mesh& operator=(const Mesh&) = delete;
    ~Mesh();

    void Clear();
    void MoveTo(Mesh& former); // `former` gets all quads, and this one is empty
    bool IsEmpty() const { return vertices.empty(); }
    int Quads() const { return int(vertices.size() / 4); }
    const std::vector<Vertex>& Vertices() const { return vertices; }

    std::span<Vertex> AddQuads(Texture* texture, Effect effect, int count); // four corners each, around the quad
    // A picture, or a part of it. An upright one lies on whole pixels, and so stays as sharp as it was drawn.
    void AddRect(const Picture& picture, const Rect& where, const Rect& part, const Matrix& place, Colour colour, Effect effect);

    // Copies another mesh to a place, with a tint.
    void Append(const Mesh& other, const Matrix& place, Colour tint);
    void Append(const Mesh& other, const Mesh& former, int firstQuad); // with the former mesh's corners from that quad on
    bool CanReplace(int firstQuad, int count, const Mesh& other) const; // no more quads, and the same textures and effects
    void Replace(int firstQuad, int count, const Mesh& other, const Matrix& place, Colour tint);
    void Blank(int firstQuad, int count);

    void Stretch(const Rect& from, const Rect& to);
    bool HasItsPictures() const; // no texture has been freed

private:
    friend class Renderer;
    std::vector<Vertex> vertices;
    std::vector<Run> runs;
    bool changed = true;
    unsigned buffer = 0, context = 0;

    // ---- Since it was drawn last
    void Compare();
    std::vector<Vertex> drawnVertices;
    std::vector<Run> drawnRuns;
    std::uint64_t content = 0, formerContent = 0; // a new number after each change
    std::optional<Places> renewed; // what has changed since formerContent; none: everything
    Rect bounds;
    std::vector<Rect> runBounds;
};

// The part of a mesh that is seen, in the mesh's own space: nothing outside the region, and a soft edge inside it.
struct ClipRegion {
    Rect region;
    Vector2 softness;
    bool operator==(const ClipRegion&) const = default;
};

// Draws meshes into the window, but only where the picture has changed. Coordinates are units
// of the screen: y up, origin in the middle.
class Renderer {
public:
    void Begin(Vector2 screen, const Rect& area, Colour background); // the screen's size in units, its place in pixels
    void Draw(Mesh& mesh, const Matrix& place, const std::optional<ClipRegion>& clip = {}, float alpha = 1);
    void End(); // the meshes must last until now
    float DrawnPixels() const { return drawnPixels; } // of the last picture

private:
    struct Ground { // after a change in it everything is drawn again
        Vector2 screen;
        Rect area; // in the window
        Colour background;
        unsigned context = 0;
        std::uint64_t textures = 0;
        bool operator==(const Ground&) const = default;
    };
    struct Piece {
        Mesh* mesh;
        std::uint64_t content;
        Matrix place;
        std::optional<ClipRegion> clip;
        float alpha;
        Rect seen; // in pixels
        bool IsPlacedAs(const Piece& other) const { return place == other.place && clip == other.clip && alpha == other.alpha; }
    };

    Matrix OnWholePixels(const Matrix& place) const;
    Rect InPixels(const Rect& units) const;
    void Upload(Mesh& mesh) const;
    Places Changes() const;
    void DrawWithin(const Rect& pixels) const;
    void Draw(const Piece& piece, const Rect& pixels) const;
    void OpenCanvas(Vector2 pixels);
    void ShowCanvas();

    Ground ground, formerGround;
    std::vector<Piece> pieces, former;
    Held<Texture> canvas; // keeps the picture for a window that forgets it
    unsigned canvasFrame = 0;
    int windowFrame = 0;
    Mesh canvasMesh;
    float drawnPixels = 0;
};

}
