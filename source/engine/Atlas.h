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
    Vector2 SizeOf(std::string_view name) const; // in units, as it was drawn by hand

    // Ready to be drawn. Without a size, or with margins to stretch between, it comes in its own size.
    Picture Find(std::string_view name, Vector2 drawnSize = {}, float seenAt = 1);

    // Begins to draw them on other threads, so that a new screen needn't wait for each in turn.
    struct Wanted { std::string_view name; Vector2 drawnSize; float seenAt = 1; };
    bool Prepare(const std::vector<Wanted>& sprites); // false: not all are there yet

    // Another atlas answers for this one: downloaded flags in place of the shipped ones. None: itself again.
    void Replace(Ref<Atlas> other);
    // A content pack's sprites are found here too as long as it is open, under names that this one hasn't got.
    void Join(Ref<Atlas> other);

    static Atlas& Shipped(); // resources/sprites

private:
    struct Sprite;
    void Add(const Content& svg);
    void SetMargins(const std::string& json);
    const Sprite* Look(std::string_view name) const;
    Atlas* OtherWith(std::string_view name) const; // the one that answers in its place

    std::map<std::string, Sprite, std::less<>> sprites;
    Ref<Atlas> replacement;
    std::vector<Ref<Atlas>> joined;
};

// Where the pictures of all atlases and the letters lie. Whoever shows one asks for it again when the generation has
// changed; what nobody asks for then is let go.
class Pages {
public:
    static std::uint32_t Generation();
    static float PixelsPerUnit();
    static float Nearest(float units, float scale = 1); // whole pixel
    static void SetPixelsPerUnit(float value); // another window size: everything is drawn anew
    static void Clear();                       // another window: what was drawn for the former one is gone
    static void LetGoUnused();                 // with the next picture; by itself when much has gathered
    static std::size_t Bytes();
    static void TakeMemory(); // at the start, so that no picture has to wait for it later

    static Picture Add(const Pixels& pixels, Vector2 size); // small ones share a page
    static bool Keep(const Picture& picture);               // someone shows it; false when it has been let go
    static bool HasTime(); // for another one before the next picture; what nobody sees yet can come later
    static void TakeTime(int asForPixels); // what is drawn on the spot takes longer than to add it

private:
    friend class Renderer;
    static void Tidy();
};

}
