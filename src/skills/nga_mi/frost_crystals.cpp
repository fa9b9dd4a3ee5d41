/*
 * Draws clusters of ice crystals that grow, stand and melt as a function of age alone. One mesh of
 * seven crystals is built on first use and shared by the clusters, which differ in place, size and
 * yaw. The owner of a FrostCrystals calls Tick with a rising age; the first call makes the ice,
 * later calls only move, squash and fade it. GroundFrost is such an owner, and plays one cluster
 * as its own effect.
 */
#include "skills/nga_mi/frost_crystals.hpp"

#include "core/easing.hpp"
#include "skills/layer/skill_bench.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

constexpr OnWhenOne ActionWorld{"-zarnaw01"};
/// "2" for waves in 3D.
constexpr TextOption WaveKind{"-zarnnmwave", "1"};

constexpr IceColors kColors{.foot = {0.12f, 0.42f, 0.62f},
                            .middle = {0.42f, 0.82f, 0.95f},
                            .tip = {0.92f, 0.98f, 1},
                            .middleAt = 0.6f};

struct Crystal {
    Vec3 foot{0};
    Quat lean{};
    float radius = 0;
    float shaft = 0;
    float tip = 0;
};

/// Six sides and a pointed end; its foot stays open.
void AddCrystal(std::vector<Vec3>& corners, const Crystal& crystal) {
    constexpr int kSides = 6;
    const Vec3 axis = crystal.lean * kUp;
    const Vec3 apex = crystal.foot + axis * (crystal.shaft + crystal.tip);
    const auto edge = [&](int side) {
        return crystal.foot + crystal.lean * Compass(-360.0f * side / kSides) * crystal.radius;
    };
    for (int side = 0; side < kSides; ++side) {
        const Vec3 left = edge(side);
        const Vec3 right = edge(side + 1);
        const Vec3 up = axis * crystal.shaft;
        // Three triangles for each side, wound the same way: two for the shaft and one up to the
        // apex. That makes 54 corners a crystal and 378 for the cluster.
        for (const Vec3 corner :
             {left, left + up, right + up, left, right + up, right, left + up, apex, right + up}) {
            corners.push_back(corner);
        }
    }
}

/// A tall one in the middle, and six that lean across it.
MeshDef EnsureNmFrost() {
    std::vector<Vec3> corners;
    AddCrystal(corners, {.radius = 0.085f, .shaft = 0.5f, .tip = 0.24f});
    for (int i = 0; i < 6; ++i) {
        const float yaw = 60.0f * i + 30;
        // Alternates the leaning crystals: even ones lean 30 degrees with a shaft of 0.26, odd
        // ones 36 degrees with 0.34.
        const auto odd = static_cast<float>(i % 2);
        AddCrystal(corners, {.foot = Compass(yaw) * 0.07f,
                             .lean = Euler(0, yaw, 0) * Euler(-(30 + 6 * odd), 0, 0),
                             .radius = 0.055f,
                             .shaft = 0.26f + 0.08f * odd,
                             .tip = 0.13f});
    }
    return MakeIceDef("NM_FROSTLOTUS", corners, kColors);
}

const MeshDef& Cluster() {
    static const MeshDef cluster = EnsureNmFrost();
    return cluster;
}

}  // namespace

bool NmWaveB() {
    return ActionWorld() || WaveKind() == "2";
}

bool FrostCrystals::Tick(Seq& fx, float age) {
    constexpr float kGrowsBesideWaves = 0.38f;
    constexpr float kMelts = 0.7f;
    if (!ice) {
        ice = MakeIce(fx, Cluster());
    }
    const float grown = Easing::Smooth(age / (NmWaveB() ? kGrowsBesideWaves : grows));
    // Stays 0 until `stands` has passed, then reaches 1 after 0.7 s; with `stands` at 2.2 the ice
    // is gone at 2.9 s.
    const float melted = Clamp01((age - stands) / kMelts);
    if (melted >= 1) {
        ice.Hide();
        return false;
    }
    const float width = 1 - 0.25f * melted;
    // Half melted, the ice is 0.875 wide, 0.625 high and 0.07 m below the ground line. The least
    // height of 0.02 keeps it from being squashed flat at age 0, when `grown` is still 0.
    ice.Place({.at = Gd(at, -0.02f - 0.1f * melted),
               .size = size,
               .rot = Euler(0, yaw, 0),
               .feet = true,
               .squash = {width, std::max((1 - 0.75f * melted) * grown, 0.02f), width}});
    ice.Fade(1 - melted);
    return true;
}

void GroundFrost(const Aim& aim, Vec3 at, float size) {
    ZARN_SkillBench::Play(
        aim, [frost = FrostCrystals{.at = at, .size = size, .stands = 2.2f, .grows = 0.18f}](
                 Seq& fx) mutable { return frost.Tick(fx, fx.t); });
}

}  // namespace Orvessa::Keepwright::Skills
