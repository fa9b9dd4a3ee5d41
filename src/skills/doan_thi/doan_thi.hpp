// The sect of sword qi and finger beams: its pictures, what its effects share, and their steps.
#pragma once

#include "skills/quads/quad.hpp"
#include "skills/toolkit/live_shapes.hpp"
#include "skills/toolkit/mesh_actor.hpp"
#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

/// Water steps and golden fingers.
inline constexpr Atlas DT_ATLAS{"ZARN_BENCH/DT_ATLAS"};
inline constexpr Picture D_RIPPLE = DT_ATLAS.Cell(0, 0);
inline constexpr Picture D_SILK = DT_ATLAS.Cell(1, 0);
inline constexpr Picture D_SPLASH = DT_ATLAS.Cell(2, 0);
inline constexpr Picture D_LOTUS = DT_ATLAS.Cell(0, 1);
inline constexpr Picture D_DROPS = DT_ATLAS.Cell(1, 1);
inline constexpr Picture D_GLOW = DT_ATLAS.Cell(2, 1);
inline constexpr Picture D_BEAM = DT_ATLAS.Cell(0, 2);
inline constexpr Picture D_SUN = DT_ATLAS.Cell(1, 2);
inline constexpr Picture D_SEAL = DT_ATLAS.Cell(2, 2);

/// Swords of qi.
inline constexpr Atlas DTK_ATLAS{"ZARN_BENCH/DTK_ATLAS"};
inline constexpr Picture K_STREAK = DTK_ATLAS.Cell(0, 0);
inline constexpr Picture K_SHARD = DTK_ATLAS.Cell(1, 0);
inline constexpr Picture K_SEAL = DTK_ATLAS.Cell(2, 0);
inline constexpr Picture K_BURST = DTK_ATLAS.Cell(0, 1);
inline constexpr Picture K_RIPPLE = DTK_ATLAS.Cell(1, 1);
inline constexpr Picture K_SPIRAL = DTK_ATLAS.Cell(2, 1);
inline constexpr Picture K_MOTES = DTK_ATLAS.Cell(0, 2);
inline constexpr Picture K_CRESC = DTK_ATLAS.Cell(1, 2);
inline constexpr Picture K_PILLAR = DTK_ATLAS.Cell(2, 2);

// ---- What the sect's effects share

/// Drawn in code, for content that has no sword. It points along +z.
const MeshDef& QiBlade();

/// A sword of qi. It leaves a trail when that has a width.
class QiSword {
public:
    struct Look {
        Color color = kWhite;
        float trailWidth = 0;
        int trailLength = 0;
        float trailAlpha = 1;
    };

    QiSword() = default;
    QiSword(Seq& fx, const Look& look);

    /// In metres. Without a direction it stays as it was.
    void PlaceQi(Vec3 at, float size, Vec3 direction) const;
    /// How much of it there is, and how brightly it shines.
    void Shine(float alpha, float glow = 0.8f) const;
    void Dissolve(float share) const { body_.Set("_Dis", share); }
    void Hide() const { body_.Hide(); }
    void PushTrail(Vec3 point, float alpha = 1) { trail_.Push(point, alpha); }

private:
    Color color_ = kWhite;
    bool pointsUp_ = true;  ///< its model does
    MA body_{};
    Trail trail_{};
};

// ---- The steps of its longer effects

EffectStep DtLucMach();
EffectStep DtPhongVan();
EffectStep DtKimNgoc();
bool DtThanChi(Seq& fx);
bool DtCanDuong(Seq& fx);
EffectStep DtNhatDuong();

}  // namespace Orvessa::Keepwright::Skills
