// From whom a skill goes where.
#pragma once

#include <optional>

#include "engine/math/random_points.hpp"
#include "heroes/figure/char_3d.hpp"

namespace Orvessa::Keepwright::Skills {

/// A skill as its caller knows it. Any of the nodes may be missing.
struct SkillCast {
    Handle<ZARN_Char3D> hero{};
    Vec3 to2{0};  ///< the target in the 2D view
    Handle<Node> target{};
    float cells = 0;  ///< its radius, length or whatever else its effect is sized by
    int extraHits = 0;
};

/// Where an effect plays in the 3D world, in metres. Both ends lie `kGroundLift` above the ground.
struct Aim {
    static constexpr float kGroundLift = 0.05f;

    /// Nothing where the 3D world does not reach.
    static std::optional<Aim> Of(const SkillCast& cast);

    /// `cells` in metres, or the least that the effect is made for.
    float Metres(float leastCells = 0) const;
    /// Takes up where the hero stands by now.
    void Follow();
    /// Takes up where the hero stands, for what lasts around one who may have no figure. Once he
    /// has gone, it stays where he was last seen.
    void StayWithHero();
    /// False once he has fallen: in rooms his figure only stops, and keeps its place.
    bool HasHero() const;
    /// Begins at him, and not at the target, when he has no figure.
    void BeginAtHero();
    Vec3 Chest() const { return from + kUp * 0.8f; }
    /// A point so far along from the hero (0) to the target (1).
    Vec3 Along(float share) const { return LerpUnclamped(from, g, share); }

    SkillCast cast;
    Handle<Node> heroNode;  ///< see `HeroT`
    Vec3 from{0};           ///< the hero's feet; without a hero, the target
    Vec3 g{0};              ///< the target
    Vec3 dir = kForward;    ///< from the hero to the target, level
    Vec3 side = kRight;     ///< to the right of that

private:
    void FaceTarget();
};

// ---- Points and directions

/// The 3D ground under a hero; `fallback` without one.
Vec3 Feet(Handle<ZARN_Char3D> hero, Vec3 fallback);
/// The figure, or else the battle's hero.
Handle<Node> HeroT(Handle<ZARN_Char3D> hero);

/// The point at another height.
inline Vec3 Gd(Vec3 point, float height = Aim::kGroundLift) {
    return {point.x, height, point.z};
}
/// Level and of length 1; forward for one that has no level part.
Vec3 Flat(Vec3 direction);
/// Forward, turned to the right. The `rot` of a flat quad turns to the left.
Vec3 Compass(float degrees);
/// On the shortest way from one direction to another; `share` is held to 0..1.
Vec3 TurnedTo(Vec3 from, Vec3 to, float share);
/// The angle at which a 3D direction shows: the `rot` of a quad that is to point along it.
float ScreenAng(Vec3 direction);
/// On the curve from `a` to `c` that bends towards `b`.
inline Vec3 Bez(Vec3 a, Vec3 b, Vec3 c, float t) {
    return a * ((1 - t) * (1 - t)) + b * (2 * t * (1 - t)) + c * (t * t);
}
/// Anywhere within a ball of radius 1.
inline Vec3 InBall() {
    return RandomInSphere();
}

}  // namespace Orvessa::Keepwright::Skills
