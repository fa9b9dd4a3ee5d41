// Water splashes over a circle and wets the ground. Crystals of frost shoot up from it.
#include "heroes/blade/blade_layer.hpp"
#include "skills/layer/skill_bench.hpp"
#include "skills/nga_mi/cells.hpp"
#include "skills/nga_mi/effects.hpp"
#include "skills/nga_mi/frost_crystals.hpp"
#include "skills/nga_mi/ground_surface.hpp"
#include "skills/nga_mi/wave_ring.hpp"
#include "world3d/world_3d.hpp"
#include "world3d/world_react.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

constexpr Color kSplash{0.55f, 0.82f, 1, 0.44f};

// A cast without a size of its own counts as 1.8 cells. The floor applies after the change to
// metres, so at 0.5 m a cell those 1.8 cells give 0.9 m and the result is 1.3 m.
float RadiusOf(const Aim& aim) {
    constexpr float kUsualCells = 1.8f;
    constexpr float kLeast = 1.3f;  // metres
    const float cells = aim.cast.cells > 0 ? aim.cast.cells : kUsualCells;
    return std::max(cells * ZARN_World3D::Mpc(), kLeast);
}

// Holds the state of one cast. The clusters are planted in the first tick and then only ticked;
// with BladeLayer::RND01() on, the list stays empty and GrowFrost has nothing to do.
struct FrostLotus {
    struct Cluster {
        FrostCrystals frost;
        // Seconds after the start of the effect; the age of the frost counts from here.
        float starts = 0;
    };
    std::vector<Cluster> clusters{};

    // The first tick must plant before GrowFrost runs, since nothing is added to the list later.
    // Splash and the water impact come at once, while the ice impact waits until 0.35 s and covers
    // half the radius.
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
        // These drops stand in for the 3D waves, so they are left out when Splash has played
        // those.
        if (!NmWaveB() && fx.t < kSpreads && fx.Every(0.09f)) {
            Spread(fx, radius);
        }
        // Ends at 0.3 s, so that the way is wet before the ice impact at 0.35 s.
        if (BladeLayer::RND01() && fx.t < 0.3f && fx.Every(0.05f)) {
            WetTheWay(fx);
        }
        if (fx.Once(0.35f)) {
            fx.Impact(BANG, LIGHT, fx.aim.g, 0.5f * radius, "NM99_FROST");
            fx.Sound("nm_palm_contact", {.volume = 0.7f, .screen = false});
        }
        // Must outlast the slowest cluster: it starts at 0.75 * 0.85 = 0.64 s, stands for 1.6 s
        // and melts for 0.7 s, which ends at about 2.94 s. Longer times there need a later end
        // here.
        return fx.t < 3.3f;
    }

private:
    static constexpr float kSpreads = 0.75f;

    static void Splash(Seq& fx, float radius) {
        ++ZARN_SkillBench::counts.Nm99Casts;
        fx.Sound("elem_thuy", {.priority = ZarnPrio::PlayerAction, .volume = 0.9f});
        fx.Impact(THUY, HEAVY, fx.aim.g, radius, "NM99_WET");
        if (NmWaveB()) {
            NmWaveRing(fx.aim, {.at = fx.aim.g, .radius = radius, .height = 0.09f});
            NmWaveRing(fx.aim,
                       {.at = fx.aim.g, .radius = 0.8f * radius, .height = 0.06f, .delay = 0.22f});
            // The 3D waves replace the flat rings below.
            return;
        }
        // Each later ring lies 0.01 m higher, so that they don't share a plane, and it is wider,
        // fainter and longer lived: the last ends at 1.19 times the radius, with an alpha of 0.3
        // and a life of 1.25 s.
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
            const float out = Roll(0.5f, 0.85f)();
            // Five clusters at 72 degrees fill the circle. With up to 14 degrees of scatter either
            // way, neighbours stay at least 44 degrees apart.
            const Vec3 outward = Compass(turned + 72.0f * i + Roll(-14, 14)());
            clusters.push_back({.frost = {.at = fx.aim.g + outward * (out * radius),
                                          .size = Roll(0.42f, 0.6f)(),
                                          .stands = 1.6f},
                                .starts = 0.75f * out});
        }
    }

    void GrowFrost(Seq& fx) {
        for (Cluster& cluster : clusters) {
            if (fx.t >= cluster.starts) {
                // The result is not needed: a melted cluster stays in the list, and further ticks
                // only hide it again.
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
        // The ring of drops widens evenly from 0.18 of the radius to all of it at kSpreads;
        // halfway, at 0.375 s, it is at 0.59.
        const float out = radius * (0.18f + 0.82f * fx.t / kSpreads);
        for (int drop = 0; drop < 4; ++drop) {
            const Vec3 at = fx.aim.g + Compass(kAnyAngle()) * out;
            fx.Bill(NK_WATER, {.at = Gd(at, 0.18f),
                               .life = 0.4f,
                               .size = {0.07f, 0.17f},
                               .color = kSplash,
                               .fin = 0.12f,
                               .floor = 0.02f});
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
        // Runs from start to end of the aim in 0.3 s, so at 0.15 s the water is halfway.
        const Vec3 at = fx.aim.Along(fx.t / 0.3f);
        ZARN_RndSurface::Water(at, 0.55f, 0.8f);
        if (fx.Every(0.1f)) {
            RndWetMark(at);
        }
        fx.Bill(NK_WATER, {.at = Gd(at, 0.14f),
                           .life = 0.35f,
                           .size = {0.06f, 0.16f},
                           .color = kSplash,
                           .fin = 0.1f,
                           .floor = 0.02f});
    }
};

}  // namespace

EffectStep NmTuTuong() {
    // A new object for each cast, so casts that overlap don't share clusters.
    return FrostLotus{};
}

}  // namespace Orvessa::Keepwright::Skills
