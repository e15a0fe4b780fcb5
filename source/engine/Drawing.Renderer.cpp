#include "engine/Atlas.h"
#include "engine/Drawing.h"
#include "engine/Gl.h"
#include "engine/Window.h"

namespace engine {

namespace {

constexpr int MostQuads = 16384; // in one call, since the corners' indices have 16 bits

constexpr const char* VertexShader = R"(
attribute vec2 place;
attribute vec2 part;
attribute vec4 colour;
uniform vec4 turn;
uniform vec3 move; // and the alpha of all
varying vec2 uv;
varying vec4 tint;
#ifdef CLIPPED
uniform vec4 region; // its middle, and half its size
varying vec2 at;     // -1 to 1 inside it
#endif
void main()
{
    gl_Position = vec4(turn.xy * place.x + turn.zw * place.y + move.xy, 0.0, 1.0);
    uv = part;
    tint = vec4(colour.rgb * colour.a, colour.a) * move.z;
#ifdef CLIPPED
    at = (place - region.xy) / region.zw;
#endif
})";

constexpr const char* FragmentShader = R"(
#ifdef GL_FRAGMENT_PRECISION_HIGH
precision highp float; // a page has more pixels than a phone's lesser numbers can tell apart
#elif defined(GL_ES)
precision mediump float;
#endif
uniform sampler2D page;
varying vec2 uv;
varying vec4 tint;
#ifdef CLIPPED
varying vec2 at;
uniform vec2 fade; // how many times as wide as its soft edge half the region is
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
    vec2 inside = clamp((1.0 - abs(at)) * fade, 0.0, 1.0);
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
    gl.AttachShader(handle, Compile(GL_VERTEX_SHADER, defines + VertexShader));
    gl.AttachShader(handle, Compile(GL_FRAGMENT_SHADER, defines + FragmentShader));
    gl.BindAttribLocation(handle, 0, "place");
    gl.BindAttribLocation(handle, 1, "part");
    gl.BindAttribLocation(handle, 2, "colour");
    gl.LinkProgram(handle);
    auto place = [handle](const char* name) { return gl.GetUniformLocation(handle, name); };
    program = {handle, place("turn"), place("move"), place("region"), place("fade")};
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

void DrawQuads(int first, int count) // of the mesh that is bound
{
    auto begin = std::size_t(first) * 4 * sizeof(Vertex);
    auto offset = [begin](std::size_t field) { return reinterpret_cast<const void*>(begin + field); };
    for(unsigned i = 0; i < 3; ++i) gl.EnableVertexAttribArray(i);
    gl.VertexAttribPointer(0, 2, GL_FLOAT, false, sizeof(Vertex), offset(0));
    gl.VertexAttribPointer(1, 2, GL_FLOAT, false, sizeof(Vertex), offset(offsetof(Vertex, u)));
    gl.VertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, true, sizeof(Vertex), offset(offsetof(Vertex, colour)));
    gl.DrawElements(GL_TRIANGLES, count * 6, GL_UNSIGNED_SHORT, nullptr);
}

}

void Renderer::Begin(Vector2 size, const Rect& place, Colour background)
{
    ground = {size, place, background};
    pieces.clear();
    Pages::Tidy();
}

// An upright mesh lies on whole pixels, also while it is scrolled.
Matrix Renderer::OnWholePixels(const Matrix& place) const
{
    auto& area = ground.area;
    float scale = area.height / ground.screen.y;
    auto nearest = [scale](float units, float middle) { return (std::round(units * scale + middle) - middle) / scale; };
    return {place.a, place.b, place.c, place.d, nearest(place.x, area.width / 2), nearest(place.y, area.height / 2)};
}

Rect Renderer::InPixels(const Rect& seen) const
{
    auto& area = ground.area;
    float scale = area.height / ground.screen.y;
    float left = std::floor(std::clamp(seen.x * scale + area.width / 2, 0.f, area.width));
    float bottom = std::floor(std::clamp(seen.y * scale + area.height / 2, 0.f, area.height));
    float right = std::ceil(std::clamp(seen.Right() * scale + area.width / 2, 0.f, area.width));
    float top = std::ceil(std::clamp(seen.Top() * scale + area.height / 2, 0.f, area.height));
    return {std::trunc(area.x) + left, std::trunc(area.y) + bottom, right - left, top - bottom};
}

void Renderer::Upload(Mesh& mesh) const // only what has changed
{
    if(std::exchange(mesh.context, gl.generation) != gl.generation) mesh.buffer = 0, mesh.changed = true;
    if(!std::exchange(mesh.changed, false)) return;
    mesh.Compare();
    if(!mesh.buffer) gl.GenBuffers(1, &mesh.buffer);
    gl.BindBuffer(GL_ARRAY_BUFFER, mesh.buffer);
    gl.BufferData(GL_ARRAY_BUFFER, std::ptrdiff_t(mesh.vertices.size() * sizeof(Vertex)), mesh.vertices.data(), GL_DYNAMIC_DRAW);
}

void Renderer::Draw(Mesh& mesh, const Matrix& where, const std::optional<ClipRegion>& clip, float alpha)
{
    if(mesh.IsEmpty() || !window.IsOpen() || (clip && clip->region.IsEmpty())) return;
    Upload(mesh);
    Matrix place = where.IsUpright(mesh.seenAt) ? OnWholePixels(where) : where;
    Rect seen = InPixels(place * (clip ? mesh.bounds.Intersection(clip->region) : mesh.bounds));
    pieces.push_back({&mesh, mesh.content, place, clip, alpha, seen});
}

// ---- What has changed

Places Renderer::Changes() const
{
    Places changes;
    auto isSame = [](const Piece& piece, const Piece& other) { return piece.mesh == other.mesh; };
    auto [begin, formerBegin] = std::mismatch(pieces.begin(), pieces.end(), former.begin(), former.end(), isSame);
    auto [end, formerEnd] = std::mismatch(pieces.rbegin(), std::reverse_iterator(begin), former.rbegin(), std::reverse_iterator(formerBegin), isSame);
    auto compare = [&](const Piece& piece, const Piece& before) {
        auto& mesh = *piece.mesh;
        bool isPlacedAsBefore = piece.IsPlacedAs(before);
        if(isPlacedAsBefore && piece.content == before.content) return;
        if(isPlacedAsBefore && mesh.formerContent == before.content && mesh.renewed) {
            for(auto& part : *mesh.renewed) changes.Add(InPixels(piece.place * part).Intersection(piece.seen.Union(before.seen)));
            return;
        }
        changes.Add(piece.seen);
        changes.Add(before.seen);
    };
    for(auto piece = pieces.begin(), before = former.begin(); piece != begin; ++piece, ++before) compare(*piece, *before);
    for(auto piece = pieces.rbegin(), before = former.rbegin(); piece != end; ++piece, ++before) compare(*piece, *before);
    for(auto piece = begin; piece != end.base(); ++piece) changes.Add(piece->seen); // they came, went, or changed places
    for(auto piece = formerBegin; piece != formerEnd.base(); ++piece) changes.Add(piece->seen);
    return changes;
}

void Renderer::End()
{
    if(!window.IsOpen()) return;
    Vector2 pixels = window.PixelSize();
    OpenCanvas(pixels);
    Places all, changed;
    all.Add({0, 0, pixels.x, pixels.y});
    ground.context = gl.generation, ground.textures = Texture::Ended();

    changed = std::exchange(formerGround, ground) == ground ? Changes() : all;
    if(changed.Area() > all.Area() / 2) changed = all;
    drawnPixels = changed.Area();

    gl.Viewport(int(ground.area.x), int(ground.area.y), int(ground.area.width), int(ground.area.height));
    gl.ClearColor(ground.background.r / 255.f, ground.background.g / 255.f, ground.background.b / 255.f, 1);
    gl.BlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    BindCorners();
    for(auto& place : changed) DrawWithin(place);
    former.swap(pieces);
    if(!window.IsHeadless()) ShowCanvas();
}

void Renderer::OpenCanvas(Vector2 pixels)
{
    int width = int(pixels.x), height = int(pixels.y);
    bool isFirst = !canvas || !canvas->Handle();
    if(isFirst) {
        gl.GetIntegerv(GL_FRAMEBUFFER_BINDING, &windowFrame); // on some phones it isn't 0
        gl.GenFramebuffers(1, &canvasFrame);
    }
    gl.BindFramebuffer(GL_FRAMEBUFFER, canvasFrame);
    if(!isFirst && canvas->Width() == width && canvas->Height() == height) return;
    canvas = New<Texture>(width, height);
    gl.TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
    gl.TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
    gl.FramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, canvas->Handle(), 0);
    formerGround = {};
}

void Renderer::ShowCanvas()
{
    constexpr Rect Upwards{0, 1, 1, -1}; // a page counts downwards, the canvas doesn't
    if(canvasMesh.IsEmpty()) canvasMesh.AddRect({}, {-1, -1, 2, 2}, Upwards, {}, {}, Effect::None);
    Upload(canvasMesh);
    gl.BindFramebuffer(GL_FRAMEBUFFER, unsigned(windowFrame));
    gl.Viewport(0, 0, canvas->Width(), canvas->Height());
    auto& program = ProgramFor(Effect::None, false);
    gl.UseProgram(program.handle);
    gl.Uniform4f(program.turn, 1, 0, 0, 1);
    gl.Uniform3f(program.move, 0, 0, 1);
    gl.BindBuffer(GL_ARRAY_BUFFER, canvasMesh.buffer);
    gl.BindTexture(GL_TEXTURE_2D, canvas->Handle());
    gl.Disable(GL_BLEND);
    DrawQuads(0, 1);
}

// ---- Drawn

namespace {

void Cut(const Rect& pixels) { gl.Scissor(int(pixels.x), int(pixels.y), int(pixels.width), int(pixels.height)); }

}

void Renderer::DrawWithin(const Rect& pixels) const
{
    gl.Enable(GL_SCISSOR_TEST);
    Cut(pixels);
    gl.Clear(GL_COLOR_BUFFER_BIT);
    for(auto& piece : pieces) {
        Rect seen = piece.seen.Intersection(pixels);
        if(seen.IsEmpty()) continue;
        Cut(piece.clip ? seen : pixels);
        Draw(piece, seen);
    }
    gl.Disable(GL_SCISSOR_TEST);
}

void Renderer::Draw(const Piece& piece, const Rect& pixels) const
{
    auto& [mesh, content, place, clip, alpha, seen] = piece;
    Matrix whole = Matrix{2 / ground.screen.x, 0, 0, 2 / ground.screen.y, 0, 0} * place;
    gl.BindBuffer(GL_ARRAY_BUFFER, mesh->buffer);
    unsigned program = 0;
    for(std::size_t i = 0; i < mesh->runs.size(); ++i) {
        auto& run = mesh->runs[i];
        unsigned texture = run.texture ? run.texture->Handle() : 0;
        if(!texture || InPixels(place * mesh->runBounds[i]).Intersection(pixels).IsEmpty()) continue;
        auto& next = ProgramFor(run.effect, clip.has_value());
        if(std::exchange(program, next.handle) != next.handle) {
            gl.UseProgram(next.handle);
            gl.Uniform4f(next.turn, whole.a, whole.b, whole.c, whole.d);
            gl.Uniform3f(next.move, whole.x, whole.y, alpha);
            if(clip) {
                Vector2 centre = clip->region.Centre(), half = clip->region.Size() * 0.5f;
                gl.Uniform4f(next.region, centre.x, centre.y, half.x, half.y);
                gl.Uniform2f(next.fade, half.x / std::max(clip->softness.x, 0.5f), half.y / std::max(clip->softness.y, 0.5f));
            }
        }
        gl.BindTexture(GL_TEXTURE_2D, texture);
        auto corners = std::span(mesh->vertices).subspan(std::size_t(run.first) * 4, std::size_t(run.count) * 4);
        bool isSolid = run.texture->IsOpaque() && run.effect == Effect::None && !clip && alpha == 1
            && std::all_of(corners.begin(), corners.end(), [](const Vertex& corner) { return corner.colour.a == 255; });
        isSolid ? gl.Disable(GL_BLEND) : gl.Enable(GL_BLEND);
        for(int drawn = 0; drawn < run.count; drawn += MostQuads) DrawQuads(run.first + drawn, std::min(run.count - drawn, MostQuads));
    }
}

}
