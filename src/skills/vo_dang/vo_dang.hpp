// The sect of flying swords and of the circle of two forces: its pictures, what its
// effects share, and their steps.
#pragma once

#include "skills/quads/quad.hpp"
#include "skills/toolkit/mesh_actor.hpp"
#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

inline constexpr Atlas VD_ATLAS{"ZARN_BENCH/VD_ATLAS"};
inline constexpr Picture VD_TAIJI = VD_ATLAS.Cell(0, 0);
inline constexpr Picture VD_BEAM = VD_ATLAS.Cell(1, 0);
inline constexpr Picture VD_BURST = VD_ATLAS.Cell(2, 0);
inline constexpr Picture VD_BLADES = VD_ATLAS.Cell(0, 1);
inline constexpr Picture VD_STAR = VD_ATLAS.Cell(1, 1);
inline constexpr Picture VD_CRACK = VD_ATLAS.Cell(2, 1);
inline constexpr Picture VD_CLOUD = VD_ATLAS.Cell(0, 2);
inline constexpr Picture VD_BAGUA = VD_ATLAS.Cell(1, 2);
inline constexpr Picture VD_GLOW = VD_ATLAS.Cell(2, 2);

// ---- What the sect's effects share

/// `variant` picks one of four models. Swords of equal glow are drawn together.
MA MakeVdSword(Seq& fx, float glow, int variant = 0);
/// `size` is the length in metres. Without a direction for its tip, the sword stays as it was.
void PlaceVd(const MA& sword, Vec3 at, float size, Vec3 tipDir);

/// A huge one that forms in the air, falls, and dissolves where it stands.
class GiantSword {
public:
    struct Fall {
        Span forms{};
        Span drops{};
        Span dissolves{};
        float size = 1;    ///< metres
        float height = 1;  ///< of its middle, in its own sizes
        float sinks = 0.4f;
        int variant = 0;
    };

    GiantSword() = default;
    explicit GiantSword(const Fall& fall) : fall_(fall) {}

    void Tick(Seq& fx, Vec3 ground);

private:
    Fall fall_{};
    MA body_{};
};

/// A column of light and a burst where a great sword has struck.
struct SwordBlast {
    float beamHeight = 1.8f;  ///< metres
    Sizes beam = 1;
    Color beamColor = kWhite;
    Sizes burst = 1;
    Color burstColor = kWhite;
};
void DrawBlast(Seq& fx, Vec3 at, const SwordBlast& blast);
/// Four clouds that drift apart. `speed` is in metres a second.
void Puffs(Seq& fx, Vec3 at, const Sizes& size, float speed);

/// Glints that fly around a blade.
struct Glints {
    Roll life = 0.4f;
    Sizes size = 1;
    Color color{0.6f, 0.88f, 1, 0.55f};
    float spin = 300;
};
void DrawGlint(Seq& fx, Vec3 at, const Glints& look);

// ---- The steps of its longer effects

EffectStep VdVanKiem();
EffectStep VdVoCuc();
EffectStep VdKiemPhi();
EffectStep VdBacCap();
EffectStep VdNhanKiem();
EffectStep VdTamHoan();
bool VdVoNga(Seq& fx);
/// The cast is sized by the seconds for which the effect lasts.
bool VdToaVong(Seq& fx);

}  // namespace Orvessa::Keepwright::Skills
