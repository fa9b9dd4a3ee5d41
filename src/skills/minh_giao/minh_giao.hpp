// The sect of holy fire, which throws tokens and hammers: its pictures, what its
// effects share, and their steps.
#pragma once

#include "skills/quads/quad.hpp"
#include "skills/toolkit/live_shapes.hpp"
#include "skills/toolkit/mesh_actor.hpp"
#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

inline constexpr Atlas MGL_ATLAS{"ZARN_BENCH/MGL_ATLAS"};
inline constexpr Picture M_STREAK = MGL_ATLAS.Cell(0, 0);
inline constexpr Picture M_ORB = MGL_ATLAS.Cell(1, 0);
inline constexpr Picture M_SEAL = MGL_ATLAS.Cell(2, 0);
inline constexpr Picture M_BURST = MGL_ATLAS.Cell(0, 1);
inline constexpr Picture M_PILLAR = MGL_ATLAS.Cell(1, 1);
inline constexpr Picture M_CRESC = MGL_ATLAS.Cell(2, 1);
inline constexpr Picture M_EMBER = MGL_ATLAS.Cell(0, 2);
inline constexpr Picture M_MIST = MGL_ATLAS.Cell(1, 2);
inline constexpr Picture M_RING = MGL_ATLAS.Cell(2, 2);

/// The fire dragon, in jade and in orange.
inline constexpr Atlas MGG_ATLAS{"ZARN_BENCH/MGG_ATLAS"};
inline constexpr Atlas MG_ATLAS{"ZARN_BENCH/MG_ATLAS"};
inline constexpr Picture MG_CRACK = MGG_ATLAS.Cell(2, 1);

// ---- What the sect's effects share

inline constexpr Color JADE{0.45f, 1, 0.62f};
inline constexpr Color JADE_W{0.8f, 1, 0.85f};
inline constexpr Color MIASMA{0.42f, 0.62f, 0.4f};
inline constexpr Color kEmber{0.6f, 1, 0.7f};
/// What tokens and hammers draw behind them.
inline constexpr Color kTrail{0.45f, 1, 0.6f};

// ---- Fire

struct FlameLook {
    Roll height = 0.3f;  ///< metres
    Roll life = 0.6f;
    float alpha = 0.8f;
    Vec3 v{0};
};
/// A flame that stands on the point, and grows.
void GFlame(Seq& fx, Vec3 at, const FlameLook& look);
/// A low flame somewhere on the spot that was struck.
void Smoulder(Seq& fx);
/// A fireball of that size in metres, which burns out.
void GBall(Seq& fx, Vec3 at, float size, float life);

struct EmberLook {
    Sizes size{0.04f, 0.08f};
    float life = 0.8f;
    float alpha = 0.85f;
};
void Ember(Seq& fx, Vec3 at, Vec3 v, const EmberLook& look);

/// A burst on the ground, so many metres wide. `power` drives its sparks.
void MgBurst(Seq& fx, Vec3 at, float radius, float power);
struct CrackLook {
    Sizes size = 1;
    float life = 1;
    float alpha = 0.9f;
    float fin = 0.03f;
    float hold = 0.5f;
};
void Crack(Seq& fx, Vec3 at, const CrackLook& look);
/// A puff of it.
void Dust(Seq& fx, Vec3 at, Vec3 v, const Sizes& size, float alpha, Roll life,
          Roll rot = kAnyAngle);

/// The circle of holy fire on the ground.
struct SealLook {
    Sizes size = 1;
    float life = 1;
    float fin = 0.1f;
    float hold = 0.5f;
    float spin = 0;
    Color color{0.55f, 1, 0.7f, 0.42f};
};
void Seal(Seq& fx, Vec3 at, const SealLook& look);

// ---- Tokens

/// A fire token with the trail that it draws.
class Token {
public:
    struct Look {
        float glow = 1.5f;
        Color trail = kTrail.WithAlpha(0.9f);
        float trailWidth = 0.12f;
        int trailLength = 16;
    };
    Token() = default;
    Token(Seq& fx, const Look& look);

    struct Place {
        Vec3 at{0};
        float size = 0;
        Vec3 face = kForward;
        Vec3 up = kUp;
        float alpha = 1;  ///< of the trail
    };
    void Put(const Place& place);
    /// Only the trail is left, and fades.
    void Catch(Vec3 at);
    void Dissolve(float share) const;
    /// 1 is as bright as it was made.
    void Shine(float brightness) const;

private:
    MA body_;
    Trail trail_;
};

// ---- Hammers

MA MakeMgHammer(Seq& fx);
/// The hammer lands: a burst, cracks, stones, dust and flames.
void MgSlam(Seq& fx, Vec3 at, Vec3 direction, float power);

/// A ghostly hammer that swings over and down onto a point.
class GhostHammer {
public:
    struct Swing {
        float lands = 0;    ///< on the effect's clock
        float seconds = 0;  ///< from the top
        float side = 1;     ///< 1 holds it to the right, -1 to the left
        float size = 1;
    };
    GhostHammer() = default;
    GhostHammer(Seq& fx, const Swing& swing, float trailWidth);
    void Tick(const Seq& fx, Vec3 at, Vec3 direction);

private:
    Swing swing_;
    MA body_;
    Trail trail_;
};

// ---- The steps of its longer effects

EffectStep MgKhaiThien();
EffectStep MgPhachDia();
EffectStep MgKhonHo();
/// The serpent, or the fire dragon where that is switched off.
EffectStep MgDocMang();
bool MgLongThon(Seq& fx);
EffectStep MgPhanTam();
bool MgVanVat(Seq& fx);
EffectStep MgLieuNguyen();
EffectStep MgLenhPhap();

}  // namespace Orvessa::Keepwright::Skills
