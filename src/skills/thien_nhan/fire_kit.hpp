// What the sect's effects share: fire, and a spear that burns.
#pragma once

#include "skills/thien_nhan/thien_nhan.hpp"
#include "skills/toolkit/mesh_actor.hpp"
#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

/// Heights in metres.
struct FireLook {
    float born = 0.25f;
    Roll grown = 0.5f;
    Roll life = 0.7f;
    float alpha = 0.9f;
};
/// A flame, with smoke over it.
void TnFire(Seq& fx, Vec3 at, const FireLook& look);
/// Small ones, anywhere within a radius.
void TnkFlames(Seq& fx, Vec3 middle, float radius, int count, const FireLook& look = {});
void FireRing(Seq& fx, Vec3 middle, float radius, int count, const FireLook& look);

/// A ball of fire on the ground, so many metres wide. `power` drives its sparks.
void TnkBurst(Seq& fx, Vec3 at, float radius, float power);

/// Its "_Heat" makes it glow. `label` names it in the log, where the first of each is noted.
MA MakeHotThing(Seq& fx, const std::string& mesh, std::string_view label);

MA MakeTnSpear(Seq& fx, float glow);
/// `size` is its length in metres.
void PlaceTnSpear(const MA& spear, Vec3 tip, float size, Vec3 direction);

}  // namespace Orvessa::Keepwright::Skills
