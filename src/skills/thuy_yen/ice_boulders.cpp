// Five boulders of ice fall onto an area, one after another, and burst.
#include "skills/thuy_yen/thuy_yen.hpp"
#include "skills/toolkit/mesh_actor.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

// Landings fall at 0.35, 0.5, 0.65, 0.8 and 0.95 seconds. A fall takes 0.3 seconds, twice the gap
// between landings, so from 0.2 to 0.8 two boulders are in the air together.
constexpr Series kLandings{.from = 0.35f, .every = 0.15f, .count = 5};
constexpr float kFallSeconds = 0.3f;
constexpr IceColors kBlueIce{.foot = {0.22f, 0.45f, 0.72f},
                             .middle = {0.55f, 0.82f, 0.98f},
                             .tip = {0.96f, 0.98f, 1},
                             .middleAt = 0.55f,
                             .tipAt = 0.85f,
                             .isGrained = true};

/// A lump with flat facets, always the same for a seed.
MeshDef EnsureIce(const std::string& name, float stretch, int seed) {
    Random random(seed);
    const Vec3 sides(0.5f, 0.5f * stretch, 0.5f);
    Facets ice{.corners = CutBall(random, 6, {0.78f, 1.18f}, [=](Vec3 outward, float lump) {
                   // The wobble depends on the direction and the seed alone, not on the generator,
                   // so corners that share a direction get the same one. It stays between 0.78 and
                   // 1.22.
                   const float wobble =
                       1 + 0.22f * std::sin(5 * outward.x + seed) * std::cos(4 * outward.z + 1);
                   return outward * sides * (lump * wobble);
               })};
    // Three corners in a row make one facet, so their number must be a multiple of three, or the
    // last round would read past the end.
    for (std::size_t corner = 0; corner < ice.corners.size(); corner += 3) {
        const Vec3 middle =
            (ice.corners[corner] + ice.corners[corner + 1] + ice.corners[corner + 2]) / 3.0f;
        // The three corners of a facet get the same pair, so the facet has one shade. The second
        // value is the height of its middle: with sides.y at 0.425, a height of 0 gives 0.5 and
        // 0.425 gives 1, and anything further out is clamped.
        ice.uvs.insert(ice.uvs.end(), 3,
                       {random.Value(), Clamp01(middle.y / sides.y * 0.5f + 0.5f)});
    }
    return MakeIceDef(name, std::move(ice), kBlueIce);
}

const MeshDef& Chunk() {
    // Built on the first call and kept, so later boulders reuse the mesh and the returned
    // reference stays valid.
    static const MeshDef chunk = EnsureIce("TY_ICECHUNK", 0.85f, 7);
    return chunk;
}

const MeshDef& Shard() {
    static const MeshDef shard = EnsureIce("TY_ICESHARD", 1.6f, 13);
    return shard;
}

/// A splinter that flies off, slides over the ground and dissolves.
struct Splinter {
    MA ice{};
    Vec3 from{0};
    Vec3 speed{0};
    Vec3 spin{0};  ///< degrees a second
    float size = 0;

    // Works out the whole pose from the age alone and keeps nothing between calls, so the path
    // doesn't depend on the frame rate.
    void Place(float age) const {
        constexpr float kLife = 1.05f;
        constexpr float kHalfGravity = 4.9f;
        constexpr float kLowest = 0.04f;
        if (age > kLife) {
            ice.Hide();
            return;
        }
        // With an upward speed of 2 from a height of 0.25, the height at 0.5 seconds is 0.25 + 1 -
        // 1.225 = 0.025, which is then held at kLowest. The sideways part goes on growing, and
        // that makes the splinter slide.
        const Vec3 at = from + speed * age - kUp * (kHalfGravity * age * age);
        ice.Place({.at = Gd(at, std::max(at.y, kLowest)), .size = size, .rot = Euler(spin * age)});
        // Fading runs from 0.6 to 1 second and dissolving from 0.7 to 1, so both are complete
        // before kLife hides the mesh.
        ice.Fade(1 - Clamp01((age - 0.6f) / 0.4f));
        ice.Set("_Dis", Clamp01((age - 0.7f) / 0.3f));
    }
};

struct Boulder {
    Vec3 land{0};
    MA ice{};
};

struct IceBoulders {
    // Filled by Begin in the first frame, in the order of landing. Fall and Land look boulders up
    // by that number, so there must be kLandings.count of them.
    std::vector<Boulder> boulders{};

    bool operator()(Seq& fx) {
        const float radius = fx.aim.Metres(1);
        fx.BiasAt(fx.aim.g);
        if (fx.First()) {
            Begin(fx, radius);
        }
        for (int i = 0; i < kLandings.count; ++i) {
            const float lands = kLandings.from + kLandings.every * i;
            // Runs from 0 at the start of a fall to 1 at the landing. The third boulder lands at
            // 0.65, so at 0.5 it has fallen half of its way. At 1 Fall stops, and Land takes over
            // through the same kLandings.
            const float fallen = (fx.t - lands) / kFallSeconds + 1;
            if (fallen >= 0 && fallen < 1) {
                Fall(fx, i, fallen);
            }
        }
        for (const int i : fx.Due(kLandings)) {
            Land(fx, i);
        }
        if (fx.Every(0.1f, {.from = 0.9f, .to = 2.2f})) {
            fx.Bill(kOnePetal, {.at = fx.aim.g + InBall() * (0.7f * radius) + kUp * 0.6f,
                                .life = 1,
                                .size = {0.06f, 0.12f},
                                .color = kPetal.WithAlpha(0.5f),
                                .alpha = true,
                                .fin = 0.2f,
                                .v = kUp * 0.3f});
        }
        return fx.t < 2.6f;
    }

private:
    /// The first is the largest, and falls in the middle.
    void Begin(Seq& fx, float radius) {
        boulders.push_back({.land = fx.aim.g});
        for (int i = 1; i < kLandings.count; ++i) {
            // The other four lie about 90 degrees apart, each up to 25 degrees off, so they spread
            // to all sides of the middle and can't bunch up.
            const float angle = 90.0f * i + Roll(-25, 25)();
            boulders.push_back(
                {.land = fx.aim.g + Compass(angle) * (Roll(0.45f, 0.8f)() * radius)});
        }
        fx.Ground(YD_CRATER, {.at = fx.aim.g,
                              .life = 1.5f,
                              .size = Metres(0.6f * radius, 0.7f * radius),
                              .color = {0.7f, 0.88f, 1, 0.18f},
                              .alpha = true,
                              .fin = 0.3f,
                              .hold = 0.5f});
        fx.Sound("ty_boulder_fall",
                 {.priority = ZarnPrio::PlayerAction, .volume = 0.9f, .screen = false});
    }

    void Fall(Seq& fx, int number, float fallen) {
        // All boulders share this slanted direction, so their paths are parallel.
        static const Vec3 kDown = glm::normalize(Vec3(0.45f, -1, 0.25f));
        Boulder& boulder = boulders.at(number);
        // The mesh is made in the first frame of the fall, not in Begin, so no boulder hangs in
        // the air before its turn.
        if (!boulder.ice) {
            boulder.ice = MakeIce(fx, Chunk());
        }
        // The boulder starts 4.5 back along its path and covers that at an even speed, to end 0.2
        // above its landing point.
        const Vec3 at = boulder.land - kDown * (4.5f * (1 - fallen)) + kUp * 0.2f;
        boulder.ice.Place({.at = at,
                           .size = number == 0 ? 0.95f : 0.65f,
                           .rot = Euler(70.0f * number + 420 * fallen,
                                        40.0f * number + 260 * fallen, 140 * fallen)});
        // The mesh has to be placed in each frame, so this check comes after that. Only the trail
        // below is thinned out.
        if (!fx.Every(0.02f)) {
            return;
        }
        fx.Bill(kOnePetal, {.at = at + InBall() * 0.08f,
                            .life = 0.45f,
                            .size = {0.03f, 0.06f},
                            .color = {0.85f, 0.95f, 1, 0.7f},
                            .alpha = true,
                            .fin = 0.05f,
                            .v = InBall() * 0.3f - kDown * 0.8f});
        fx.Bill(YD_VORTEX, {.at = at - kDown * 0.25f,
                            .life = 0.35f,
                            .size = {0.06f, 0.14f},
                            .color = {0.8f, 0.92f, 1, 0.25f},
                            .alpha = true,
                            .fin = 0.1f});
    }

    void Land(Seq& fx, int number) {
        const bool isMain = number == 0;
        const Vec3 at = boulders.at(number).land;
        // The whole boulder goes in the same frame in which its shards appear, so the two are not
        // seen together.
        boulders.at(number).ice.Hide();
        ThrowShards(fx, at, isMain);
        fx.Bill(YD_VORTEX, {.at = at + kUp * 0.3f,
                            .life = 0.9f,
                            .size = {0.12f, 0.32f},
                            .color = {0.82f, 0.93f, 1, 0.45f},
                            .alpha = true,
                            .fin = 0.05f,
                            .v = kUp * 0.4f});
        Freeze(fx, at, {.size = {0.18f, isMain ? 0.42f : 0.3f}, .life = 2.2f, .alpha = 0.38f});
        TyBurst(fx, at + kUp * 0.45f, isMain ? 0.6f : 0.42f);
        for (int splinter = 0; splinter < 8; ++splinter) {
            constexpr Roll kAside{-1.6f, 1.6f};
            fx.Bill(YD_SPLINT, {.at = at + kUp * 0.3f,
                                .life = 0.7f,
                                .size = {0.04f, 0.08f},
                                .color = {0.8f, 0.95f, 1, 0.85f},
                                .fin = 0.05f,
                                .spin = 400,
                                .v = {kAside(), Roll(1.5f, 3)(), kAside()},
                                .grav = true});
        }
        fx.Impact(BANG, isMain ? HEAVY : MEDIUM, at, 0.6f, "TY123");
        fx.Sound("ty_ice_shatter", {.volume = isMain ? 0.9f : 0.6f});
        fx.Kick(-kUp, isMain ? 4 : 2, 0.12f);
    }

    static void ThrowShards(Seq& fx, Vec3 at, bool isMain) {
        constexpr Roll kTumble{-600, 600};
        std::vector<Splinter> splinters;
        for (int i = 0; i < (isMain ? 8 : 5); ++i) {
            splinters.push_back(
                {.ice = MakeIce(fx, Shard()),
                 .from = at + kUp * 0.25f,
                 .speed = Compass(kAnyAngle()) * Roll(1.2f, 2.6f)() + kUp * Roll(1.8f, 3.4f)(),
                 .spin = {kTumble(), kTumble(), kTumble()},
                 .size = Roll(0.14f, 0.26f)() * (isMain ? 1.2f : 1)});
        }
        // The step runs after this method has returned, so it owns the splinters and the time of
        // their birth instead of referring to locals. Each landing adds its own step: splinters of
        // a boulder that landed at 0.5 have an age of 0.3 at 0.8.
        fx.AfterStep([splinters = std::move(splinters), bornAt = fx.t](const Seq& running) {
            for (const Splinter& splinter : splinters) {
                splinter.Place(running.t - bornAt);
            }
        });
    }
};

}  // namespace

// Hands out a new object with an empty list of boulders, which stays with the step from frame to
// frame.
EffectStep TyMucDa() {
    return IceBoulders{};
}

}  // namespace Orvessa::Keepwright::Skills
