#include "engine/Atlas.h"
#include "engine/Json.h"
#include "engine/Loop.h"
#include "engine/Resources.h"
#include "engine/Window.h"
#include <SDL2/SDL_image.h>
#include <future>

namespace engine {

namespace {

constexpr float UnitsPerPixel = 2; // of the sprites: they are drawn for a screen 720 high
constexpr int PageSize = 2048, Gap = 2;
constexpr int LargestShared = 600; // larger ones get a page of their own

struct Shelf { int y, height, x; };
struct Page {
    Held<Texture> texture;
    std::vector<Shelf> shelves;
    int top = 0; // of the free rest

    std::optional<std::pair<int, int>> Place(int width, int height)
    {
        Shelf* best = nullptr;
        for(auto& shelf : shelves)
            if(shelf.height >= height && shelf.height <= height * 3 / 2 + 8 && shelf.x + width <= PageSize && (!best || shelf.height < best->height)) best = &shelf;
        if(!best) {
            if(top + height > PageSize) return {};
            shelves.push_back({top, height, 0});
            top += height + Gap;
            best = &shelves.back();
        }
        int x = best->x;
        best->x += width + Gap;
        return std::pair(x, best->y);
    }
};

std::vector<Page> pages;
std::vector<Held<Texture>> single;
std::uint32_t generation = 1;
float pixelsPerUnit = 0.5f;

Pixels FromSurface(SDL_Surface* drawn, const std::string& what)
{
    if(!drawn) throw std::runtime_error(fmt::format("can't draw {}: {}", what, SDL_GetError()));
    auto surface = SDL_ConvertSurfaceFormat(drawn, SDL_PIXELFORMAT_RGBA32, 0);
    SDL_FreeSurface(drawn);
    Pixels pixels{surface->w, surface->h, {}};
    pixels.colours.resize(std::size_t(surface->w * surface->h));
    for(int row = 0; row < surface->h; ++row) {
        auto from = reinterpret_cast<const std::uint8_t*>(surface->pixels) + row * surface->pitch;
        auto to = reinterpret_cast<std::uint8_t*>(&pixels.colours[std::size_t(row * surface->w)]);
        for(int x = 0; x < surface->w; ++x, from += 4, to += 4) {
            unsigned alpha = from[3];
            for(int i = 0; i < 3; ++i) to[i] = std::uint8_t((from[i] * alpha + 127) / 255);
            to[3] = std::uint8_t(alpha);
        }
    }
    SDL_FreeSurface(surface);
    return pixels;
}

Pixels Draw(const Files::Path& svg, int width, int height)
{
    auto text = Files::Read(svg);
    return FromSurface(IMG_LoadSizedSVG_RW(SDL_RWFromConstMem(text.data(), int(text.size())), width, height), svg.stem().string());
}

float Attribute(std::string_view head, std::string_view name)
{
    auto found = head.find(name);
    return found == std::string_view::npos ? 0 : std::strtof(head.data() + found + name.size(), nullptr);
}

}

// ---- Pages

std::uint32_t Pages::Generation() { return generation; }
float Pages::PixelsPerUnit() { return pixelsPerUnit; }

void Pages::SetPixelsPerUnit(float value)
{
    if(pixelsPerUnit == value) return;
    pixelsPerUnit = value;
    LetGo();
}

void Pages::LetGo()
{
    pages.clear();
    single.clear();
    ++generation;
}

std::size_t Pages::Bytes()
{
    std::size_t bytes = pages.size() * PageSize * PageSize * 4;
    for(auto& texture : single) bytes += std::size_t(texture->Width() * texture->Height()) * 4;
    return bytes;
}

Picture Pages::Add(const Pixels& pixels, Vector2 size)
{
    if(pixels.width > LargestShared || pixels.height > LargestShared) {
        single.push_back(New<Texture>(pixels));
        return {single.back(), {0, 0, 1, 1}, size};
    }
    for(std::size_t i = 0;; ++i) {
        if(i == pages.size()) pages.push_back({New<Texture>(PageSize, PageSize), {}});
        auto place = pages[i].Place(pixels.width, pixels.height);
        if(!place) continue;
        auto [x, y] = *place;
        pages[i].texture->Change(pixels, x, y);
        constexpr float Share = 1.f / PageSize;
        return {pages[i].texture, {float(x) * Share, float(y) * Share, float(pixels.width) * Share, float(pixels.height) * Share}, size};
    }
}

// ---- The atlas

struct Atlas::Sprite {
    Files::Path file;
    Vector2 size;
    float left = 0, top = 0, right = 0, bottom = 0;
    bool HasMargins() const { return left + top + right + bottom > 0; }

    using Size = std::pair<int, int>;
    mutable std::map<Size, Picture> drawn;
    mutable std::map<Size, std::shared_future<Pixels>> beingDrawn;
    mutable std::uint32_t drawnIn = 0; // which generation

    Size PixelsFor(Vector2 drawnSize) const
    {
        bool own = HasMargins() || drawnSize.x <= 0 || drawnSize.y <= 0;
        float scale = (own ? 1 : drawnSize.x / size.x) * pixelsPerUnit;
        return {std::max(1, int(std::lround(size.x * scale))), std::max(1, int(std::lround(size.y * scale)))};
    }
    void Refresh() const
    {
        if(std::exchange(drawnIn, generation) == generation) return;
        drawn.clear();
        beingDrawn.clear();
    }
};

Atlas::Atlas(const Files::Path& folder)
{
    for(auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        if(entry.path().extension() != ".svg") continue;
        auto text = Files::Read(entry.path());
        auto head = std::string_view(text).substr(0, text.find('>', text.find("<svg")));
        Sprite sprite;
        sprite.file = entry.path();
        sprite.size = Vector2{Attribute(head, " width=\""), Attribute(head, " height=\"")} * UnitsPerPixel;
        auto name = entry.path().stem().string();
        if(!sprites.emplace(name, std::move(sprite)).second) throw std::runtime_error(fmt::format("two sprites are called {}", name));
    }
    auto margins = Files::TryRead(folder / "margins.json");
    if(!margins) return;
    for(auto& [name, sides] : FromJson<std::map<std::string, std::array<float, 4>>>(*margins)) {
        auto found = sprites.find(name);
        if(found == sprites.end()) throw std::runtime_error(fmt::format("margins of an unknown sprite: {}", name));
        auto& sprite = found->second;
        sprite.left = sides[0] * UnitsPerPixel, sprite.top = sides[1] * UnitsPerPixel;
        sprite.right = sides[2] * UnitsPerPixel, sprite.bottom = sides[3] * UnitsPerPixel;
    }
}

Atlas& Atlas::Shipped()
{
    static Atlas atlas(Resources::Folder() / "sprites");
    return atlas;
}

const Atlas::Sprite* Atlas::Look(const std::string& name) const
{
    auto found = sprites.find(name);
    return found == sprites.end() ? nullptr : &found->second;
}

bool Atlas::Has(const std::string& name) const { return (replacement && replacement->Has(name)) || Look(name); }

Vector2 Atlas::SizeOf(const std::string& name) const
{
    if(replacement && replacement->Has(name)) return replacement->SizeOf(name);
    auto sprite = Look(name);
    return sprite ? sprite->size : Vector2();
}

Picture Atlas::Find(const std::string& name, Vector2 drawnSize)
{
    if(replacement && replacement->Has(name)) return replacement->Find(name, drawnSize);
    auto sprite = Look(name);
    if(!sprite) return {};
    sprite->Refresh();
    auto size = sprite->PixelsFor(drawnSize);
    auto& picture = sprite->drawn[size];
    if(picture) return picture;

    Pixels pixels{size.first, size.second, {}};
    if(auto begun = sprite->beingDrawn.find(size); begun != sprite->beingDrawn.end()) {
        pixels = begun->second.get();
        sprite->beingDrawn.erase(begun);
    }
    else if(window.IsOpen()) pixels = Draw(sprite->file, size.first, size.second);
    picture = Pages::Add(pixels, sprite->size);
    picture.left = sprite->left, picture.top = sprite->top, picture.right = sprite->right, picture.bottom = sprite->bottom;
    return picture;
}

void Atlas::Prepare(const std::vector<Wanted>& wanted)
{
    if(!window.IsOpen()) return;
    for(auto& [name, drawnSize] : wanted) {
        auto sprite = Look(name);
        if(!sprite) continue;
        sprite->Refresh();
        auto size = sprite->PixelsFor(drawnSize);
        if(sprite->drawn.contains(size) || sprite->beingDrawn.contains(size)) continue;
        auto task = std::make_shared<std::packaged_task<Pixels()>>([file = sprite->file, size] { return Draw(file, size.first, size.second); });
        sprite->beingDrawn[size] = task->get_future().share();
        loop.Work([task] { (*task)(); });
    }
}

void Atlas::Replace(Ref<Atlas> other)
{
    replacement = other;
    ++generation; // who shows a sprite of it asks again
}

// ---- From outside

Held<Texture> DecodePicture(std::string_view file)
{
    constexpr int Largest = 2048;
    auto drawn = IMG_Load_RW(SDL_RWFromConstMem(file.data(), int(file.size())), 1);
    if(drawn && (drawn->w > Largest || drawn->h > Largest)) {
        SDL_FreeSurface(drawn);
        throw std::runtime_error("the picture is too large");
    }
    return New<Texture>(FromSurface(drawn, "the picture"));
}

}
