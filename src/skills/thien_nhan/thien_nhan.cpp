#include "skills/thien_nhan/thien_nhan.hpp"

#include "core/format.hpp"
#include "core/log.hpp"
#include "launch/option.hpp"
#include "skills/sects.hpp"
#include "skills/thien_nhan/fire_kit.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

// ---- The hero flicks three small fireballs, each on a curve of its own

/// When the first one sets out.
constexpr NumberOption ReleaseAt{"-zarntn151rel", 0.2f};

constexpr int kFlicks = 3;
constexpr float kFlight = 0.28f;

/// To the left, straight, to the right.
float SideOf(int flick) {
    return static_cast<float>(flick - 1);
}

void Fly(Seq& fx, int flick, float share) {
    const Vec3 hand = fx.aim.from + kUp * 1.15f + fx.aim.dir * 0.35f;
    const Vec3 bend = (hand + fx.aim.g) / 2.0f + kUp * 0.5f + fx.aim.side * (0.6f * SideOf(flick));
    const Vec3 at = Bez(hand, bend, fx.aim.g + kUp * 0.5f, share);
    fx.Bill(kFireballFilm.Film(), {.at = at,
                                   .life = 0.18f,
                                   .size = {0.1f, 0.14f},
                                   .color = {1, 0.8f, 0.7f, 0.95f},
                                   .rot = kAnyAngle});
    fx.Bill(Q_EMBER, {.at = at,
                      .life = 0.3f,
                      .size = {0.04f, 0.07f},
                      .color = {1, 0.6f, 0.4f, 0.8f},
                      .v = InBall() * 0.4f});
}

bool TnDanChi(Seq& fx) {
    const float releaseAt = ReleaseAt();
    fx.aim.Follow();
    fx.BiasAt(fx.aim.Along(0.5f));
    for (int flick = 0; flick < kFlicks; ++flick) {
        const float began = releaseAt + 0.12f * flick;
        if (fx.Every(0.02f, {.from = began, .to = began + kFlight})) {
            Fly(fx, flick, (fx.t - began) / kFlight);
        }
        if (fx.Once(began + kFlight)) {
            TnkBurst(fx, fx.aim.g + fx.aim.side * (0.15f * SideOf(flick)), /*radius=*/0.45f,
                     /*power=*/0.6f);
            fx.Kick(fx.aim.dir, 2.5f, 0.08f);
            fx.Sound("tn_meteor_impact", {.volume = 0.45f});
        }
    }
    return fx.t < releaseAt + 1.3f;
}

// ---- Two crescents of fire sweep around the hero, and leave a ring of flames

/// When the sweep strikes.
constexpr NumberOption HitAt{"-zarntn146hit", 0.45f};

void Sweep(Seq& fx, float radius, float share) {
    const float turned = 300 * share - 150;
    for (const float half : {0.0f, 180.0f}) {
        const Vec3 outward = AngleAxis(turned + half, kUp) * fx.aim.dir;
        fx.Bill(Q_CRESC, {.at = fx.aim.from + outward * (0.55f * radius) + kUp * 0.8f,
                          .life = 0.18f,
                          .size = Metres(0.5f, 0.65f),
                          .color = {1, 0.72f, 0.45f, 0.95f},
                          .alpha = true,
                          .fin = 0.1f,
                          .rot = ScreenAng(outward)});
    }
}

void Ignite(Seq& fx, Vec3 middle, float radius) {
    Log::Info("[BENCH] TN146 QUET t={}", Format::Number(fx.t, "0.00"));
    fx.Ground(Q_SEAL, {.at = Gd(fx.aim.from, 0.045f),
                       .life = 1.2f,
                       .size = Metres(0.4f * radius, radius),
                       .color = {1, 0.6f, 0.5f, 0.6f},
                       .fin = 0.05f,
                       .hold = 0.4f,
                       .spin = 60});
    TnkBurst(fx, middle, 0.9f * radius, /*power=*/1.1f);
    FireRing(fx, fx.aim.from, radius, /*count=*/10,
             {.grown = {0.6f, 0.9f}, .life = {0.8f, 1.2f}, .alpha = 0.95f});
    fx.Kick(fx.aim.dir, 7, 0.2f);
    fx.Impact(HOA, HEAVY, middle, radius, "TN146");
    fx.Sound("tn_meteor_impact", {.volume = 0.85f});
}

bool TnLietHoa(Seq& fx) {
    constexpr float kSweepsFor = 0.35f;
    const float hitAt = HitAt();
    const float sweepsFrom = hitAt - 0.2f;
    const float radius = 0.85f * fx.aim.Metres(/*leastCells=*/1.4f);
    fx.aim.Follow();
    const Vec3 middle = fx.aim.from + fx.aim.dir * (0.35f * radius);
    fx.BiasAt(middle);
    if (fx.First()) {
        fx.Sound("tn_meteor_warn", {.priority = ZarnPrio::PlayerAction, .volume = 0.6f});
        fx.Bill(Q_CLOUD, {.at = Gd(middle, 2.6f),
                          .life = 1.6f,
                          .size = Metres(0.6f * radius, 1.1f * radius),
                          .color = {1, 0.6f, 0.55f, 0.55f},
                          .alpha = true,
                          .fin = 0.2f,
                          .hold = 0.6f,
                          .spin = 40});
    }
    if (fx.Every(0.03f, {.from = sweepsFrom, .to = sweepsFrom + kSweepsFor})) {
        Sweep(fx, radius, (fx.t - sweepsFrom) / kSweepsFor);
    }
    if (fx.Once(hitAt)) {
        Ignite(fx, middle, radius);
    }
    if (fx.Every(0.08f, {.from = hitAt, .to = hitAt + 1})) {
        TnkFlames(fx, fx.aim.from, radius, /*count=*/2);
    }
    return fx.t < hitAt + 1.4f;
}

}  // namespace

SectSkills ThienNhanSkills() {
    return {
        {"SKILL_TN_143", {&TNK_ATLAS, &SkillCounts::TnkCasts, TnTanDuong()}, {.seconds = 1.2f}},
        {"SKILL_TN_146",
         {&TNK_ATLAS, &SkillCounts::TnkCasts, TnLietHoa},
         {.seconds = 1.4f, .size = ByRadius(1.6f)}},
        {"SKILL_TN_148",
         {&TB_ATLAS, &SkillCounts::TbCasts, TnBell(), TickGroup::Bell},
         {.route = Route::Special}},
        {"SKILL_TN_149",
         {&TNK_ATLAS, &SkillCounts::TnkCasts, TnVanLong()},
         {.seconds = 2.4f, .push = Push::Long, .size = ByRadius(1.8f)}},
        {"SKILL_TN_151", {&TNK_ATLAS, &SkillCounts::TnkCasts, TnDanChi}, {.seconds = 1.1f}},
        {"SKILL_TN_153", {&TN2_ATLAS, &SkillCounts::TnLavaCasts, TnLavaSplit}, {.seconds = 3.4f}},
        {"SKILL_TN_154",
         {&TNK_ATLAS, &SkillCounts::TnkCasts, TnLeMa()},
         {.seconds = 1.6f, .size = ByRadius(1.8f)}},
        {"SKILL_TN_156",
         {&TN_ATLAS, &SkillCounts::TnCasts, TnMeteor(), TickGroup::Meteor},
         {.seconds = 4, .push = Push::Long}},
    };
}

}  // namespace Orvessa::Keepwright::Skills
