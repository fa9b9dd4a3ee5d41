/*
 * Grows ice crystals out of the ground and lets water, ice and fire change how wet that ground is.
 * The skill's step splashes water in its first frame, plants clusters with staggered starts, and
 * from then on ticks each one by its own age. RndSurfaceEvent is the other way in: it sends an
 * element to the wet ground, and ice plays crystals as separate effects wherever something froze.
 * Both ways use the same FrostCrystals and one mesh that is built once. While BladeLayer::RND01()
 * holds, the skill plants no clusters itself and wets the way to the target instead.
 */
#include "skills/nga_mi/frost.hpp"

#include "core/easing.hpp"
#include "core/log.hpp"
#include "heroes/blade/blade_layer.hpp"
#include "launch/option.hpp"
#include "skills/nga_mi/nga_mi.hpp"
#include "skills/nga_mi/wave_ring.hpp"
#include "skills/quads/live_quads.hpp"
#include "skills/scenery/cells.hpp"
#include "skills/scenery/ground_marks.hpp"
#include "skills/skill_bench.hpp"
#include "skills/toolkit/mesh_actor.hpp"
#include "world3d/world_3d.hpp"
#include "world3d/world_react.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

// ---- Crystals

/// A cluster that shoots up from the ground, stands for a while and melts.
struct FrostCrystals {
    Vec3 at{0};
    float size = 0.5f;    ///< metres
    float stands = 0;     ///< seconds until it melts
    float grows = 0.16f;  ///< seconds until it is whole, without waves in 3D
    // Rolled when the cluster is made and then kept, so clusters differ but none turns while it
    // stands.
    float yaw = Roll(0, 60)();
    // Empty until the first Tick, which makes it.
    MA ice{};

    /// False once it has melted. Its age is in seconds.
    bool Tick(Seq& fx, float age);
};

/// Waves in 3D, as "-zarnnmwave 2" gives.
constexpr OnWhenOne ActionWorld{"-zarnaw01"};
/// "2" for waves in 3D.
constexpr TextOption WaveKind{"-zarnnmwave", "1"};

constexpr IceColors kColors{.foot = {0.12f, 0.42f, 0.62f},
                            .middle = {0.42f, 0.82f, 0.95f},
                            .tip = {0.92f, 0.98f, 1},
                            .middleAt = 0.6f};

// In the mesh's own measures, before a cluster's size is applied. The shaft runs from the foot
// along the leaning axis, and the tip goes on from there.
struct Crystal {
    Vec3 foot{0};
    Quat lean{};
    float radius = 0;
    float shaft = 0;
    float tip = 0;
};

/// Six sides and a pointed end; its foot stays open.
void AddCrystal(Facets& cluster, const Crystal& crystal) {
    constexpr int kSides = 6;
    constexpr float kWhiteAt = 0.85f;  // metres above the ground
    const Vec3 axis = crystal.lean * kUp;
    const Vec3 apex = crystal.foot + axis * (crystal.shaft + crystal.tip);
    const auto edge = [&](int side) {
        // Side 6 comes round to side 0 and closes the ring. The minus sign sets the direction
        // round the axis; without it left and right would swap and the faces would turn over.
        return crystal.foot + crystal.lean * Compass(-360.0f * side / kSides) * crystal.radius;
    };
    for (int side = 0; side < kSides; ++side) {
        const Vec3 left = edge(side);
        const Vec3 right = edge(side + 1);
        const Vec3 up = axis * crystal.shaft;
        for (const Vec3 corner :
             {left, left + up, right + up, left, right + up, right, left + up, apex, right + up}) {
            cluster.corners.push_back(corner);
            // The colour follows the height in the finished cluster, not along the crystal. The
            // middle one's apex at 0.74 gives about 0.87, and leaning feet that dip below 0 are
            // clamped.
            cluster.uvs.emplace_back(0.5f, Clamp01(corner.y / kWhiteAt));
        }
    }
}

/// A tall one in the middle, and six that lean across it.
MeshDef EnsureNmFrost() {
    Facets cluster;
    AddCrystal(cluster, {.radius = 0.085f, .shaft = 0.5f, .tip = 0.24f});
    // They stand at 30, 90 and so on to 330 degrees. Odd ones lean 36 degrees with a shaft of
    // 0.34, even ones 30 degrees with 0.26, so that the cluster looks less regular.
    for (int i = 0; i < 6; ++i) {
        const float yaw = 60.0f * i + 30;
        const auto odd = static_cast<float>(i % 2);
        AddCrystal(cluster, {.foot = Compass(yaw) * 0.07f,
                             .lean = Euler(0, yaw, 0) * Euler(-(30 + 6 * odd), 0, 0),
                             .radius = 0.055f,
                             .shaft = 0.26f + 0.08f * odd,
                             .tip = 0.13f});
    }
    return MakeIceDef("NM_FROSTLOTUS", std::move(cluster), kColors);
}

const MeshDef& Cluster() {
    // Built at the first call and kept until the program ends, so the reference stays good and all
    // clusters share it.
    static const MeshDef cluster = EnsureNmFrost();
    return cluster;
}

/// Waves of water in 3D, beside which the frost grows more slowly.
bool NmWaveB() {
    return ActionWorld() || WaveKind() == "2";
}

// Works out size, height and fading from the age alone and keeps only the ice between calls.
// Calling it again after it has melted just hides it again, which GrowFrost relies on, as it
// ignores the answer.
bool FrostCrystals::Tick(Seq& fx, float age) {
    constexpr float kGrowsBesideWaves = 0.38f;
    constexpr float kMelts = 0.7f;
    if (!ice) {
        ice = MakeIce(fx, Cluster());
    }
    // With waves in 3D their fixed time replaces `grows`.
    const float grown = Easing::Smooth(age / (NmWaveB() ? kGrowsBesideWaves : grows));
    // For a cluster that stands 1.6 seconds, an age of 1.95 gives 0.5: it is then 0.875 wide,
    // 0.625 high, half faded and 0.07 deep. At 2.3 it is gone.
    const float melted = Clamp01((age - stands) / kMelts);
    if (melted >= 1) {
        ice.Hide();
        return false;
    }
    const float width = 1 - 0.25f * melted;
    ice.Place({.at = Gd(at, -0.02f - 0.1f * melted),
               .size = size,
               .rot = Euler(0, yaw, 0),
               .feet = true,
               .squash = {width, std::max((1 - 0.75f * melted) * grown, 0.02f), width}});
    ice.Fade(1 - melted);
    return true;
}

// ---- What ice and fire do to wet ground

/// Crystals alone, as an effect of their own.
void GroundFrost(const Aim& aim, Vec3 at, float size) {
    // The lambda owns the crystals and is mutable because Tick stores the ice in them. The effect
    // ends when Tick says so, 2.9 seconds after the start.
    ZARN_SkillBench::Play(
        aim, [frost = FrostCrystals{.at = at, .size = size, .stands = 2.2f, .grows = 0.18f}](
                 Seq& fx) mutable { return frost.Tick(fx, fx.t); });
}

// Crystals grow just at the places the surface reports as frozen, so dry ground gets none. The
// line in the log is written in either case, until the two counters together pass 20.
void Freeze(Vec3 at, float radius) {
    constexpr int kMostLogged = 20;
    const std::vector<Vec3> frozen = ZARN_RndSurface::Freeze(at, radius);
    for (const Vec3 place : frozen) {
        GroundFrost({.from = at, .g = at}, Gd(place, 0), Roll(0.32f, 0.5f)());
    }
    if (ZARN_RndSurface::FrostOnWet + ZARN_RndSurface::FrostNoWet <= kMostLogged) {
        Log::Info("[RND01] BANG tai {}{}", Format::Vector(at, "0.0"),
                  frozen.empty() ? " -> dat kho, khong dong suong"
                                 : fmt::format(" -> DAT UOT dong suong {} cum", frozen.size()));
    }
}

// Two puffs of steam rise from each place that dried. Where nothing dried there is neither steam
// nor a line in the log.
void Heat(Vec3 at, float radius) {
    constexpr int kMostLogged = 10;
    const std::vector<Vec3> dried = ZARN_RndSurface::Heat(at, radius);
    for (const Vec3 place : dried) {
        for (int puff = 0; puff < 2; ++puff) {
            LiveQuads::Add(FK::BILL, ND_CLOUD,
                           {.at = place + kUp * 0.2f + InBall() * 0.15f,
                            .life = 1.4f,
                            .size = {0.14f, 0.36f},
                            .color = {0.95f, 0.97f, 1, 0.42f},
                            .alpha = true,
                            .fin = 0.12f,
                            .v = kUp * 0.7f});
        }
    }
    if (!dried.empty() && ZARN_RndSurface::SteamOnWet <= kMostLogged) {
        Log::Info("[RND01] HOA tren dat uot -> boc hoi {} o", dried.size());
    }
}

// ---- The skill: water splashes over a circle, and crystals shoot up from the wet ground

constexpr Color kSplash{0.55f, 0.82f, 1};

// A cast without a size in cells, 0 or less, counts as 1.8 cells. However small a cell is, the
// circle does not get below 1.3 metres.
float RadiusOf(const Aim& aim) {
    constexpr float kUsualCells = 1.8f;
    constexpr float kLeast = 1.3f;  // metres
    const float cells = aim.cast.cells > 0 ? aim.cast.cells : kUsualCells;
    return std::max(cells * ZARN_World3D::Mpc(), kLeast);
}

void RndWetMark(Vec3 at) {
    LayDecal(W_WET, {.at = Gd(at, 0.041f),
                     .life = 9,
                     .size = {0.28f, 0.38f},
                     .color = kWhite.WithAlpha(0.64f),
                     .alpha = true,
                     .fin = 0.02f,
                     .hold = 0.55f,
                     .rot = kAnyAngle});
}

struct FrostLotus {
    // Within FrostLotus this name hides the function Cluster() that gives the mesh.
    struct Cluster {
        FrostCrystals frost;
        // Seconds after the skill's start at which this one begins to grow.
        float starts = 0;
    };
    std::vector<Cluster> clusters{};

    // Planting comes before GrowFrost, so a cluster's start is not missed. When nothing was
    // planted, GrowFrost has an empty list and does nothing.
    bool operator()(Seq& fx) {
        const float radius = RadiusOf(fx.aim);
        fx.BiasAt(fx.aim.g);
        if (fx.First()) {
            Splash(fx, radius);
            // Where elements meet on the ground, the frost comes from the second blow.
            if (!BladeLayer::RND01()) {
                PlantFrost(fx, radius);
            }
        }
        GrowFrost(fx);
        // The flat drops stand in for the spreading front that the 3D waves already show.
        if (!NmWaveB() && fx.t < kSpreads && fx.Every(0.09f)) {
            Spread(fx, radius);
        }
        if (BladeLayer::RND01() && fx.t < 0.3f && fx.Every(0.05f)) {
            WetTheWay(fx);
        }
        if (fx.Once(0.35f)) {
            fx.Impact(BANG, LIGHT, fx.aim.g, 0.5f * radius, "NM99_FROST");
            fx.Sound("nm_palm_contact", {.volume = 0.7f, .screen = false});
        }
        // The latest cluster starts just before 0.64 and is gone 2.3 seconds later, at about 2.94,
        // so none is cut off.
        return fx.t < 3.3f;
    }

private:
    static constexpr float kSpreads = 0.75f;

    // Plays the blow of water first, whichever way it looks. With waves in 3D two rings follow,
    // the smaller one 0.22 seconds later, and the flat ones are left out.
    static void Splash(Seq& fx, float radius) {
        ++ZARN_SkillBench::counts.Nm99Casts;
        fx.Sound("elem_thuy", {.priority = ZarnPrio::PlayerAction, .volume = 0.9f});
        fx.Impact(THUY, HEAVY, fx.aim.g, radius, "NM99_WET");
        if (NmWaveB()) {
            NmWaveRing(fx.aim, {.at = fx.aim.g, .radius = radius, .height = 0.09f});
            NmWaveRing(fx.aim,
                       {.at = fx.aim.g, .radius = 0.8f * radius, .height = 0.06f, .delay = 0.22f});
            return;
        }
        // Each further ring lies 0.01 higher, so that they do not share a plane, and is wider,
        // longer lived and fainter. The third ends at 1.19 times the radius with an alpha of 0.3.
        for (int ring = 0; ring < 3; ++ring) {
            fx.Ground(NK_WATER, {.at = Gd(fx.aim.g, 0.03f + 0.01f * ring),
                                 .life = 0.85f + 0.2f * ring,
                                 .size = Metres(0.15f * radius, (0.95f + 0.12f * ring) * radius),
                                 .color = {0.45f, 0.75f, 1, 0.62f - 0.16f * ring},
                                 .fin = 0.06f,
                                 .hold = 0.25f,
                                 .rot = 35.0f * ring});
        }
    }

    /// The nearer to the middle, the sooner.
    void PlantFrost(const Seq& fx, float radius) {
        constexpr int kClusters = 5;
        const float turned = kAnyAngle();
        for (int i = 0; i < kClusters; ++i) {
            // One roll decides both place and start: 0.5 of the radius starts at 0.375 seconds,
            // 0.85 at about 0.64.
            const float out = Roll(0.5f, 0.85f)();
            // Five directions 72 degrees apart, each up to 14 off, so neighbours keep at least 44
            // degrees between them.
            const Vec3 outward = Compass(turned + 72.0f * i + Roll(-14, 14)());
            clusters.push_back({.frost = {.at = fx.aim.g + outward * (out * radius),
                                          .size = Roll(0.42f, 0.6f)(),
                                          .stands = 1.6f},
                                .starts = 0.75f * out});
        }
    }

    void GrowFrost(Seq& fx) {
        // By reference, since Tick keeps the ice in the cluster. A copy would make new ice in each
        // frame.
        for (Cluster& cluster : clusters) {
            if (fx.t >= cluster.starts) {
                cluster.frost.Tick(fx, fx.t - cluster.starts);
            }
            if (fx.Once(cluster.starts)) {
                fx.Bill(NK_SPARK, {.at = Gd(cluster.frost.at, 0.3f),
                                   .life = 0.35f,
                                   .size = {0.05f, 0.14f},
                                   .color = {0.8f, 0.95f, 1, 0.6f},
                                   .fin = 0.05f});
            }
        }
    }

    static void Spread(Seq& fx, float radius) {
        // The front starts at 0.18 of the radius and reaches all of it at 0.75 seconds; at 0.375
        // it is at 0.59.
        const float out = radius * (0.18f + 0.82f * fx.t / kSpreads);
        for (int drop = 0; drop < 4; ++drop) {
            const Vec3 at = fx.aim.g + Compass(kAnyAngle()) * out;
            fx.Bill(NK_WATER, {.at = Gd(at, 0.18f),
                               .life = 0.4f,
                               .size = {0.07f, 0.17f},
                               .color = kSplash.WithAlpha(0.42f),
                               .fin = 0.12f,
                               .floor = 0.02f});
            // One glint for every four drops.
            if (drop == 0) {
                fx.Bill(NK_SPARK, {.at = Gd(at, 0.36f),
                                   .life = 0.32f,
                                   .size = {0.04f, 0.09f},
                                   .color = {0.75f, 0.9f, 1, 0.45f},
                                   .fin = 0.1f});
            }
        }
    }

    /// From the hero to the target.
    static void WetTheWay(Seq& fx) {
        // The caller stops at 0.3 seconds, so the share stays below 1 and the water does not run
        // past the target.
        const Vec3 at = fx.aim.Along(fx.t / 0.3f);
        ZARN_RndSurface::Water(at, 0.55f, 0.8f);
        // A slower timer inside the caller's 0.05 one, so the ground is wetted more often than a
        // mark is laid.
        if (fx.Every(0.1f)) {
            RndWetMark(at);
        }
        fx.Bill(NK_WATER, {.at = Gd(at, 0.14f),
                           .life = 0.35f,
                           .size = {0.06f, 0.16f},
                           .color = kSplash.WithAlpha(0.45f),
                           .fin = 0.1f,
                           .floor = 0.02f});
    }
};

}  // namespace

// Water makes ground wet, and ice and fire then act on what is wet, so the order of events decides
// what is seen. Elements other than these three leave the ground as it is.
void RndSurfaceEvent(WorldImpact::El element, Vec3 at, float radius) {
    constexpr float kWetness = 0.8f;
    if (element == THUY) {
        ZARN_RndSurface::Water(at, radius, kWetness);
    } else if (element == BANG) {
        Freeze(at, radius);
    } else if (element == HOA) {
        Heat(at, radius);
    }
}

// Each call gives a fresh step with no clusters, so casts do not share their frost.
EffectStep NmTuTuong() {
    return FrostLotus{};
}

}  // namespace Orvessa::Keepwright::Skills
