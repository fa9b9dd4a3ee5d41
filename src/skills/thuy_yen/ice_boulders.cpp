// Five boulders of ice fall onto an area, one after another, and burst.
#include <map>

#include "engine/render/assets/primitives.hpp"
#include "skills/thuy_yen/thuy_yen.hpp"
#include "skills/toolkit/mesh_actor.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

constexpr Series kLandings{.from = 0.35f, .every = 0.15f, .count = 5};
constexpr float kFallSeconds = 0.3f;
constexpr IceColors kBlueIce{
    .foot = {0.22f, 0.45f, 0.72f}, .middle = {0.55f, 0.82f, 0.98f}, .tip = {0.96f, 0.98f, 1}};

/// A ball with large, uneven facets, always the same for a seed.
MeshDef EnsureIce(const std::string& name, float stretch, int seed) {
    constexpr float kCorners = 2;  // on a radius
    Random random(seed);
    std::map<std::array<int, 3>, Vec3> cornerAt;
    const auto snapped = [&](Vec3 point) {
        const Vec3 out = Normalized(point) * kCorners;
        const std::array cell{RoundToInt(out.x), RoundToInt(out.y), RoundToInt(out.z)};
        const auto [corner, isNew] = cornerAt.try_emplace(cell);
        if (isNew) {
            const Vec3 way = Normalized(Vec3(cell[0], cell[1], cell[2]));
            const float wobble = 1 + 0.22f * std::sin(5 * way.x + seed) * std::cos(4 * way.z + 1);
            corner->second =
                way * Vec3(1, stretch, 1) * (0.5f * wobble * random.Range(0.78f, 1.18f));
        }
        return corner->second;
    };
    std::vector<Vec3> corners;
    const MeshData& ball = Primitives::Sphere()->Data();
    for (std::size_t i = 0; i + 2 < ball.indices.size(); i += 3) {
        const auto corner = [&](std::size_t place) {
            return snapped(ball.positions.at(ball.indices.at(i + place)));
        };
        const Vec3 facet[] = {corner(0), corner(1), corner(2)};
        if (facet[0] != facet[1] && facet[1] != facet[2] && facet[2] != facet[0]) {
            corners.insert(corners.end(), std::begin(facet), std::end(facet));
        }
    }
    return MakeIceDef(name, corners, kBlueIce);
}

const MeshDef& Chunk() {
    static const MeshDef chunk = EnsureIce("TY_ICECHUNK", 0.85f, 7);
    return chunk;
}

const MeshDef& Shard() {
    static const MeshDef shard = EnsureIce("TY_ICESHARD", 1.6f, 13);
    return shard;
}

struct Boulder {
    Vec3 land{0};
    MA ice{};
};

struct IceBoulders {
    std::vector<Boulder> boulders{};

    bool operator()(Seq& fx) {
        const float radius = fx.aim.Metres(1);
        fx.BiasAt(fx.aim.g);
        if (fx.First()) {
            Begin(fx, radius);
        }
        for (int i = 0; i < kLandings.count; ++i) {
            const float lands = kLandings.from + kLandings.every * i;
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
        static const Vec3 kDown = glm::normalize(Vec3(0.45f, -1, 0.25f));
        Boulder& boulder = boulders.at(number);
        if (!boulder.ice) {
            boulder.ice = MakeIce(fx, Chunk());
        }
        const Vec3 at = boulder.land - kDown * (4.5f * (1 - fallen)) + kUp * 0.2f;
        boulder.ice.Place({.at = at,
                           .size = number == 0 ? 0.95f : 0.65f,
                           .rot = Euler(70.0f * number + 420 * fallen,
                                        40.0f * number + 260 * fallen, 140 * fallen)});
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
        std::vector<Rock> shards;
        for (int i = 0; i < (isMain ? 8 : 5); ++i) {
            shards.push_back(
                {.a = MakeIce(fx, Shard()),
                 .p = at + kUp * 0.25f,
                 .v = Compass(kAnyAngle()) * Roll(1.2f, 2.6f)() + kUp * Roll(1.8f, 3.4f)(),
                 .w = {kTumble(), kTumble(), kTumble()},
                 .sz = Roll(0.14f, 0.26f)() * (isMain ? 1.2f : 1),
                 .life = 1.05f});
        }
        ThrowRocks(fx, std::move(shards));
    }
};

}  // namespace

EffectStep TyMucDa() {
    return IceBoulders{};
}

}  // namespace Orvessa::Keepwright::Skills
