// The sect of monks: its pictures, what its effects share, and their steps.
#pragma once

#include "launch/option.hpp"
#include "skills/quads/quad.hpp"
#include "skills/toolkit/mesh_actor.hpp"
#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

/// The golden bell.
inline constexpr Atlas KC_ATLAS{"ZARN_BENCH/KC_ATLAS"};
inline constexpr Picture KC_BELL = KC_ATLAS.Cell(0, 0);
inline constexpr Picture KC_BELLHIT = KC_ATLAS.Cell(1, 0);
inline constexpr Picture KC_RING = KC_ATLAS.Cell(2, 0);
inline constexpr Picture KC_SPARK = KC_ATLAS.Cell(0, 1);
inline constexpr Picture KC_SHOCK = KC_ATLAS.Cell(1, 1);
inline constexpr Picture KC_RUNES = KC_ATLAS.Cell(2, 1);
inline constexpr Picture KC_PILLAR = KC_ATLAS.Cell(0, 2);
inline constexpr Picture KC_LOTUS = KC_ATLAS.Cell(1, 2);
inline constexpr Picture KC_GLOW = KC_ATLAS.Cell(2, 2);

/// The saber's wave, the dragon's seal, and what golden things shed.
inline constexpr Atlas TLD2_ATLAS{"ZARN_BENCH/TLD2_ATLAS"};
inline constexpr Picture TD_WAVE = TLD2_ATLAS.Cell(0, 0);
inline constexpr Picture TD_TRAIL = TLD2_ATLAS.Cell(1, 0);
inline constexpr Picture TD_LOTUS = TLD2_ATLAS.Cell(2, 0);
inline constexpr Picture TD_DRAGON = TLD2_ATLAS.Cell(0, 1);
inline constexpr Picture TD_DOME = TLD2_ATLAS.Cell(1, 1);
inline constexpr Picture TD_AURA = TLD2_ATLAS.Cell(2, 1);
inline constexpr Picture TD_STAR = TLD2_ATLAS.Cell(0, 2);
inline constexpr Picture TD_CRACK = TLD2_ATLAS.Cell(1, 2);
inline constexpr Picture TD_GLOW = TLD2_ATLAS.Cell(2, 2);

/// The lion's roar, and blows of the staff.
inline constexpr Atlas TLC_ATLAS{"ZARN_BENCH/TLC_ATLAS"};
inline constexpr Picture SC_LION = TLC_ATLAS.Cell(0, 0);
inline constexpr Picture SC_WAVE = TLC_ATLAS.Cell(1, 0);
inline constexpr Picture SC_ARC = TLC_ATLAS.Cell(2, 0);
inline constexpr Picture SC_RUNES = TLC_ATLAS.Cell(0, 1);
inline constexpr Picture SC_STAR = TLC_ATLAS.Cell(1, 1);
inline constexpr Picture SC_CRACK = TLC_ATLAS.Cell(2, 1);
inline constexpr Picture SC_DEBRIS = TLC_ATLAS.Cell(1, 2);
inline constexpr Picture SC_GLOW = TLC_ATLAS.Cell(2, 2);

/// The great skills of the staff.
inline constexpr Atlas TLC2_ATLAS{"ZARN_BENCH/TLC2_ATLAS"};
inline constexpr Picture T2_STAFF = TLC2_ATLAS.Cell(0, 0);
inline constexpr Picture T2_CRACK = TLC2_ATLAS.Cell(1, 0);
inline constexpr Picture T2_STARS = TLC2_ATLAS.Cell(2, 0);
inline constexpr Picture T2_FAN = TLC2_ATLAS.Cell(0, 1);
inline constexpr Picture T2_WHIRL = TLC2_ATLAS.Cell(1, 1);
inline constexpr Picture T2_PULL = TLC2_ATLAS.Cell(2, 1);
inline constexpr Picture T2_BLOOD = TLC2_ATLAS.Cell(0, 2);
inline constexpr Picture T2_PALM = TLC2_ATLAS.Cell(1, 2);
inline constexpr Picture T2_WHEEL = TLC2_ATLAS.Cell(2, 2);

/// Prayer beads, and the slash that follows them.
inline constexpr Atlas TL21_ATLAS{"ZARN_BENCH/TL21_ATLAS"};
inline constexpr Picture PM_SLASH = TL21_ATLAS.Cell(0, 0);
inline constexpr Picture PM_WHEEL = TL21_ATLAS.Cell(1, 0);
inline constexpr Picture PM_BEADS = TL21_ATLAS.Cell(2, 0);
inline constexpr Picture PM_LOTUS = TL21_ATLAS.Cell(0, 1);
inline constexpr Picture PM_STAR = TL21_ATLAS.Cell(1, 1);
inline constexpr Picture PM_CRACK = TL21_ATLAS.Cell(2, 1);
inline constexpr Picture PM_RUNES = TL21_ATLAS.Cell(0, 2);
inline constexpr Picture PM_DUST = TL21_ATLAS.Cell(1, 2);
inline constexpr Picture PM_GLOW = TL21_ATLAS.Cell(2, 2);

/// Seven stars fall, in nine frames.
inline constexpr Atlas TT3D_ATLAS{"ZARN_BENCH/TT3D_ATLAS"};

// ---- What the sect's effects share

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
void GroundFlash(Seq& fx, Vec3 at, float life, const Sizes& size, Color color);

/// A crack that a blow leaves for a while.
inline void GroundCrack(Seq& fx, const Picture& crack, Vec3 at, float life, const Sizes& size,
                        float alpha = 0.9f) {
    fx.Ground(crack, {.at = Gd(at, 0.045f),
                      .life = life,
                      .size = size,
                      .color = kWhite.WithAlpha(alpha),
                      .alpha = true,
                      .fin = 0.03f,
                      .hold = 0.5f,
                      .rot = kAnyAngle});
}

// ---- Pictures

EffectStep TlThienTruc();
bool TlPhucMa(Seq& fx);
bool TlcPhoDo(Seq& fx);
bool TlcPhuMa(Seq& fx);
bool TlcAlahanCast(Seq& fx);
bool TlcTuyBatTien(Seq& fx);
bool TlcSuTuHong(Seq& fx);
bool TlcMaKha(Seq& fx);

// ---- Golden things, beside or in place of the pictures

EffectStep TlwSaberThrust();
EffectStep TlwSaberChop();
EffectStep TlwThatTinh();
EffectStep TlwLion();
EffectStep TlwPalm();
EffectStep TlwArhatSlam3();

// Earlier forms of the arhat, which no skill plays any more.
EffectStep TlwArhat();
EffectStep TlwArhatSlam();

}  // namespace Orvessa::Keepwright::Skills
