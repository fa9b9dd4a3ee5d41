// The sect of hidden weapons and traps: its pictures, what its effects share, and their steps.
#pragma once

#include "skills/scenery/cells.hpp"
#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

inline constexpr Picture DM_WHEEL = DM_ATLAS.Cell(0, 0);
inline constexpr Picture DM_BLAST = DM_ATLAS.Cell(1, 0);
inline constexpr Picture DM_GEAR = DM_ATLAS.Cell(2, 0);
inline constexpr Picture DM_NEEDLES = DM_ATLAS.Cell(0, 1);
inline constexpr Picture DM_SCORCH = DM_ATLAS.Cell(2, 1);
inline constexpr Picture DM_STREAK = DM_ATLAS.Cell(0, 2);
inline constexpr Picture DM_SMOKE = DM_ATLAS.Cell(1, 2);
inline constexpr Picture DM_GLOW = DM_ATLAS.Cell(2, 2);

/// Traps.
inline constexpr Atlas DMB_ATLAS{"ZARN_BENCH/DMB_ATLAS"};
inline constexpr Picture DB_PLATE = DMB_ATLAS.Cell(0, 0);
inline constexpr Picture DB_SPIKES = DMB_ATLAS.Cell(1, 0);
inline constexpr Picture DB_CALTROP = DMB_ATLAS.Cell(2, 0);
inline constexpr Picture DB_CHAIN = DMB_ATLAS.Cell(0, 1);
inline constexpr Picture DB_SNARE = DMB_ATLAS.Cell(1, 1);
inline constexpr Picture DB_GAS = DMB_ATLAS.Cell(2, 1);
inline constexpr Picture DB_SPARK = DMB_ATLAS.Cell(0, 2);
inline constexpr Picture DB_RUNE = DMB_ATLAS.Cell(1, 2);

/// What is thrown.
inline constexpr Atlas DMT_ATLAS{"ZARN_BENCH/DMT_ATLAS"};
inline constexpr Picture DT_ARROW = DMT_ATLAS.Cell(0, 0);
inline constexpr Picture DT_NEEDLE = DMT_ATLAS.Cell(2, 0);
inline constexpr Picture DT_NAIL = DMT_ATLAS.Cell(0, 1);
inline constexpr Picture DT_SPLASH = DMT_ATLAS.Cell(1, 1);
inline constexpr Picture DT_MIST = DMT_ATLAS.Cell(2, 1);
inline constexpr Picture DT_CHAIN = DMT_ATLAS.Cell(0, 2);
inline constexpr Picture DT_SPARK = DMT_ATLAS.Cell(1, 2);

/// The lotus and its poison.
inline constexpr Atlas DML_ATLAS{"ZARN_BENCH/DML_ATLAS"};
inline constexpr Picture DL_PETALS = DML_ATLAS.Cell(0, 2);
inline constexpr Picture DL_RING = DML_ATLAS.Cell(1, 2);
inline constexpr Picture DL_SMOKE = DML_ATLAS.Cell(2, 2);

// ---- What the sect's effects share

struct VenomBlow {
    float size = 1;
    WorldImpact::Force force = MEDIUM;
    std::string_view source;
};
/// A burst of poison, dust and stones, which marks the scenery.
void DmBurst(Seq& fx, Vec3 at, const VenomBlow& blow);

/// What flies from the hero's hand to the target.
struct Missile {
    Picture picture{};
    float delay = 0;
    float seconds = 0;
    float size = 1;

    float Lands() const { return delay + seconds; }
};
void Projectile(Seq& fx, const Missile& missile);

/// Where it lands, above the target.
struct VenomSplash {
    Picture picture{};
    Sizes size = 1;
    float life = 0.4f;
    bool alpha = false;
};
void DrawSplash(Seq& fx, const VenomSplash& splash);

/// A burst at the end of a cast, for a skill of these sects that has no effect of its own.
void DmNdImpactKit(std::string_view skillId, const SkillCast& cast, float castTime);

// ---- The steps of its longer effects

EffectStep DmThienLa();
bool DmBaoVu(Seq& fx);
bool DmDocThich(Seq& fx);
bool DmTrienThan(Seq& fx);
bool DmLoanHoan(Seq& fx);

}  // namespace Orvessa::Keepwright::Skills
