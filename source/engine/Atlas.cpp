/*
 * Draws sprites from SVG at the size at which they are seen, and packs them into shared textures.
 * Find picks a size in pixels, returns the picture kept for it, or has it drawn and added through
 * Pages. Prepare starts the same drawings on other threads beforehand, and both meet in the
 * sprite's begun map. The generation ties all this together: it is raised whenever pictures may be
 * gone or answered by another atlas, and Tidy frees the textures that weren't asked for since a
 * clean-up began.
 */
#include "engine/Atlas.h"
#include "engine/Json.h"
#include "engine/Loop.h"
#include "engine/Resources.h"
#include "engine/SvgDrawing.h"
#include "engine/Window.h"
#include <cstring>
#include <malloc.h>

namespace engine {

namespace {
constexpr float UnitsPerPixel = 2; // of the sprites: they are drawn for a screen 720 high
}

// ---- Pages

namespace {

float pixelsPerUnit = 0.5f;

int PageSize() { return pixelsPerUnit > 0.75f ? 2048 : 1024; }
// With pages of 1024 this is 409 pixels, with 2048 it is 819. Either fits on an empty page with
// its rim, which Add relies on.
int LargestShared() { return PageSize() * 2 / 5; } // larger ones get a page of their own

struct Page {
    struct Shelf { int y, height, x; };
    Held<Texture> texture;
    std::vector<Shelf> shelves;
    int top = 0; // where the free rest begins

    std::optional<std::pair<int, int>> Place(int width, int height)
    {
        Shelf* best = nullptr;
        for(auto& shelf : shelves) {
            // A shelf may be somewhat too high, but not so much that space is wasted: a picture 20
            // high goes on shelves from 20 to 38. Among those the lowest wins.
            bool fits = shelf.height >= height && shelf.height <= height * 3 / 2 + 8 && shelf.x + width <= texture->Width();
            if(fits && (!best || shelf.height < best->height)) best = &shelf;
        }
        if(!best) {
            if(top + height > texture->Height()) return {};
            shelves.push_back({top, height, 0});
            top += height;
            best = &shelves.back();
        }
        // Returns the place where the shelf was free, and moves its free part on by the width.
        return std::pair(std::exchange(best->x, best->x + width), best->y);
    }
};

std::vector<Page> pages;
std::vector<Held<Texture>> single;
std::uint32_t generation = 1;
std::size_t tidyAt = 0; // bytes; 0: not known yet
std::size_t addedPixels = 0; // since the last picture
bool isTidying = false;

// Adds an empty rim, so that neighbours on a page don't shine into each other, and edges are soft.
Pixels WithRim(const Pixels& pixels)
{
    Pixels framed{pixels.width + 2, pixels.height + 2, {}};
    framed.colours.resize(std::size_t(framed.width) * std::size_t(framed.height));
    for(int row = 0; row < pixels.height; ++row) {
        auto from = pixels.colours.begin() + std::ptrdiff_t(row) * pixels.width;
        std::copy_n(from, pixels.width, framed.colours.begin() + std::ptrdiff_t(row + 1) * framed.width + 1);
    }
    return framed;
}

}

std::uint32_t Pages::Generation() { return generation; }
float Pages::PixelsPerUnit() { return pixelsPerUnit; }

// A place halfway between two pixels always goes to the same one.
float Pages::Nearest(float units, float scale)
{
    scale *= pixelsPerUnit;
    // Adds a little more than a half, so that rounding errors don't decide. At 0.5 pixels per
    // unit, 3 units are 1.5 pixels; with 0.516 that is 2.016, so pixel 2, or 4 units. A value of
    // 1.49 pixels ends there, too.
    return std::floor(units * scale + 0.516f) / scale;
}

void Pages::SetPixelsPerUnit(float value)
{
    if(std::exchange(pixelsPerUnit, value) != value) Clear();
}

void Pages::Clear()
{
    pages.clear();
    single.clear();
    tidyAt = 0;
    ++generation;
}

void Pages::LetGoUnused()
{
    // All textures now count as unasked for. Widgets mark theirs through Keep when they see the
    // new generation, and the next Tidy drops the rest, so it must not run before they have asked.
    ++generation;
    isTidying = true;
}

bool Pages::HasTime() { return addedPixels < 250'000; }
void Pages::TakeTime(int asForPixels) { addedPixels += std::size_t(asForPixels); }

// Called when everything on the screen has just asked for its pictures.
void Pages::Tidy()
{
    addedPixels = 0;
    // 160 million bytes up to half a pixel per unit, and 640 million at one pixel per unit.
    if(tidyAt == 0) tidyAt = std::size_t(160e6f * std::max(1.f, pixelsPerUnit * pixelsPerUnit * 4)); // several full screens
    if(std::exchange(isTidying, false)) {
        auto isUnused = [](const Held<Texture>& texture) { return texture->askedFor != generation; };
        std::erase_if(pages, [&](const Page& page) { return isUnused(page.texture); });
        std::erase_if(single, isUnused);
        // If 200 million bytes are still in use, the next clean-up waits for 400 million. With a
        // fixed limit below what is needed, each picture would start another one.
        tidyAt = std::max(tidyAt, Bytes() * 2);
    }
    else if(Bytes() > tidyAt) LetGoUnused();
}

std::size_t Pages::Bytes()
{
    std::size_t pixels = 0;
    auto count = [&](const Texture& texture) { pixels += std::size_t(texture.Width()) * std::size_t(texture.Height()); };
    for(auto& page : pages) count(*page.texture);
    for(auto& texture : single) count(*texture);
    return pixels * 4;
}

bool Pages::Keep(const Picture& picture)
{
    if(picture) picture.texture->askedFor = generation;
    return bool(picture);
}

// The first use of a page of memory can take longer than drawing into it. So the game uses
// its memory once at the start, and keeps it.
void Pages::TakeMemory()
{
    constexpr std::size_t Blocks = 12, BlockSize = 20 << 20; // about what the first evening needs
    // Blocks below 32 MiB, as those used here, now come from the heap, and up to 1 GiB of free
    // memory at its top isn't given back to the system.
    mallopt(M_MMAP_THRESHOLD, 32 << 20);
    mallopt(M_TRIM_THRESHOLD, 1 << 30);
    auto blocks = std::make_shared<std::vector<std::unique_ptr<char[]>>>();
    // Left unwritten here, because writing is the slow part and is done by the work below. The
    // blocks are freed with the last copy of the pointer.
    for(std::size_t i = 0; i < Blocks; ++i) blocks->push_back(std::make_unique_for_overwrite<char[]>(BlockSize));
    loop.Work([blocks] { for(auto& block : *blocks) std::memset(block.get(), 1, BlockSize); });
}

Picture Pages::Add(const Pixels& pixels, Vector2 size)
{
    Picture picture;
    picture.size = size;
    TakeTime(pixels.width * pixels.height);
    if(pixels.width > LargestShared() || pixels.height > LargestShared()) {
        single.push_back(New<Texture>(pixels));
        picture.texture = single.back();
        picture.place = {0, 0, 1, 1};
        Keep(picture);
        return picture;
    }
    // Tries the pages in order and adds one when none has room. A new page always takes the
    // picture, so the loop ends.
    for(std::size_t i = 0; !picture; ++i) {
        if(i == pages.size()) pages.push_back({New<Texture>(PageSize(), PageSize()), {}});
        auto place = pages[i].Place(pixels.width + 2, pixels.height + 2);
        if(!place) continue;
        auto [x, y] = *place;
        float share = 1 / float(PageSize());
        picture.texture = pages[i].texture;
        // In shares of the page, without the rim: 100 pixels placed at x = 0 on a page of 1024
        // begin at 1/1024 and are 100/1024 wide.
        picture.place = {float(x + 1) * share, float(y + 1) * share, float(pixels.width) * share, float(pixels.height) * share};
        // Without a window the pixels have no colours. The place is taken all the same, but
        // nothing is drawn.
        if(!pixels.colours.empty()) picture.texture->Fill(WithRim(pixels), x, y);
    }
    Keep(picture);
    return picture;
}

// ---- The atlas

struct Atlas::Sprite {
    Content svg;
    Vector2 size;
    float left = 0, top = 0, right = 0, bottom = 0;

    using Size = std::pair<int, int>; // in pixels
    mutable std::map<Size, Picture> drawn;
    // Drawings that were started but not yet fetched by Find, which takes them out of here.
    mutable std::map<Size, std::shared_ptr<SvgDrawing>> begun;
    mutable float drawnFor = 0; // pixels in a unit

    Size PixelsFor(Vector2 drawnSize, float seenAt) const;
    const std::shared_ptr<SvgDrawing>& Begin(Size size) const;
};

Atlas::Sprite::Size Atlas::Sprite::PixelsFor(Vector2 drawnSize, float seenAt) const
{
    // Sizes in pixels belong to one density. After a change the former drawings would only fill
    // the map.
    if(std::exchange(drawnFor, pixelsPerUnit) != pixelsPerUnit) drawn.clear(), begun.clear();
    constexpr float Largest = 4096; // pixels a side, which every graphics card takes
    constexpr float Soft = 6;       // a sprite that is enlarged more than this has no sharp details
    bool stretches = left + top + right + bottom > 0 || drawnSize.x > size.x * Soft;
    // A sprite 100 units wide, drawn 200 wide at 0.5 pixels per unit and seenAt 1, gets a scale of
    // 1, so 100 pixels. Only the width decides; the height follows in the sprite's own
    // proportions.
    float scale = (stretches || drawnSize.x <= 0 || drawnSize.y <= 0 ? 1 : drawnSize.x / size.x) * pixelsPerUnit * seenAt;
    scale = std::min({scale, Largest / size.x, Largest / size.y});
    auto whole = [](float length) { return std::max(1, int(std::lround(length))); };
    auto pixels = [&](float by) { return Size(whole(size.x * scale * by), whole(size.y * scale * by)); };

    constexpr std::size_t MostSizes = 8; // so that a growing sprite isn't drawn anew in every frame
    if(drawn.size() < MostSizes || drawn.contains(pixels(1))) return pixels(1);
    // Sizes are ordered by width, then height, so this is the next one up, which is shown smaller.
    // If there is none, a picture half as large again leaves room for further growth.
    auto larger = drawn.lower_bound(pixels(1));
    return larger != drawn.end() ? larger->first : pixels(1.5f);
}

const std::shared_ptr<SvgDrawing>& Atlas::Sprite::Begin(Size pixels) const
{
    auto& drawing = begun[pixels];
    if(drawing) return drawing;
    drawing = std::make_shared<SvgDrawing>(svg, pixels.first, pixels.second);
    // One piece of work for each band. Each holds the drawing, which therefore outlives its
    // removal from begun.
    for(int i = 0; i < drawing->Bands(); ++i) loop.Work([drawing] { drawing->Help(); });
    return drawing;
}

Atlas::Atlas(const Files::Path& folder)
{
    for(auto& entry : std::filesystem::recursive_directory_iterator(folder)) if(entry.path().extension() == ".svg") Add({entry.path()});
    if(auto margins = Files::TryRead(folder / "margins.json")) SetMargins(*margins);
}

Atlas::Atlas(const Contents& contents)
{
    for(auto& [path, content] : contents) if(content.file.extension() == ".svg") Add(content);
    for(auto& [path, content] : contents) if(content.file.filename() == "margins.json") SetMargins(content.Read());
}

void Atlas::Add(const Content& svg)
{
    Sprite sprite;
    sprite.svg = svg;
    sprite.size = SvgDrawing::SizeIn(svg.Read()) * UnitsPerPixel;
    auto name = svg.file.stem().string();
    if(!sprites.emplace(name, std::move(sprite)).second) throw std::runtime_error(fmt::format("two sprites are called {}", name));
}

void Atlas::SetMargins(const std::string& json)
{
    for(auto& [name, sides] : FromJson<std::map<std::string, std::array<float, 4>>>(json)) {
        auto found = sprites.find(name);
        if(found == sprites.end()) throw std::runtime_error(fmt::format("margins of an unknown sprite: {}", name));
        auto& sprite = found->second;
        sprite.left = sides[0] * UnitsPerPixel, sprite.top = sides[1] * UnitsPerPixel;
        sprite.right = sides[2] * UnitsPerPixel, sprite.bottom = sides[3] * UnitsPerPixel;
    }
}

Atlas::~Atlas() = default;

Atlas& Atlas::Shipped()
{
    static Atlas atlas(Resources::Folder() / "sprites");
    return atlas;
}

const Atlas::Sprite* Atlas::Look(std::string_view name) const
{
    auto found = sprites.find(name);
    return found == sprites.end() ? nullptr : &found->second;
}

Atlas* Atlas::OtherWith(std::string_view name) const
{
    // A replacement goes before this atlas's own sprites, but only for names that it has. Joined
    // atlases are asked only for names missing here.
    if(replacement && replacement->Has(name)) return replacement.Get();
    if(joined.empty() || Look(name)) return nullptr;
    for(auto& other : joined) if(other && other->Has(name)) return other.Get();
    return nullptr;
}

bool Atlas::Has(std::string_view name) const { return Look(name) || OtherWith(name); }

Vector2 Atlas::SizeOf(std::string_view name) const
{
    if(auto other = OtherWith(name)) return other->SizeOf(name);
    auto sprite = Look(name);
    return sprite ? sprite->size : Vector2();
}

Picture Atlas::Find(std::string_view name, Vector2 drawnSize, float seenAt)
{
    if(auto other = OtherWith(name)) return other->Find(name, drawnSize, seenAt);
    auto sprite = Look(name);
    if(!sprite) return {};
    auto size = sprite->PixelsFor(drawnSize, seenAt);
    auto& picture = sprite->drawn[size];
    // False for a new entry as well as for a picture whose texture was freed. Both are drawn
    // below, into the same entry.
    if(Pages::Keep(picture)) return picture;

    if(window.IsOpen()) {
        // A copy, not a reference: the next line erases the entry that Begin's result refers to.
        auto drawing = sprite->Begin(size);
        sprite->begun.erase(size);
        picture = Pages::Add(drawing->Finish(), sprite->size);
        if(!drawing->IsKept()) loop.Work([drawing] { drawing->Keep(); });
    }
    else picture = Pages::Add({size.first, size.second, {}}, sprite->size);
    picture.left = sprite->left, picture.top = sprite->top, picture.right = sprite->right, picture.bottom = sprite->bottom;
    return picture;
}

bool Atlas::Prepare(const std::vector<Wanted>& wanted)
{
    if(!window.IsOpen()) return true;
    bool areDrawn = true;
    for(auto& [name, drawnSize, seenAt] : wanted) {
        // Prepare stands before the &&, so that it is called even when an earlier sprite isn't
        // ready.
        if(auto other = OtherWith(name)) areDrawn = other->Prepare({{name, drawnSize, seenAt}}) && areDrawn;
        else if(auto sprite = Look(name)) {
            auto size = sprite->PixelsFor(drawnSize, seenAt);
            auto drawn = sprite->drawn.find(size);
            if(drawn != sprite->drawn.end() && drawn->second) continue;
            auto& drawing = sprite->Begin(size);
            // Doesn't count as missing, or a screen that waits for true would wait forever.
            if(drawing->HasFailed()) continue; // Find will say why
            // Even a finished drawing waits for a later frame once this one has added 250,000
            // pixels, so that many pictures don't arrive at once.
            bool mayCome = drawing->IsFinished() && Pages::HasTime();
            if(mayCome) Find(name, drawnSize, seenAt);
            areDrawn = areDrawn && mayCome;
        }
    }
    return areDrawn;
}

void Atlas::Replace(Ref<Atlas> other)
{
    replacement = other;
    ++generation; // widgets ask for their sprites again
}

void Atlas::Join(Ref<Atlas> other)
{
    // Drops the atlases that are gone by now, so the list doesn't grow with each pack that is
    // opened and closed.
    std::erase_if(joined, [](auto& former) { return !former; });
    joined.push_back(other);
    ++generation;
}

}
