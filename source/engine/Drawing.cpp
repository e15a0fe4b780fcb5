#include "engine/Drawing.h"
#include "engine/Atlas.h"
#include "engine/Gl.h"
#include "engine/Window.h"
#include <SDL2/SDL_image.h>

namespace engine {

// ---- Pixels

bool Pixels::IsOpaque() const
{
    return std::all_of(colours.begin(), colours.end(), [](std::uint32_t colour) { return colour >> 24 == 255; });
}

Pixels Pixels::Take(SDL_Surface* surface)
{
    if(surface && surface->format->format != SDL_PIXELFORMAT_RGBA32) {
        auto former = std::exchange(surface, SDL_ConvertSurfaceFormat(surface, SDL_PIXELFORMAT_RGBA32, 0));
        SDL_FreeSurface(former);
    }
    if(!surface) throw std::runtime_error(fmt::format("the picture can't be read: {}", SDL_GetError()));
    Pixels pixels{surface->w, surface->h, {}};
    pixels.colours.resize(std::size_t(surface->w) * std::size_t(surface->h));
    auto to = reinterpret_cast<std::uint8_t*>(pixels.colours.data());
    for(int row = 0; row < surface->h; ++row) {
        auto from = static_cast<const std::uint8_t*>(surface->pixels) + row * surface->pitch;
        for(auto end = from + surface->w * 4; from != end; from += 4, to += 4) {
            unsigned alpha = from[3];
            for(int i = 0; i < 3; ++i) to[i] = std::uint8_t((from[i] * alpha + 127) / 255);
            to[3] = std::uint8_t(alpha);
        }
    }
    SDL_FreeSurface(surface);
    return pixels;
}

namespace {

using Save = int (*)(SDL_Surface*, SDL_RWops*, int quality);

std::string Encode(const Pixels& pixels, int quality, Save save)
{
    auto colours = pixels.colours; // files keep them without their alpha multiplied in
    for(auto& colour : colours) {
        unsigned alpha = colour >> 24;
        if(alpha == 0 || alpha == 255) continue;
        auto part = [&](int shift) { return std::min((colour >> shift & 255) * 255 / alpha, 255u) << shift; };
        colour = alpha << 24 | part(16) | part(8) | part(0);
    }
    std::string file(colours.size() * 5 + 65536, 0); // more than any picture takes
    auto surface = SDL_CreateRGBSurfaceWithFormatFrom(colours.data(), pixels.width, pixels.height, 32, pixels.width * 4,
        SDL_PIXELFORMAT_RGBA32);
    auto memory = SDL_RWFromMem(file.data(), int(file.size()));
    bool saved = surface && memory && save(surface, memory, quality) == 0;
    if(saved) file.resize(std::size_t(SDL_RWtell(memory)));
    SDL_RWclose(memory);
    SDL_FreeSurface(surface);
    if(!saved) throw std::runtime_error(fmt::format("the picture can't be saved: {}", SDL_GetError()));
    return file;
}

// Width and height as the head of a PNG or JPEG file has them; none when it is neither.
std::optional<std::pair<int, int>> SizeIn(std::string_view file)
{
    auto number = [&](std::size_t at) { return (unsigned char)file[at] << 8 | (unsigned char)file[at + 1]; };
    if(file.starts_with("\x89PNG\r\n\x1A\n") && file.size() > 24) {
        if(number(16) || number(20)) return std::pair(INT_MAX, INT_MAX); // more than 65535
        return std::pair(number(18), number(22));
    }
    if(!file.starts_with("\xFF\xD8")) return {};
    for(std::size_t at = 2; at + 9 < file.size(); at += std::size_t(number(at + 2)) + 2) {
        int mark = number(at);
        bool isFrame = mark >= 0xFFC0 && mark <= 0xFFCF && mark != 0xFFC4 && mark != 0xFFC8 && mark != 0xFFCC;
        if(isFrame) return std::pair(number(at + 7), number(at + 5));
    }
    return {};
}

}

std::string Pixels::ToPng() const
{
    return Encode(*this, 0, [](SDL_Surface* surface, SDL_RWops* to, int) { return IMG_SavePNG_RW(surface, to, 0); });
}

std::string Pixels::ToJpeg(int quality) const
{
    return Encode(*this, quality, [](SDL_Surface* surface, SDL_RWops* to, int quality) { return IMG_SaveJPG_RW(surface, to, 0, quality); });
}

void Pixels::SavePng(const std::string& path) const { Files::Write(path, ToPng()); }

Pixels Pixels::Decode(std::string_view file, int largestSide)
{
    auto size = SizeIn(file);
    if(!size) throw std::runtime_error("the picture is neither PNG nor JPEG");
    if(size->first > largestSide || size->second > largestSide) throw std::runtime_error("the picture is too large");
    return Take(IMG_Load_RW(SDL_RWFromConstMem(file.data(), int(file.size())), 1));
}

// ---- Textures

Texture::Texture(int width, int height) : width(width), height(height)
{
    if(!window.IsOpen()) return;
    context = gl.generation;
    gl.GenTextures(1, &handle);
    gl.BindTexture(GL_TEXTURE_2D, handle);
    gl.TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    gl.TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    gl.TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    gl.TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    gl.TexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
}

Texture::Texture(const Pixels& pixels) : Texture(pixels.width, pixels.height)
{
    Fill(pixels, 0, 0);
    opaque = pixels.IsOpaque();
}

Texture::~Texture()
{
    ++ended;
    if(Handle()) gl.DeleteTextures(1, &handle);
}

unsigned Texture::Handle() const { return context == gl.generation ? handle : 0; }

void Texture::Fill(const Pixels& part, int x, int y)
{
    if(!Handle()) return;
    gl.BindTexture(GL_TEXTURE_2D, handle);
    gl.TexSubImage2D(GL_TEXTURE_2D, 0, x, y, part.width, part.height, GL_RGBA, GL_UNSIGNED_BYTE, part.colours.data());
}

// ---- Meshes

Mesh::~Mesh()
{
    if(buffer && context == gl.generation) gl.DeleteBuffers(1, &buffer);
}

void Mesh::Clear()
{
    vertices.clear();
    runs.clear();
    changed = true;
}

void Mesh::MoveTo(Mesh& former)
{
    std::swap(vertices, former.vertices);
    std::swap(runs, former.runs);
    Clear();
}

std::span<Vertex> Mesh::AddQuads(Texture* texture, Effect effect, int count)
{
    if(runs.empty() || runs.back().texture != texture || runs.back().effect != effect) runs.push_back({texture, effect, Quads(), 0});
    runs.back().count += count;
    changed = true;
    vertices.resize(vertices.size() + std::size_t(count) * 4);
    return std::span(vertices).last(std::size_t(count) * 4);
}

namespace {

// The whole pixels that an upright picture covers. One that was drawn for this size keeps it exactly.
Rect Sharp(const Rect& where, Vector2 pixels, bool isWhole, float seenAt)
{
    float pixel = 1 / (Pages::PixelsPerUnit() * seenAt);
    Vector2 own = pixels * pixel, off = own - where.Size();
    Rect exact = isWhole && std::abs(off.x) < pixel && std::abs(off.y) < pixel ? Rect::Around(where.Centre(), own) : where;
    float left = Pages::Nearest(exact.x, seenAt), bottom = Pages::Nearest(exact.y, seenAt);
    return {left, bottom, Pages::Nearest(exact.Right(), seenAt) - left, Pages::Nearest(exact.Top(), seenAt) - bottom};
}

Rect Framed(const Rect& rect, Vector2 rim) { return {rect.x - rim.x, rect.y - rim.y, rect.width + rim.x * 2, rect.height + rim.y * 2}; }

}

void Mesh::AddRect(const Picture& picture, const Rect& where, const Rect& part, const Matrix& place, Colour colour, Effect effect)
{
    Rect seen = where, from = part;
    if(picture) {
        bool isWhole = std::abs(part.width) == picture.place.width && std::abs(part.height) == picture.place.height;
        Vector2 pixels{std::abs(part.width) * float(picture.texture->Width()), std::abs(part.height) * float(picture.texture->Height())};
        if(place == Matrix()) seen = Sharp(where, pixels, isWhole, seenAt);
        // On a shared page a picture has a clear rim. Drawn with it, its edges are soft at any angle.
        if(isWhole && picture.place.width < 1) {
            seen = Framed(seen, {seen.width / pixels.x, seen.height / pixels.y});
            from = Framed(part, {part.width / pixels.x, part.height / pixels.y});
        }
    }

    auto corners = AddQuads(picture.texture.Get(), effect, 1);
    auto set = [&](int i, float x, float y, float u, float v) {
        Vector2 at = place * Vector2{x, y};
        corners[std::size_t(i)] = {at.x, at.y, u, v, colour};
    };
    float top = from.y, bottom = from.y + from.height; // the page counts downwards
    set(0, seen.x, seen.y, from.x, bottom);
    set(1, seen.Right(), seen.y, from.Right(), bottom);
    set(2, seen.Right(), seen.Top(), from.Right(), top);
    set(3, seen.x, seen.Top(), from.x, top);
}

namespace {

void Copy(std::span<const Vertex> from, std::span<Vertex> to, const Matrix& place, Colour tint)
{
    if(tint.a == 0) return std::fill(to.begin(), to.end(), Vertex()); // invisible quads aren't drawn
    for(std::size_t i = 0; i < from.size(); ++i) {
        Vector2 at = place * Vector2{from[i].x, from[i].y};
        to[i] = {at.x, at.y, from[i].u, from[i].v, tint == Colour() ? from[i].colour : from[i].colour * tint};
    }
}

}

void Mesh::Append(const Mesh& other, const Matrix& place, Colour tint)
{
    for(auto& run : other.runs) {
        auto from = std::span(other.vertices).subspan(std::size_t(run.first) * 4, std::size_t(run.count) * 4);
        Copy(from, AddQuads(run.texture.Get(), run.effect, run.count), place, tint);
    }
}

void Mesh::Append(const Mesh& other, const Mesh& former, int firstQuad)
{
    for(auto& run : other.runs) {
        auto from = former.vertices.begin() + std::ptrdiff_t(firstQuad + run.first) * 4;
        std::copy_n(from, run.count * 4, AddQuads(run.texture.Get(), run.effect, run.count).begin());
    }
}

bool Mesh::CanReplace(int firstQuad, int count, const Mesh& other) const
{
    if(other.Quads() > count) return false;
    auto run = std::upper_bound(runs.begin(), runs.end(), firstQuad, [](int quad, const Run& run) { return quad < run.first; });
    for(auto& wanted : other.runs) {
        int at = firstQuad + wanted.first;
        while(run != runs.end() && run->first <= at) ++run;
        auto& here = *std::prev(run);
        if(here.texture != wanted.texture || here.effect != wanted.effect || at + wanted.count > here.first + here.count) return false;
    }
    return true;
}

void Mesh::Replace(int firstQuad, int count, const Mesh& other, const Matrix& place, Colour tint)
{
    Copy(other.vertices, std::span(vertices).subspan(std::size_t(firstQuad) * 4, other.vertices.size()), place, tint);
    Blank(firstQuad + other.Quads(), count - other.Quads());
    changed = true;
}

void Mesh::Stretch(const Rect& from, const Rect& to)
{
    if(from == to || from.IsEmpty()) return;
    float wider = to.width / from.width, higher = to.height / from.height;
    for(auto& corner : vertices) corner.x = to.x + (corner.x - from.x) * wider, corner.y = to.y + (corner.y - from.y) * higher;
    changed = true;
}

bool Mesh::HasItsPictures() const
{
    return std::all_of(runs.begin(), runs.end(), [](const Run& run) { return bool(run.texture); });
}

void Mesh::Blank(int firstQuad, int count)
{
    if(count == 0) return;
    std::fill_n(vertices.begin() + std::ptrdiff_t(firstQuad) * 4, count * 4, Vertex());
    changed = true;
}

}
