// The sect of ice, snow and plum blossom: its pictures, what its effects share, and their steps.
#pragma once

#include <functional>

#include "skills/scenery/cells.hpp"
#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

inline constexpr Picture TY_SPIKE = TY_ATLAS.Cell(0, 0);
inline constexpr Picture TY_WAVE = TY_ATLAS.Cell(1, 0);
inline constexpr Picture TY_SEAL = TY_ATLAS.Cell(2, 0);
inline constexpr Picture TY_STAR = TY_ATLAS.Cell(1, 1);
inline constexpr Picture TY_FROST = TY_ATLAS.Cell(2, 1);
inline constexpr Picture TY_RIBBON = TY_ATLAS.Cell(0, 2);
inline constexpr Picture TY_GLOW = TY_ATLAS.Cell(2, 2);

/// Swords, water and snow.
inline constexpr Atlas TYK_ATLAS{"ZARN_BENCH/TYK_ATLAS"};
inline constexpr Picture YK_SWORD = TYK_ATLAS.Cell(0, 0);
inline constexpr Picture YK_SEAL = TYK_ATLAS.Cell(1, 1);
inline constexpr Picture YK_SNOW = TYK_ATLAS.Cell(2, 1);
inline constexpr Picture YK_STAR = TYK_ATLAS.Cell(0, 2);
inline constexpr Picture YK_MIST = TYK_ATLAS.Cell(1, 2);
inline constexpr Picture YK_GUST = TYK_ATLAS.Cell(2, 2);

/// Cuts, petals and frozen ground.
inline constexpr Atlas TYD_ATLAS{"ZARN_BENCH/TYD_ATLAS"};
inline constexpr Picture YD_VORTEX = TYD_ATLAS.Cell(2, 0);
inline constexpr Picture YD_DASH = TYD_ATLAS.Cell(0, 1);
inline constexpr Picture YD_PETAL = TYD_ATLAS.Cell(2, 1);  ///< seven, scattered
inline constexpr Picture kOnePetal = TYD_ATLAS.Cut({0.9233f, 0.4333f, 0.0667f, 0.0667f});
inline constexpr Picture YD_CRATER = TYD_ATLAS.Cell(0, 2);
inline constexpr Picture YD_SPLINT = TYD_ATLAS.Cell(2, 2);

// ---- What the sect's effects share

inline constexpr Color kFrost{0.7f, 0.92f, 1};
inline constexpr Color kPetal{1, 0.95f, 0.98f};

/// A flare of frost.
void TyBurst(Seq& fx, Vec3 at, float size, Color color = kFrost);

struct SlashLook {
    float size = 0;
    float rot = 0;
    Color color = kFrost;
    float life = 0;
    bool flipX = false;
};
/// A crescent of ice that cuts the air.
void TySlash(Seq& fx, Vec3 at, const SlashLook& look);

struct FrozenPatch {
    Sizes size = 0;
    float life = 0;
    float alpha = 0.32f;
    float fin = 0.04f;
    float hold = 0.6f;
};
void Freeze(Seq& fx, Vec3 at, const FrozenPatch& patch);

/// The numbers of those marks, from 0, that something has passed in this frame. They lie evenly
/// along its way, of which `front` gives the share that it has behind it at a time.
std::ranges::iota_view<int, int> Passed(const Seq& fx, int marks,
                                        const std::function<float(float time)>& front);

// ---- The steps of its longer effects

EffectStep TyBangTam();
EffectStep TyBichHai();
EffectStep TyMucDa();
bool TyPhongQuyen(Seq& fx);
bool TyThapDien(Seq& fx);
bool TyNguTuyet(Seq& fx);
bool TyBangTung(Seq& fx);

}  // namespace Orvessa::Keepwright::Skills
