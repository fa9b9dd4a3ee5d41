/*
 * Turns a cast given in the 2D view into a start, an end and directions on the 3D ground. The end
 * is fixed first, as Follow falls back on it when there is no hero, and then works out the
 * directions. Whoever moves the start afterwards has to face the target again, or dir and side
 * stay those of the old start.
 */
#include "skills/toolkit/aim.hpp"

#include "engine/math/directions.hpp"
#include "skills/quads/quad.hpp"
#include "stage/battle_on_show.hpp"
#include "world3d/fx_ground.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::Skills {

std::optional<Aim> Aim::Of(const SkillCast& cast) {
    const std::optional<Vec3> target = FxGround::ToFlat(cast.to2);
    if (!target) {
        return std::nullopt;
    }
    Aim aim{.cast = cast, .heroNode = HeroT(cast.hero), .g = Gd(*target)};
    aim.Follow();
    return aim;
}

float Aim::Metres(float leastCells) const {
    return std::max(cast.cells, leastCells) * ZARN_World3D::Mpc();
}

void Aim::Follow() {
    from = Gd(Feet(cast.hero, g));
    FaceTarget();
}

void Aim::StayWithHero() {
    if (heroNode) {
        from = Gd(FxGround::ToFlat(heroNode->Position()).value_or(from));
    }
}

bool Aim::HasHero() const {
    return cast.hero ? cast.hero->IsActive() : bool(heroNode);
}

void Aim::BeginAtHero() {
    StayWithHero();
    FaceTarget();
}

void Aim::FaceTarget() {
    dir = Flat(g - from);
    side = Cross(kUp, dir);
}

Vec3 Feet(Handle<ZARN_Char3D> hero, Vec3 fallback) {
    return hero ? FxGround::ToFlat(hero->GetNode()->Position()).value_or(fallback) : fallback;
}

Handle<Node> HeroT(Handle<ZARN_Char3D> hero) {
    return hero ? hero->GetNode() : Stage::HeroNode();
}

Vec3 Flat(Vec3 direction) {
    constexpr float kNoStride = 1e-6f;
    const Vec3 level(direction.x, 0, direction.z);
    // The limit is for the squared length, so a level part shorter than 0.001 counts as none.
    // Normalizing a zero vector would give no usable direction.
    return LengthSquared(level) > kNoStride ? glm::normalize(level) : kForward;
}

Vec3 Compass(float degrees) {
    return Euler(0, degrees, 0) * kForward;
}

Vec3 TurnedTo(Vec3 from, Vec3 to, float share) {
    return Slerp(Quat(), FromToRotation(from, to), share) * Normalized(from);
}

float ScreenAng(Vec3 direction) {
    const Vec2 shown = ZARN_World3D::ScreenDir(direction);
    return DegreesOf(shown);
}

}  // namespace Orvessa::Keepwright::Skills
