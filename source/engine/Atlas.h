#pragma once
#include "engine/Drawing.h"
#include "engine/Resources.h"

namespace engine {

// Sprites by their names. They are drawn from their SVG when they are first needed, at the size at which they will be
// seen, and share pages, so that a screen is drawn in few calls. Names are unique across the folders of an atlas.
class Atlas : public Object {
public:
    explicit Atlas(const Files::Path& folder);
    explicit Atlas(const Contents& contents); // of a content pack
    ~Atlas() override;

    bool Has(std::string_view name) const;
    Vector2 SizeOf(std::string_view name) const; // in units, as its SVG has it

    // The picture, ready to be drawn. Without a size, or with margins to stretch between, it comes in its own size.
    Picture Find(std::string_view name, Vector2 drawnSize = {}, float seenAt = 1);

    // Begins to draw them on other threads, so that a new screen needn't wait for each in turn.
    struct Wanted { std::string_view name; Vector2 drawnSize; float seenAt = 1; };
    bool Prepare(const std::vector<Wanted>& sprites); // false: not all are there yet

    // Another atlas answers in place of this one: downloaded flags for the shipped ones. An empty one ends that.
    void Replace(Ref<Atlas> other);
    // While a content pack is open, its sprites are found here, too. This atlas's own sprites come first.
    void Join(Ref<Atlas> other);

    static Atlas& Shipped(); // resources/sprites

private:
    struct Sprite;
    void Add(const Content& svg);
    void SetMargins(const std::string& json);
    const Sprite* Look(std::string_view name) const;
    Atlas* OtherWith(std::string_view name) const; // the other atlas that answers for this name, if any

    std::map<std::string, Sprite, std::less<>> sprites;
    Ref<Atlas> replacement;
    std::vector<Ref<Atlas>> joined;
};

// The textures that hold the pictures of all atlases and the letters. When the generation has changed, each widget asks for
// its pictures again. What no widget asks for is freed.
class Pages {
public:
    static std::uint32_t Generation();
    static float PixelsPerUnit();
    static float Nearest(float units, float scale = 1); // the nearest whole pixel
    static void SetPixelsPerUnit(float value); // another window size: everything is drawn anew
    static void Clear();                       // another window: what was drawn for the former one is gone
    static void LetGoUnused();                 // with the next frame; happens by itself when much has gathered
    static std::size_t Bytes();
    static void TakeMemory(); // at the start, so that no picture has to wait for it later

    static Picture Add(const Pixels& pixels, Vector2 size); // small ones share a page
    static bool Keep(const Picture& picture);               // marks it as in use; false when it has been freed
    static bool HasTime(); // false when this frame has added much already: what isn't seen yet can wait
    static void TakeTime(int asForPixels); // counts other work as if so many pixels had been added

private:
    friend class Renderer;
    static void Tidy();
};

}
