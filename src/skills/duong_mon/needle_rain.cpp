// A stream of needles, and poison lotuses that open where they strike.
#include "services/resources/res.hpp"
#include "skills/duong_mon/duong_mon.hpp"
#include "skills/skill_bench.hpp"
#include "skills/toolkit/prop.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

// The small lotuses and the needles share this window, and its end also sets off the last lotus,
// so moving the end moves the finale with it.
constexpr Span kStream{.from = 0.22f, .to = 1.15f};

// The material is built on the first call and the same one is handed out from then on. If the
// shader doesn't load, the empty reference is kept just the same, and no later call tries again.
const Ref<Material>& Petals() {
    static const Ref<Material> dmLotusMat = [] {
        Ref<Material> material;
        if (const auto glass = ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_W3DGlassBell")) {
            material = std::make_shared<Material>(glass, "BENCH_DM_LOTUS");
            material->SetMainTexture(ZARN_Res::Load<Texture>("ZARN_BENCH/DM_LOTUS/DM_PETAL"));
            material->SetFloat("_Body", 0.3f);
        }
        return material;
    }();
    return dmLotusMat;
}

// One blossom, played as an effect of its own, so the clock it reads starts when it opens and not
// when the skill was cast.
struct Lotus {
    Vec3 at{0};
    float size = 1;
    SkA flower{};

    bool operator()(Seq& fx) {
        constexpr float kLife = 1.45f;
        if (fx.First()) {
            flower = MakeSk(fx, "DM_LOTUS", Petals());
            if (flower) {
                flower.GetNode()->SetLocalPose(at, Euler(0, kAnyAngle(), 0), Vec3(0.42f * size));
            }
        }
        // Without a model there is nothing to animate, so the effect ends in its first frame.
        if (!flower) {
            return false;
        }
        // Stays at 1 until 1.0 s, then falls to 0 at 1.45 s; at 1.225 s it is 0.5.
        const float left = Clamp01((kLife - fx.t) / 0.45f);
        flower.Play("BLOOM", 1.45f * fx.t);
        flower.Fade(left);
        // The flower rises from 0.06 to 0.18 in the first 0.7 s. While it fades it sinks by 0.15,
        // so it ends at 0.03.
        flower.GetNode()->SetPosition(
            Gd(at, 0.06f + 0.12f * Clamp01(fx.t / 0.7f) - 0.15f * (1 - left)));
        return fx.t < kLife;
    }
};

// The ring and the petals belong to the caller's effect, while the flower is started separately
// with the same aim. The size scales all three.
void DmLotus(Seq& fx, Vec3 at, float size) {
    fx.Ground(DL_RING, {.at = Gd(at),
                        .life = 0.5f,
                        .size = {0.2f * size, 0.8f * size},
                        .color = kWhite.WithAlpha(0.55f),
                        .fin = 0.05f});
    fx.Bill(DL_PETALS, {.at = at + kUp * (0.45f * size),
                        .life = 1.2f,
                        .size = {0.35f * size, 0.5f * size},
                        .color = kWhite.WithAlpha(0.45f),
                        .fin = 0.1f,
                        .hold = 0.4f,
                        .spin = 25,
                        .v = -kUp * 0.25f});
    ZARN_SkillBench::Play(fx.aim, Lotus{.at = at, .size = size});
}

/// From both hands in turn.
void Shoot(Seq& fx, int number) {
    const Vec3 hand = fx.aim.from + kUp * 1.05f + fx.aim.dir * 0.35f +
                      fx.aim.side * (number % 2 == 0 ? 0.12f : -0.12f);
    // The needles strike at random in a box around the target, 1.5 wide, 1.1 deep and from 0.15 to
    // 1 high.
    const Vec3 hit = fx.aim.g + fx.aim.side * Roll(-0.75f, 0.75f)() +
                     fx.aim.dir * Roll(-0.5f, 0.6f)() + kUp * Roll(0.15f, 1)();
    // The lower bound keeps the division below from being one by zero when hand and hit coincide.
    const float way = std::max(Distance(hand, hit), 0.01f);
    const Vec3 direction = (hit - hand) / way;
    const float speed = Roll(16, 22)();
    // The life is the distance over the speed, so the needle vanishes where it strikes: 4.4 units
    // at speed 22 take 0.2 s.
    fx.Stretch(number % 3 == 0 ? DT_NEEDLE : DT_ARROW, {.at = hand,
                                                        .life = way / speed,
                                                        .size = 0.035f,
                                                        .color = {0.55f, 0.95f, 0.45f, 0.85f},
                                                        .alpha = true,
                                                        .fin = 0.01f,
                                                        .hold = 0.95f,
                                                        .v = direction * speed,
                                                        .d = direction,
                                                        .len = Roll(0.35f, 0.6f)()});
    // Spark and splash are rolled apart, so a needle may bring both, one or neither; about 57 in
    // 100 bring neither.
    if (Random::Shared().Chance(0.35f)) {
        fx.Bill(DT_SPARK, {.at = hit,
                           .life = 0.18f,
                           .size = {0.05f, 0.12f},
                           .color = {0.7f, 1, 0.55f, 0.8f},
                           .alpha = true,
                           .fin = 0.02f,
                           .rot = kAnyAngle});
    }
    if (Random::Shared().Chance(0.12f)) {
        fx.Bill(DT_SPLASH, {.at = hit,
                            .life = 0.3f,
                            .size = {0.08f, 0.2f},
                            .color = kWhite.WithAlpha(0.75f),
                            .alpha = true,
                            .fin = 0.04f});
    }
}

void LastLotus(Seq& fx) {
    fx.Bill(DT_MIST, {.at = Gd(fx.aim.g, 0.4f),
                      .life = 1.6f,
                      .size = {0.4f, 0.75f},
                      .color = kWhite.WithAlpha(0.25f),
                      .alpha = true,
                      .fin = 0.1f,
                      .hold = 0.6f});
    DmLotus(fx, fx.aim.g, 1.25f);
    DmBurst(fx, fx.aim.g, {.size = 1.3f, .force = HEAVY, .source = "DM66"});
    fx.Kick(-kUp, 4, 0.2f);
}

}  // namespace

bool DmBaoVu(Seq& fx) {
    constexpr float kNeedlesASecond = 70;
    fx.BiasAt(fx.aim.g);
    if (fx.First()) {
        fx.Sound("dm_needle_rain", {.at = fx.aim.from});
    }
    // On a fast display not in each frame, for it takes two needles at least.
    if (fx.Every(kRedrawn, kStream)) {
        // The number follows the time passed, which keeps the stream equally dense at different
        // frame rates: 0.04 s gives 2.8, rounded to 3. A step of 0.02 s gives 1, raised to 2.
        const int needles = std::max(2, RoundToInt((fx.t - fx.t0) * kNeedlesASecond));
        for (int i = 0; i < needles; ++i) {
            Shoot(fx, i);
        }
    }
    if (fx.Every(0.22f, kStream)) {
        // Rolled once and kept, so that the lotus and its burst share one place.
        const Vec3 at =
            fx.aim.g + fx.aim.side * Roll(-0.6f, 0.6f)() + fx.aim.dir * Roll(-0.4f, 0.5f)();
        fx.Kick(fx.aim.dir, 1.5f, 0.06f);
        DmLotus(fx, at, Roll(0.55f, 0.8f)());
        DmBurst(fx, at, {.size = 0.6f, .force = LIGHT, .source = "DM66"});
    }
    if (fx.Once(kStream.to)) {
        LastLotus(fx);
    }
    // The last flower opens at 1.15 s and is gone at 2.6 s, and the mist around it at 2.75 s, so
    // both end before the skill does.
    return fx.t < 2.8f;
}

}  // namespace Orvessa::Keepwright::Skills
