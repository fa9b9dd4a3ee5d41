#include "skills/vo_dang/sword_rain.hpp"

#include "effects/ground/ground_hit.hpp"
#include "effects/weight/hit_stop.hpp"
#include "launch/option.hpp"
#include "skills/layer/skill_bench.hpp"
#include "skills/quads/atlas_sheet.hpp"
#include "skills/vo_dang/cells.hpp"
#include "skills/vo_dang/rain_sword.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// The length of the last sword, in metres.
constexpr NumberOption RainGiantSize{"-zarnvkgiant", 4.2f};

constexpr float kGiantLands = 2.12f;

struct SwordRain {
    RainLimits limits = RainLimits::Now();
    std::vector<RainSword> swords{};
    RainCounts counts{};
    float radiusM = 0;
    GiantSword giant{{.forms = {.from = 1.75f, .to = 2},
                      .drops = {.from = 2, .to = kGiantLands},
                      .dissolves = {.from = 2.55f, .to = 3},
                      .size = RainGiantSize(),
                      .height = 1.25f,
                      .sinks = 0.36f,
                      .glintsBelow = 0.4f,
                      .variant = 3}};

    bool operator()(Seq& fx) {
        fx.BiasAt(fx.aim.Along(0.3f));
        if (fx.First()) {
            Summon(fx);
        }
        if (fx.Once(0.8f)) {
            fx.Kick(-kUp, 2.5f, 0.25f);
            fx.Sound("vd_sword_fall", {.priority = ZarnPrio::PlayerAction, .volume = 0.9f});
        }
        if (!limits.isLight && fx.Every(0.09f, {.to = 1.2f})) {
            fx.Bill(VD_STAR, {.at = Gd(fx.aim.from, RainSword::kSkyHeight) + InBall() * 3.2f,
                              .life = 0.25f,
                              .size = {0.12f, 0.32f},
                              .color = {0.8f, 0.95f, 1, 0.7f},
                              .fin = 0.05f});
        }
        for (RainSword& sword : swords) {
            sword.Tick(fx, limits, counts);
        }
        giant.Tick(fx, fx.aim.g);
        if (fx.Once(kGiantLands)) {
            LandGiant(fx);
        }
        return fx.t < 3;
    }

private:
    static void Summon(Seq& fx) {
        fx.Sound("vd_taiji_on", {.priority = ZarnPrio::PlayerAction});
        fx.Ground(VD_TAIJI, {.at = Gd(fx.aim.from, 0.04f),
                             .life = 2.4f,
                             .size = {0.3f, 0.75f},
                             .color = {0.5f, 0.78f, 1, 0.4f},
                             .fin = 0.15f,
                             .hold = 1,
                             .spin = 70});
        fx.Ground(VD_BAGUA, {.at = Gd(fx.aim.from, 0.045f),
                             .life = 2.4f,
                             .size = {0.4f, 1.1f},
                             .color = {1, 0.92f, 0.65f, 0.35f},
                             .fin = 0.2f,
                             .hold = 1,
                             .spin = -45});
    }

    void LandGiant(Seq& fx) const {
        SwordBlast(fx, fx.aim.g, 1.15f);
        ZARN_GroundHit::Hit(Gd(fx.aim.g, 0), 1.1f);
        for (int i = 0; i < (limits.isLight ? 2 : 4); ++i) {
            ZARN_GroundHit::Hit(Gd(fx.aim.g + Compass(90.0f * i + 45) * 0.7f, 0), 0.55f);
        }
        fx.Ground(VD_TAIJI, {.at = Gd(fx.aim.g, 0.055f),
                             .life = 0.4f,
                             .size = {0.2f, 0.7f * radiusM / SZ()},
                             .color = {0.6f, 0.88f, 1, 0.65f},
                             .fin = 0.02f,
                             .spin = 220});
        if (!limits.isLight) {
            Puffs(fx, fx.aim.g, {0.2f, 0.6f}, 1.3f);
        }
        fx.Kick(-kUp, 9, 0.32f);
        ZARN_HitStop::Do(0.12f);
        fx.Sound("vd_sword_impact");
    }
};

struct FoundTarget {
    Vec3 at{0};
    Handle<Node> follow{};
};

/// The middle of the nearest ones, or the hero's own place.
Vec3 MiddleOf(std::span<const FoundTarget> found, Vec3 hero) {
    constexpr std::size_t kNearest = 6;
    const auto nearest = found.first(std::min(found.size(), kNearest));
    Vec3 sum(0);
    for (const FoundTarget& target : nearest) {
        sum += target.at;
    }
    return nearest.empty() ? hero : sum / static_cast<float>(nearest.size());
}

std::vector<RainSword> Arrange(std::span<const FoundTarget> found, Vec3 hero, float radiusM,
                               int count) {
    /// Scatters the targets over the disc. It shares no factor with the number of swords.
    constexpr int kStride = 7;
    std::vector<RainSword> swords;
    std::vector<int> places(count);
    for (int place = 0; place < count; ++place) {
        places[kStride * place % count] = place;
    }
    for (int i = 0; i < count; ++i) {
        const int place = places[i];
        RainSword& sword = swords.emplace_back(i, place, count);
        if (place < Count(found)) {
            sword.AimAt(found[place].at, found[place].follow, /*isTargeted=*/true);
        } else {
            const float angle = (RainSword::kGolden * place + 40) * kDegToRad;
            const float reach = radiusM * (0.35f + 0.075f * (place % 9));
            sword.AimAt(hero + Vec3(std::cos(angle), 0, std::sin(angle)) * reach, {},
                        /*isTargeted=*/false);
        }
    }
    return swords;
}

}  // namespace

bool VdVanKiemRain(Handle<ZARN_Char3D> hero, std::span<const FanTarget> targets, float radiusM) {
    if (!hero || !ZARN_SkillBench::On() || AtlasSheet::Of(VD_ATLAS) == nullptr) {
        return false;
    }
    std::optional<Aim> aim = Aim::Of({.hero = hero, .to2 = hero->GetNode()->Position()});
    if (!aim) {
        return false;
    }
    std::vector<FoundTarget> found;
    for (const FanTarget& target : targets) {
        if (const std::optional<Vec3> at = ZARN_World3D::To3D(target.to2)) {
            found.push_back({*at, target.follow});
        }
    }
    aim->g = Gd(MiddleOf(found, aim->from));
    ++ZARN_SkillBench::counts.DtvdCasts;
    SwordRain rain{.radiusM = radiusM};
    rain.swords = Arrange(found, aim->from, radiusM, rain.limits.swords);
    ZARN_SkillBench::Play(*aim, rain);
    return true;
}

}  // namespace Orvessa::Keepwright::Skills
