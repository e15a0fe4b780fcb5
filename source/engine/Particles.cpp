#include "engine/Particles.h"
#include "engine/Atlas.h"
#include "engine/Class.h"
#include "engine/Clocks.h"
#include <numbers>

namespace engine {

REGISTER(Particles);

// ---- Time

void Particles::OnEnabled()
{
    if(auto panel = Owner().GetAbove<Panel>()) { // right in front of the panel that they fly from
        useSortingOrder = panel->UsesSortingOrder();
        sortingOrder = panel->SortingOrder();
        renderQueue = panel->RenderQueue();
        depth = panel->Depth() + 1;
    }
    Drawable::OnEnabled();
    byHand = false;
    Play();
}

void Particles::OnDisabled()
{
    Drawable::OnDisabled();
    if(!IsActive()) Clear();
}

void Particles::Play()
{
    playing = true;
    time = 0;
    owed = float(burst);
}

void Particles::Clear()
{
    particles.clear();
    changed = true;
}

void Particles::Simulate(float seconds)
{
    byHand = true;
    Step(seconds);
}

void Particles::Animate()
{
    if(!byHand) Step(clocks.Delta());
}

void Particles::Step(float seconds)
{
    if(!IsPlaying() || seconds <= 0) return;
    changed = true;
    float kept = std::pow(1 - std::clamp(drag, 0.f, 0.99f), seconds);
    std::erase_if(particles, [&](Particle& one) {
        one.age += seconds;
        one.way = (one.way + pull * seconds) * kept;
        one.at = one.at + one.way * seconds;
        one.turn += one.spin * seconds;
        return one.age >= one.life;
    });
    if(!playing) {
        if(passes && particles.empty()) Owner().Destroy();
        return;
    }
    time += seconds;
    owed += rate * seconds;
    for(; owed >= 1; --owed) Emit();
    if(time < duration) return;
    if(loops) time = 0, owed += float(burst);
    else playing = false;
}

// ---- A new one

float Particles::Share()
{
    seed = seed * 1664525u + 1013904223u;
    return float(seed >> 8) / float(1 << 24);
}

void Particles::Emit()
{
    Vector3 place{Share() - 0.5f, Share() - 0.5f, Share() - 0.5f};
    if(shape.kind == EmitterShape::Kind::Frame) { // as many on each unit of the border
        float along = Share() * (shape.scale.x + shape.scale.y), side = Share() < 0.5f ? -0.5f : 0.5f;
        along < shape.scale.x ? place.y = side : place.x = side;
    }
    place = {place.x * shape.scale.x, place.y * shape.scale.y, place.z * shape.scale.z};
    Vector2 at = shape.position + Quaternion::Turned(shape.rotation) * place;
    if(scaling == ParticleScaling::Shape) at = {at.x * Owner().WorldScale().x, at.y * Owner().WorldScale().y};
    float angle = Between(direction) * std::numbers::pi_v<float> / 180, fast = Between(speed), large = 1;
    Vector2 way{std::cos(angle) * fast, std::sin(angle) * fast};
    if(trails) {
        Matrix into = Place();
        Vector2 origin = into * Vector2();
        at = into * at, way = into * way - origin;
        large = std::hypot(into.a, into.b);
    }
    auto one = [this](auto& of) { return std::min(std::size_t(Share() * float(of.size())), of.size() - 1); };
    particles.push_back({at, way, 0, Between(life), Between(size) * large, Between(tilt), Between(spin),
        colours.empty() ? Colour() : colours[one(colours)], std::uint16_t(pictures.empty() ? 0 : one(pictures))});
}

// ---- What is seen

Matrix Particles::Place() const
{
    if(scaling == ParticleScaling::Hierarchy) return Owner().ToWorld();
    Vector3 own = scaling == ParticleScaling::Local ? Owner().Scale() : Vector3(1, 1);
    return Matrix::Placed(Owner().WorldPosition(), Owner().WorldTurn(), own);
}

void Particles::Layout()
{
    bool isMoved = std::exchange(generation, Pages::Generation()) != Pages::Generation(); // all pictures may lie elsewhere now
    if(!std::exchange(changed, false) && !isMoved) return;
    mesh.Clear();
    if(pictures.empty()) return;
    found.clear();
    for(auto& name : pictures) found.push_back(Atlas::Shipped().Find(name, {size.y, size.y}));
    for(auto& one : particles) {
        auto& picture = found[one.picture];
        if(!picture) continue;
        float age = one.age / one.life;
        float seen = std::min({1.f, age / std::max(fade.x, 1e-3f), (1 - age) / std::max(fade.y, 1e-3f)});
        float width = one.size * Mix(growth.x, growth.y, age), height = width * picture.size.y / picture.size.x;
        float narrow = flutter > 0 ? std::cos(one.age * flutter * 2 * std::numbers::pi_v<float> + one.turn) : 1;
        mesh.AddRect(picture, Rect::Around({}, {width, height}), picture.place, Matrix::Placed(one.at, one.turn, {1, narrow}),
            one.colour.WithAlpha(seen * float(one.colour.a) / 255), effect);
    }
}

void Particles::Draw(Renderer& renderer)
{
    auto panel = Owner().GetAbove<Panel>();
    renderer.Draw(mesh, trails ? Matrix() : Place(), {}, panel ? panel->SeenAlpha() : 1);
}

}
