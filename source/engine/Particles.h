#pragma once
#include "engine/Panel.h"
#include "engine/Quaternion.h"

namespace engine {

// Where particles begin.
struct EmitterShape {
    enum class Kind { Box, Frame }; // anywhere in it, or on its border
    Kind kind = Kind::Box;
    Vector3 position, rotation, scale; // rotation in degrees, scale in units from side to side
};
BOOST_DESCRIBE_ENUM(EmitterShape::Kind, Box, Frame)
BOOST_DESCRIBE_STRUCT(EmitterShape, (), (kind, position, rotation, scale))

// How the scale of objects changes the effect: that of the emitter and all above it counts, only
// the emitter's own, or only for the shape.
enum class ParticleScaling { Hierarchy, Local, Shape };
BOOST_DESCRIBE_ENUM(ParticleScaling, Hierarchy, Local, Shape)

// Small pictures that fly and fade: sparks, confetti, the glint of bulbs. The effect begins whenever its object
// becomes active, and costs nothing once all have gone. Unless a field says otherwise, its two numbers are a range,
// from which each particle draws its own value.
class Particles : public Drawable {
public:
    float Duration() const { return duration; }
    bool Loops() const { return loops; }
    ParticleScaling Scaling() const { return scaling; }
    const EmitterShape& Shape() const { return shape; }
    void SetShape(const EmitterShape& value) { shape = value; }
    Matrix Place() const; // of the shape in the world

    void Play();  // from the beginning
    void Stop() { playing = false; } // begins no new particles; those that fly go on
    void Clear();
    bool IsPlaying() const { return playing || !particles.empty(); }
    std::size_t Count() const { return particles.size(); }

    // Moves the particles on by so many seconds. From the first call on they move only by this.
    void Simulate(float seconds);

    void Layout() override;
    void Draw(Renderer& renderer) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void Animate() override;

private:
    struct Particle {
        Vector2 at, way;
        float age, life, size, turn, spin;
        Colour colour;
        std::uint16_t picture;
    };
    void Step(float seconds);
    void Emit();
    float Share(); // 0 to 1, from a generator of its own: effects never change the game's chances
    float Between(Vector2 range) { return Mix(range.x, range.y, Share()); }

    std::vector<std::string> pictures;
    std::vector<Colour> colours;
    Effect effect = Effect::None;
    float duration = 1;
    bool loops = false;
    bool passes = false; // its object is destroyed with the last particle
    float rate = 0; // particles a second
    int burst = 0;  // at the beginning of each round
    EmitterShape shape;
    ParticleScaling scaling = ParticleScaling::Hierarchy;
    bool trails = false; // they stay where they are when the emitter moves on

    Vector2 life{0.6f, 1}; // seconds
    Vector2 size{20, 40};  // width in units
    Vector2 growth{1, 1};  // factors of the size, at the beginning and at the end
    Vector2 fade{0.1f, 0.4f}; // share of the life in which it appears and vanishes
    Vector2 direction{0, 360}, speed{200, 400}; // degrees against the clock from the right, units a second
    Vector2 tilt, spin;    // degrees, and degrees a second
    Vector2 pull;          // units a second, each second: "0 -900" falls
    float drag = 0;        // share of the speed that is lost in a second
    float flutter = 0;     // how often a second it shows its narrow side, as paper does

    std::vector<Particle> particles;
    float time = 0, owed = 0;
    bool playing = false, byHand = false, changed = false;
    std::uint32_t generation = 0; // of the pages
    std::uint32_t seed = 1;
    std::vector<Picture> found; // of the pictures
    Mesh mesh;

    BOOST_DESCRIBE_CLASS(Particles, (Drawable), (), (), (pictures, colours, effect, duration, loops, passes, rate, burst, shape, scaling, trails,
        life, size, growth, fade, direction, speed, tilt, spin, pull, drag, flutter))
};

}
