// The sect of fire, whose great bell stuns: its pictures, what its effects share, and their steps.
#pragma once

#include "skills/scenery/cells.hpp"
#include "skills/toolkit/mesh_actor.hpp"
#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

/// The meteor. Arrows and statuses are drawn from this texture too.
inline constexpr Picture N_WARN = TN_ATLAS.Cell(0, 0);
inline constexpr Picture N_CRATER = TN_ATLAS.Cell(1, 0);
inline constexpr Picture N_CRACK = TN_ATLAS.Cell(2, 0);
inline constexpr Picture N_ROCKS = TN_ATLAS.Cell(0, 1);
inline constexpr Picture N_TRAIL = TN_ATLAS.Cell(1, 1);
inline constexpr Picture N_GLOW = TN_ATLAS.Cell(2, 1);
inline constexpr Picture N_SHOCK = TN_ATLAS.Cell(0, 2);
inline constexpr Picture N_EMBER = TN_ATLAS.Cell(1, 2);
inline constexpr Picture N_SCORCH = TN_ATLAS.Cell(2, 2);

inline constexpr Atlas TB_ATLAS{"ZARN_BENCH/TB_ATLAS"};
inline constexpr Picture B_RING = TB_ATLAS.Cell(0, 0);
inline constexpr Picture B_ARCS = TB_ATLAS.Cell(1, 0);
inline constexpr Picture B_SEAL = TB_ATLAS.Cell(2, 0);
inline constexpr Picture B_AURA = TB_ATLAS.Cell(0, 1);
inline constexpr Picture B_FLASH = TB_ATLAS.Cell(1, 1);
inline constexpr Picture B_DUST = TB_ATLAS.Cell(0, 2);
inline constexpr Picture B_DIZZY = TB_ATLAS.Cell(1, 2);
inline constexpr Picture B_GLOW = TB_ATLAS.Cell(2, 2);

/// Lava.
inline constexpr Picture L_FISSURE = TN2_ATLAS.Cell(0, 0);
inline constexpr Picture L_NET = TN2_ATLAS.Cell(1, 0);
inline constexpr Picture L_POOL = TN2_ATLAS.Cell(2, 0);
inline constexpr Picture L_ERUPT = TN2_ATLAS.Cell(0, 1);
inline constexpr Picture L_ROCKS = TN2_ATLAS.Cell(1, 1);
inline constexpr Picture L_FLASH = TN2_ATLAS.Cell(0, 2);
inline constexpr Picture L_EMBER = TN2_ATLAS.Cell(1, 2);
inline constexpr Picture L_GLOW = TN2_ATLAS.Cell(2, 2);

/// Spears, claws and seals of fire.
inline constexpr Atlas TNK_ATLAS{"ZARN_BENCH/TNK_ATLAS"};
inline constexpr Picture Q_THRUST = TNK_ATLAS.Cell(0, 0);
inline constexpr Picture Q_SUN = TNK_ATLAS.Cell(1, 0);
inline constexpr Picture Q_CRESC = TNK_ATLAS.Cell(2, 0);
inline constexpr Picture Q_BURST = TNK_ATLAS.Cell(0, 1);
inline constexpr Picture Q_SEAL = TNK_ATLAS.Cell(1, 1);
inline constexpr Picture Q_CLOUD = TNK_ATLAS.Cell(2, 1);
inline constexpr Picture Q_CLAW = TNK_ATLAS.Cell(0, 2);
inline constexpr Picture Q_SOUL = TNK_ATLAS.Cell(1, 2);
inline constexpr Picture Q_EMBER = TNK_ATLAS.Cell(2, 2);

// ---- What the sect's effects share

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

/// A model that glows by its "_Heat". `label` names it in the log, where the first of each is
/// noted.
MA MakeHotThing(Seq& fx, const std::string& mesh, std::string_view label);

MA MakeTnSpear(Seq& fx, float glow);
/// `size` is its length in metres.
void PlaceTnSpear(const MA& spear, Vec3 tip, float size, Vec3 direction);

// ---- The steps of its longer effects

EffectStep TnTanDuong();
EffectStep TnBell();
EffectStep TnVanLong();
bool TnLavaSplit(Seq& fx);
EffectStep TnLeMa();
EffectStep TnMeteor();

}  // namespace Orvessa::Keepwright::Skills
