// The sect of the spear and the hammer: its pictures, what its effects share, and their steps.
#pragma once

#include <array>

#include "skills/quads/quad.hpp"
#include "skills/toolkit/mesh_actor.hpp"
#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

/// The charge with the spear.
inline constexpr Atlas TV_BONLOI_ATLAS{.path = "ZARN_BENCH/TV_BONLOI_ATLAS", .shines = true};
inline constexpr Picture T_BOLT = TV_BONLOI_ATLAS.Cell(0, 0);
inline constexpr Picture T_BURST = TV_BONLOI_ATLAS.Cell(1, 0);
inline constexpr Picture T_CHARGE = TV_BONLOI_ATLAS.Cell(2, 0);
inline constexpr Picture T_DUST = TV_BONLOI_ATLAS.Cell(1, 1);
inline constexpr Picture T_SCORCH = TV_BONLOI_ATLAS.Cell(2, 1);
inline constexpr Picture T_ARC = TV_BONLOI_ATLAS.Cell(1, 2);
inline constexpr Picture T_GLOW = TV_BONLOI_ATLAS.Cell(2, 2);
/// The chips of stone that one of its cells holds.
inline constexpr std::array ROCK{
    TV_BONLOI_ATLAS.Cut({0.1055f, 0.5283f, 0.0732f, 0.0859f}),
    TV_BONLOI_ATLAS.Cut({0.1885f, 0.4971f, 0.0811f, 0.0908f}),
    TV_BONLOI_ATLAS.Cut({0.0342f, 0.4541f, 0.0811f, 0.0986f}),
    TV_BONLOI_ATLAS.Cut({0.2383f, 0.4414f, 0.0654f, 0.0635f}),
    TV_BONLOI_ATLAS.Cut({0.1025f, 0.3662f, 0.1094f, 0.1289f}),
};

/// Hammers, the bell and the dragon.
inline constexpr Atlas TVC_ATLAS{"ZARN_BENCH/TVC_ATLAS"};
inline constexpr Picture TC_ARCS = TVC_ATLAS.Cell(0, 0);
inline constexpr Picture TC_RING = TVC_ATLAS.Cell(1, 0);
inline constexpr Picture TC_BELL = TVC_ATLAS.Cell(2, 0);
inline constexpr Picture TC_DRAGON = TVC_ATLAS.Cell(0, 1);
inline constexpr Picture TC_WIND = TVC_ATLAS.Cell(1, 1);
inline constexpr Picture TC_STAR = TVC_ATLAS.Cell(2, 1);
inline constexpr Picture TC_STUN = TVC_ATLAS.Cell(0, 2);
inline constexpr Picture TC_TRAIL = TVC_ATLAS.Cell(1, 2);
inline constexpr Picture TC_GLOW = TVC_ATLAS.Cell(2, 2);

/// The whirl of the spear.
inline constexpr Atlas TV38_ATLAS{"ZARN_BENCH/TV38_ATLAS"};
inline constexpr Picture HP_RING = TV38_ATLAS.Cell(0, 0);
inline constexpr Picture HP_SWEEP = TV38_ATLAS.Cell(1, 0);
inline constexpr Picture HP_CYCLONE = TV38_ATLAS.Cell(2, 0);
inline constexpr Picture HP_FEATHER = TV38_ATLAS.Cell(0, 1);
inline constexpr Picture HP_STAR = TV38_ATLAS.Cell(1, 1);
inline constexpr Picture HP_DUSTRING = TV38_ATLAS.Cell(2, 1);
inline constexpr Picture HP_STREAK = TV38_ATLAS.Cell(0, 2);
inline constexpr Picture HP_DEBRIS = TV38_ATLAS.Cell(1, 2);

// With solid hammers, a bell of glass and a dragon.

// ---- What the sect's effects share

/// The height of a hammer in metres; some are larger by a factor.
float HammerSize();

MA MakeHammerGhost(Seq& fx);
/// `at` is its middle.
void PlaceHammer(const MA& hammer, Vec3 at, float size, Vec3 towardsHead);

struct SlamPose {
    Vec3 head{0};
    float size = 1;
    Vec3 back = kForward;  ///< to where its handle leans
    float tilt = 45;       ///< how steeply, in degrees from the ground
};
void PlaceSlam(const MA& hammer, const SlamPose& pose);

/// A hammer out of the sky.
struct HammerDrop {
    Vec3 from{0};
    Vec3 to{0};  ///< on the ground
    float size = 1;
    Vec3 back = kForward;
};
/// Places a falling hammer, which gathers speed, and lands when `fallen` is 1.
void DropHammer(const MA& hammer, const HammerDrop& drop, float fallen);

/// Makes it glow so many times as much as at first.
void HeatHammer(const MA& hammer, float times);

/// Flash, ring and smoke of a blow, and what it does to the scenery.
void TvSlamFx(Seq& fx, Vec3 at, float big, std::string_view source);
/// Clods stand up around a hole, and stones fly out of it.
void TvCrater(Seq& fx, Vec3 at, float big);
struct FurrowLook {
    Sizes size = 1;
    float life = 1;
    float alpha = 0.8f;
    float hold = 0.4f;
    Roll rot = 0;
};
/// A crack that a dash or a blow leaves in the ground.
void Furrow(Seq& fx, Vec3 at, const FurrowLook& look);
/// The wind of a dash to the target.
void WindStreak(Seq& fx, Color color);
/// Turns over whom a blow has stunned. It shows in this frame only.
void StunSwirl(Seq& fx);

/// What the two looks of the sect's bell have in common: it goes with its hero, and comes and goes
/// softly. The skill gives its seconds in place of a size.
class BellGuard {
public:
    /// False once it is over. Then, and while `at` is empty, there is nothing to draw.
    bool Tick(Seq& fx);

    Color ring{1, 0.85f, 0.5f, 0.8f};  ///< of the ring on the ground with which it begins
    std::optional<Vec3> at;            ///< the ground under the hero
    float alpha = 0;
};

// ---- The steps of its longer effects

EffectStep TvcHanhVan();
EffectStep TvcTruyPhong();
EffectStep TvcKimChung();
EffectStep TvcThuaLong();

// The sect's skills in pictures alone.
bool TvHanhVan(Seq& fx);
bool TvTruyPhong(Seq& fx);
EffectStep TvKimChung();
EffectStep TvThuaLong();

}  // namespace Orvessa::Keepwright::Skills
