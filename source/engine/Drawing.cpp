#include "engine/Drawing.h"
#include "engine/Gl.h"
#include "engine/Window.h"
#include <SDL2/SDL_image.h>

namespace engine {

// ---- Pixels

bool Pixels::IsOpaque() const
{
    return std::all_of(colours.begin(), colours.end(), [](std::uint32_t colour) { return colour >> 24 == 255; });
}

void Pixels::Copy(const Pixels& from, int x, int y)
{
    for(int row = 0; row < from.height; ++row)
        std::copy_n(&from.colours[std::size_t(row * from.width)], from.width, &colours[std::size_t((y + row) * width + x)]);
}

void Pixels::SavePng(const std::string& path) const
{
    auto surface = SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint32_t*>(colours.data()), width, height, 32, width * 4, SDL_PIXELFORMAT_RGBA32);
    int failed = surface ? IMG_SavePNG(surface, path.c_str()) : 1;
    SDL_FreeSurface(surface);
    if(failed) throw std::runtime_error(fmt::format("can't save {}: {}", path, SDL_GetError()));
}

// ---- Textures

Texture::Texture(int width, int height) : width(width), height(height)
{
    if(!window.IsOpen()) return;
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
    Change(pixels, 0, 0);
    opaque = pixels.IsOpaque();
}

Texture::~Texture()
{
    if(handle && window.IsOpen()) gl.DeleteTextures(1, &handle);
}

void Texture::Change(const Pixels& part, int x, int y)
{
    if(!handle || !window.IsOpen()) return;
    gl.BindTexture(GL_TEXTURE_2D, handle);
    gl.TexSubImage2D(GL_TEXTURE_2D, 0, x, y, part.width, part.height, GL_RGBA, GL_UNSIGNED_BYTE, part.colours.data());
}

// ---- Meshes

Mesh::~Mesh()
{
    if(buffer && window.IsOpen()) gl.DeleteBuffers(1, &buffer);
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

void Mesh::AddRect(const Picture& picture, const Rect& where, const Rect& part, const Matrix& place, Colour colour, Effect effect)
{
    auto corners = AddQuads(picture.texture.Get(), effect, 1);
    auto set = [&](int i, float x, float y, float u, float v) {
        Vector2 at = place * Vector2{x, y};
        corners[std::size_t(i)] = {at.x, at.y, u, v, colour};
    };
    float top = part.y, bottom = part.y + part.height; // the page counts downwards
    set(0, where.x, where.y, part.x, bottom);
    set(1, where.Right(), where.y, part.Right(), bottom);
    set(2, where.Right(), where.Top(), part.Right(), top);
    set(3, where.x, where.Top(), part.x, top);
}

namespace {

void Copy(std::span<const Vertex> from, std::span<Vertex> to, const Matrix& place, Colour tint)
{
    if(tint.a == 0) return std::fill(to.begin(), to.end(), Vertex()); // costs no drawing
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
        Copy(from, AddQuads(run.texture, run.effect, run.count), place, tint);
    }
}

void Mesh::Append(const Mesh& other, const Mesh& former, int firstQuad)
{
    for(auto& run : other.runs) {
        auto from = former.vertices.begin() + std::ptrdiff_t(firstQuad + run.first) * 4;
        std::copy_n(from, run.count * 4, AddQuads(run.texture, run.effect, run.count).begin());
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

void Mesh::Blank(int firstQuad, int count)
{
    if(count == 0) return;
    std::fill_n(vertices.begin() + std::ptrdiff_t(firstQuad) * 4, count * 4, Vertex());
    changed = true;
}

// ---- Drawing

namespace {

constexpr int MostQuads = 16384; // in one call: the corners' numbers have 16 bits

constexpr const char* VertexShader = R"(
attribute vec2 place;
attribute vec2 part;
attribute vec4 colour;
uniform vec4 turn;
uniform vec3 move; // and the alpha of all
varying vec2 uv;
varying vec4 tint;
varying vec2 at;
void main()
{
    gl_Position = vec4(turn.xy * place.x + turn.zw * place.y + move.xy, 0.0, 1.0);
    uv = part;
    tint = vec4(colour.rgb * colour.a, colour.a) * move.z;
    at = place;
})";

constexpr const char* FragmentShader = R"(
#ifdef GL_ES
precision mediump float;
#endif
uniform sampler2D page;
varying vec2 uv;
varying vec4 tint;
varying vec2 at;
#ifdef CLIPPED
uniform vec4 region; // its middle, and half its size
uniform vec2 fade;
#endif
void main()
{
    vec4 colour = texture2D(page, uv) * tint;
#ifdef GREY
    float light = dot(colour.rgb, vec3(0.30, 0.55, 0.15));
    colour.rgb = mix(colour.rgb, vec3(light), GREY) * SHADE;
#endif
#ifdef ADDITIVE
    colour.a = 0.0;
#endif
#ifdef CLIPPED
    vec2 inside = clamp((region.zw - abs(at - region.xy)) * fade, 0.0, 1.0);
    colour *= inside.x * inside.y;
#endif
    gl_FragColor = colour;
})";

struct Program {
    unsigned handle = 0;
    int turn = -1, move = -1, region = -1, fade = -1;
};

unsigned Compile(unsigned kind, const std::string& source)
{
    unsigned shader = gl.CreateShader(kind);
    const char* text = source.c_str();
    gl.ShaderSource(shader, 1, &text, nullptr);
    gl.CompileShader(shader);
    int good = 0;
    gl.GetShaderiv(shader, GL_COMPILE_STATUS, &good);
    if(good) return shader;
    char why[1024] = "";
    gl.GetShaderInfoLog(shader, sizeof why, nullptr, why);
    throw std::runtime_error(fmt::format("the graphics card refuses a shader: {}", why));
}

// One program for each effect, with and without a clip.
const Program& ProgramFor(Effect effect, bool clipped)
{
    static std::array<Program, 8> programs;
    static unsigned context = 0;
    if(context != gl.generation) programs = {}, context = gl.generation;
    auto& program = programs[std::size_t(effect) * 2 + clipped];
    if(program.handle) return program;

    std::string defines = clipped ? "#define CLIPPED\n" : "";
    if(effect == Effect::Additive) defines += "#define ADDITIVE\n";
    if(effect == Effect::Grey) defines += "#define GREY 0.85\n#define SHADE vec3(0.72, 0.70, 0.80)\n";
    if(effect == Effect::CoolDown) defines += "#define GREY 0.6\n#define SHADE vec3(0.55, 0.55, 0.70)\n";
    unsigned handle = gl.CreateProgram();
    gl.AttachShader(handle, Compile(GL_VERTEX_SHADER, VertexShader));
    gl.AttachShader(handle, Compile(GL_FRAGMENT_SHADER, defines + FragmentShader));
    gl.BindAttribLocation(handle, 0, "place");
    gl.BindAttribLocation(handle, 1, "part");
    gl.BindAttribLocation(handle, 2, "colour");
    gl.LinkProgram(handle);
    program = {handle, gl.GetUniformLocation(handle, "turn"), gl.GetUniformLocation(handle, "move"), gl.GetUniformLocation(handle, "region"), gl.GetUniformLocation(handle, "fade")};
    return program;
}

void BindCorners() // every quad has the same two triangles
{
    static unsigned buffer = 0, context = 0;
    if(context != gl.generation) {
        std::vector<std::uint16_t> corners;
        for(int quad = 0; quad < MostQuads; ++quad)
            for(int corner : {0, 1, 2, 2, 3, 0}) corners.push_back(std::uint16_t(quad * 4 + corner));
        gl.GenBuffers(1, &buffer);
        gl.BindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffer);
        gl.BufferData(GL_ELEMENT_ARRAY_BUFFER, std::ptrdiff_t(corners.size() * 2), corners.data(), GL_STATIC_DRAW);
        context = gl.generation;
    }
    else gl.BindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffer);
}

}

void Renderer::Begin(Vector2 screen, const Rect& area, Colour background)
{
    view = {2 / screen.x, 0, 0, 2 / screen.y, 0, 0};
    if(!window.IsOpen()) return;
    gl.Viewport(int(area.x), int(area.y), int(area.width), int(area.height));
    gl.ClearColor(background.r / 255.f, background.g / 255.f, background.b / 255.f, 1);
    gl.Clear(GL_COLOR_BUFFER_BIT);
    gl.BlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    BindCorners();
}

void Renderer::Draw(Mesh& mesh, const Matrix& place, const std::optional<ClipRegion>& clip, float alpha)
{
    if(mesh.IsEmpty() || !window.IsOpen()) return;
    if(!mesh.buffer) gl.GenBuffers(1, &mesh.buffer);
    gl.BindBuffer(GL_ARRAY_BUFFER, mesh.buffer);
    if(std::exchange(mesh.changed, false))
        gl.BufferData(GL_ARRAY_BUFFER, std::ptrdiff_t(mesh.vertices.size() * sizeof(Vertex)), mesh.vertices.data(), GL_DYNAMIC_DRAW);

    Matrix whole = view * place;
    unsigned program = 0;
    for(auto& run : mesh.runs) {
        if(!run.texture || !run.texture->Handle()) continue;
        auto& next = ProgramFor(run.effect, clip.has_value());
        if(std::exchange(program, next.handle) != next.handle) {
            gl.UseProgram(next.handle);
            gl.Uniform4f(next.turn, whole.a, whole.b, whole.c, whole.d);
            gl.Uniform3f(next.move, whole.x, whole.y, alpha);
            if(clip) {
                Vector2 centre = clip->region.Centre();
                gl.Uniform4f(next.region, centre.x, centre.y, clip->region.width / 2, clip->region.height / 2);
                gl.Uniform2f(next.fade, 1 / std::max(clip->softness.x, 0.5f), 1 / std::max(clip->softness.y, 0.5f));
            }
        }
        gl.BindTexture(GL_TEXTURE_2D, run.texture->Handle());
        if(run.texture->IsOpaque() && run.effect == Effect::None && !clip && alpha == 1 && mesh.vertices[std::size_t(run.first) * 4].colour.a == 255) gl.Disable(GL_BLEND);
        else gl.Enable(GL_BLEND);
        for(int first = run.first, left = run.count; left > 0; first += MostQuads, left -= MostQuads) {
            auto offset = [&](std::size_t field) { return reinterpret_cast<const void*>(std::size_t(first) * 4 * sizeof(Vertex) + field); };
            for(unsigned i = 0; i < 3; ++i) gl.EnableVertexAttribArray(i);
            gl.VertexAttribPointer(0, 2, GL_FLOAT, false, sizeof(Vertex), offset(0));
            gl.VertexAttribPointer(1, 2, GL_FLOAT, false, sizeof(Vertex), offset(offsetof(Vertex, u)));
            gl.VertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, true, sizeof(Vertex), offset(offsetof(Vertex, colour)));
            gl.DrawElements(GL_TRIANGLES, std::min(left, MostQuads) * 6, GL_UNSIGNED_SHORT, nullptr);
        }
    }
}

}
