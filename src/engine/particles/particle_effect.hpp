// The description of a particle system. Whatever is left out does nothing: no emission, no speed,
// no gravity. Times are in seconds and angles in degrees.
#pragma once

#include <optional>

#include "core/random.hpp"
#include "engine/math/curve.hpp"
#include "engine/math/rotation.hpp"
#include "engine/render/assets/mesh.hpp"

namespace Orvessa {

enum class ShapeKind {
    Point,   ///< along z
    Box,     ///< anywhere inside, along z
    Sphere,  ///< anywhere inside, outward
    Cone,    ///< anywhere on its base, fanning out about z
    Circle,  ///< anywhere on a disc in the x-y plane, outward
};

/// The `rotation` that makes a cone open upward, or lays a circle on the ground.
inline constexpr Vec3 kShapeUpward{-90, 0, 0};

struct Departure {
    Vec3 position{0};
    Vec3 direction = kForward;  ///< of length 1
};

struct EmitterShape {
    /// A random start, before `rotation` is applied.
    Departure Draw(Random& random) const;

    ShapeKind kind = ShapeKind::Point;
    Vec3 size{1};  ///< of a box
    float radius = 1;
    float angle = 25;  ///< degrees from a cone's axis to its side
    // Within the node.
    Vec3 position{0};
    Vec3 rotation{0};  ///< Euler angles
};

/// One value for all particles (`0.5f`), or two that each draws its own between (`{0.5f, 0.9f}`).
/// Vectors are drawn axis by axis; colours along the line from one to the other.
template <class Value>
struct Between {
    constexpr Between(Value both) : low(both), high(both) {}
    constexpr Between(Value from, Value to) : low(from), high(to) {}

    template <class Share>
    constexpr Value At(Share share) const {
        return low + (high - low) * share;
    }

    Value low;
    Value high;
};

enum class ParticleSpace {
    World,  ///< particles stay behind when the node moves
    Local,  ///< they move and turn with it
    Plane,  ///< the same, as a picture in its x-y plane that its scale stretches on each axis
};

/// What the node's world scale applies to.
enum class ParticleScaling { Shape, ShapeSizeAndSpeed };

struct Burst {
    float time = 0;  ///< into each run of the system's duration
    int count = 0;
    int extra = 0;  ///< and up to so many more, drawn anew each time
};

struct Emission {
    float perSecond = 0;
    float perDistance = 0;  ///< for each world unit that the node travels
    std::vector<Burst> bursts{};
};

/// What a particle is born with.
struct ParticleStart {
    Between<float> life = 1;
    Between<float> speed = 0;  ///< in the direction that the shape gives
    Between<float> size = 1;
    std::optional<Between<float>> height{};  ///< none: as high as wide
    Between<Color> color = kWhite;
    Between<float> rotation = 0;     ///< about z: counter-clockwise on screen, as for a sprite
    Between<Vec2> tumble = Vec2(0);  ///< about x and y
};

/// Slows what is faster than `speed`.
struct SpeedLimit {
    float speed = 0;
    float dampen = 0;  ///< the share of the excess lost in each thirtieth of a second
};

/// A smooth field of swirls that carries particles along.
struct ParticleNoise {
    float strength = 0;      ///< its top speed on each axis
    float frequency = 0.5f;  ///< swirls to the unit
    float scroll = 0;        ///< swirls that pass a point in a second
};

/// A level plane that particles bounce on.
struct ParticleFloor {
    float height = 0;
    float bounce = 0;  ///< the share of the downward speed that comes back
    float dampen = 0;  ///< the share of all speed lost at each touch
};

/// Vectors and heights are in the system's `space`; gravity alone always points down the world.
struct ParticleMotion {
    float gravity = 0;                 ///< times 9.81 units a second squared; below 0 rises
    Between<Vec3> velocity = Vec3(0);  ///< added all through life, and never slowed
    Vec3 force{0};                     ///< an acceleration
    float drag = 0;                    ///< slows by this times the square of the speed
    std::optional<SpeedLimit> limit{};
    ParticleNoise noise{};
    Between<float> spin = 0;             ///< of `rotation`, a second
    Between<Vec2> tumbleSpin = Vec2(0);  ///< of `tumble`, a second
    std::optional<ParticleFloor> floor{};
};

/// Factors on the start values, from birth at time 0 to death at time 1.
struct ParticleOverLife {
    Gradient color{};
    Curve size{};
};

/// Cuts the texture into cells, counted in rows from the top left.
struct ParticleSheet {
    int columns = 1;
    int rows = 1;
    Between<float> firstCell = 0;  ///< rounded down: `{0, 16}` is any of sixteen
    float cycles = 0;              ///< runs through the whole sheet in a life; 0 holds the cell
};

enum class ParticleForm {
    Billboard,  ///< faces the camera
    Flat,       ///< lies level, facing up
    Stretched,  ///< along its velocity, with the texture's left edge leading
    Mesh,
};

struct ParticleLook {
    ParticleForm form = ParticleForm::Billboard;
    // A stretched particle is size x lengthScale + speed x velocityScale long.
    float velocityScale = 0;
    float lengthScale = 2;
    Ref<Mesh> mesh{};
    std::optional<float> maxScreenShare{};  ///< caps a quad's size, in heights of the picture
};

struct ParticleEffect {
    float duration = 1;  ///< of the emission, or of one loop
    bool loops = false;
    bool prewarm = false;          ///< a loop starts as if it had long been playing
    bool destroyWhenDone = false;  ///< its node, once it was played and is no longer live
    int capacity = 1000;           ///< births beyond it are dropped
    ParticleSpace space = ParticleSpace::World;
    ParticleScaling scaling = ParticleScaling::Shape;
    Emission emission{};
    EmitterShape shape{};
    ParticleStart start{};
    ParticleMotion motion{};
    ParticleOverLife overLife{};
    ParticleSheet sheet{};
    ParticleLook look{};
};

}  // namespace Orvessa
