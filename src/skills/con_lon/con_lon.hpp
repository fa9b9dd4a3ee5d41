// The sect of wind and thunder: its pictures, what its effects share, and their steps.
#pragma once

#include "core/numbers.hpp"
#include "skills/quads/quad.hpp"
#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

/// Wind, and the thunder that it brings. A blade flies to the left.
inline constexpr Atlas CL_ATLAS{"ZARN_BENCH/CL_ATLAS"};
inline constexpr Picture CL_BLADE = CL_ATLAS.Cell(0, 0);
inline constexpr Picture CL_BOLT = CL_ATLAS.Cell(1, 0);
inline constexpr Picture CL_SEAL = CL_ATLAS.Cell(2, 0);
inline constexpr Picture CL_TWISTER = CL_ATLAS.Cell(0, 1);
inline constexpr Picture CL_STAR = CL_ATLAS.Cell(1, 1);
inline constexpr Picture CL_SCORCH = CL_ATLAS.Cell(2, 1);
inline constexpr Picture CL_ARC = CL_ATLAS.Cell(0, 2);
inline constexpr Picture CL_CLOUD = CL_ATLAS.Cell(1, 2);
inline constexpr Picture CL_GLOW = CL_ATLAS.Cell(2, 2);

/// Thunder.
inline constexpr Atlas CLK_ATLAS{"ZARN_BENCH/CLK_ATLAS"};
inline constexpr Picture LK_SWORD = CLK_ATLAS.Cell(0, 0);
inline constexpr Picture LK_BAGUA = CLK_ATLAS.Cell(2, 0);
inline constexpr Picture LK_VORTEX = CLK_ATLAS.Cell(0, 1);
inline constexpr Picture LK_STAR = CLK_ATLAS.Cell(1, 1);
inline constexpr Picture LK_ARC = CLK_ATLAS.Cell(0, 2);
inline constexpr Picture LK_GLOW = CLK_ATLAS.Cell(2, 2);

/// Two bolts of lightning, of nine frames each.
inline constexpr Atlas CLK_BOLT_A{"ZARN_BENCH/CLK_BOLT_A"};
inline constexpr Atlas CLK_BOLT_B{"ZARN_BENCH/CLK_BOLT_B"};

// ---- What the sect's effects share

/// What a strike leaves behind.
enum class StrikeKind { Light, Cracks };

/// A bolt that stands on a point of the ground and flickers out. It plays on by itself.
void LkBolt(const Seq& fx, Vec3 at, float size);
void LkSmokeScorch(const Seq& fx, Vec3 at, float size);
/// A bolt with its flash; one that cracks the ground also smokes, and marks the scenery.
void LkStrike(const Seq& fx, Vec3 at, float size, StrikeKind kind);

/// The seal that turns on the target's ground, and the light in the caster's hands.
struct ThunderSeal {
    float life = 1;
    Sizes size = 1;
    float fin = 0.15f;  ///< the shares of its life, see `QuadLook`
    float hold = 0.5f;
    float spin = 60;  ///< degrees a second
    float glowLife = 0.5f;
    Sizes glow = 0.4f;
    float volume = 0.8f;
};
void CallThunder(Seq& fx, const ThunderSeal& seal);

/// A sword of light that drops onto the target, faster and faster.
struct ThunderSword {
    Span fall;
    float from = 4;  ///< metres above the ground
    float drop = 3;
    float width = 0.6f;
    Color color = kWhite;
};
void DrawFalling(Seq& fx, const ThunderSword& sword);

/// Sparks that crawl over the ground from a point, evenly all around. `length` is in metres.
struct GroundArcs {
    Vec3 at{0};
    int count = 6;
    Roll life = 0.3f;
    Sizes width = 0.06f;
    Roll length = 1;
    float stray = 15;  ///< degrees
};
void CrawlingArcs(const Seq& fx, const GroundArcs& arcs);

/// How strongly something shows over time: it comes, stays and goes.
struct Envelope {
    float from = 0;
    float rise = 0;   ///< seconds
    float until = 0;  ///< when it begins to go
    float fall = 0;   ///< seconds

    float At(float time) const {
        return Clamp01((time - from) / rise) * Clamp01(1 - (time - until) / fall);
    }
};

// ---- Wind

EffectStep ClwHoPhong();
EffectStep ClwThanhPhong();
EffectStep ClwCuongPhong();
EffectStep ClwNgaoTuyet();

// ---- Thunder

bool ClkCuongLoi(Seq& fx);
EffectStep ClkThienTe();
bool ClkDaoCot(Seq& fx);
bool ClkCuuThien(Seq& fx);
/// The older form of the wind's ultimate, whose waves call lightning.
bool ClNgaoTuyet(Seq& fx);
/// How far that ultimate reaches from the hero, in metres.
float StormLength(const Aim& aim);

}  // namespace Orvessa::Keepwright::Skills
