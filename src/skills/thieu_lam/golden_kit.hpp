// What the sect's golden apparitions share.
#pragma once

#include "launch/option.hpp"
#include "skills/toolkit/mesh_actor.hpp"
#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

/// Golden things appear, and not pictures alone.
inline constexpr OnUnlessZero TlWowOn{"-zarntlwow"};
/// How much larger they are than usual.
inline constexpr NumberOption TlK{"-zarntlwowk", 1};

/// Without its model it does nothing.
MA TlMA(Seq& fx, const std::string& name);
/// Lights it up; 0 is its usual glow.
void TlBurst(const MA& golden, float power);
/// Turns a thing's front (+z) towards the viewer, or its back.
Quat TlFaceCam();

/// Clouds that a blow drives apart, and stone chips between them. Lengths in metres.
struct DustRing {
    Vec3 middle{0};
    int puffs = 8;
    float radius = 0.8f;
    float chipRadius = 0.7f;
    int puffsPerChip = 2;
    Roll life = 1.6f;
    Sizes size = 1;
    float speed = 1.6f;
    float rise = 0.4f;
};
void BlowDust(Seq& fx, const DustRing& dust);
/// One cloud of dust.
void Dust(Seq& fx, Vec3 at, Roll life, const Sizes& size, Vec3 velocity = Vec3(0));
void StoneChips(Vec3 at);

/// Light on the ground where something heavy has come down.
void GroundFlash(Seq& fx, Vec3 at, float life, const Sizes& size);

/// A crack that a blow leaves for a while.
inline void GroundCrack(Seq& fx, const Picture& crack, Vec3 at, float life, const Sizes& size) {
    fx.Ground(crack, {.at = Gd(at, 0.045f),
                      .life = life,
                      .size = size,
                      .color = kWhite.WithAlpha(0.9f),
                      .alpha = true,
                      .fin = 0.03f,
                      .hold = 0.5f,
                      .rot = kAnyAngle});
}

}  // namespace Orvessa::Keepwright::Skills
