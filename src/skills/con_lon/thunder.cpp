// Three skills of thunder: a sword, three strikes and an aura. The storm has a file of its own.
#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "skills/con_lon/con_lon.hpp"
#include "skills/skill_bench.hpp"

namespace Orvessa::Keepwright::Skills {

// ---- A sword of lightning falls on the target

namespace {

constexpr ThunderSword kSword{.fall = {.from = 0.22f, .to = 0.4f},
                              .from = 4.2f,
                              .drop = 3.1f,
                              .width = 0.65f,
                              .color = {0.8f, 0.92f, 1, 0.6f}};
// Taken from the end of the fall, so the caster's sparks stop and the standing sword appears as
// the falling one lands; a change to the span moves them all.
constexpr float kHit = kSword.fall.to;
constexpr float kLeastCells = 1.2f;
constexpr Color kArcBlue{0.8f, 0.95f, 1, 0.9f};

void Spark(Seq& fx, Vec3 at, float life, float alpha) {
    fx.Bill(LK_ARC, {.at = at,
                     .life = life,
                     .size = {0.1f, 0.15f},
                     .color = kArcBlue.WithAlpha(alpha),
                     .fin = 0.05f,
                     .rot = kAnyAngle});
}

/// Strikes all around, one soon after the other.
void Aftershocks(Seq& fx, float radius) {
    // Each axis is rolled on its own, so the strikes fill a square rather than a circle, and a
    // corner lies about 1.2 radii out.
    constexpr Roll kAside{-0.85f, 0.85f};
    for (int i = 0; i < 5; ++i) {
        const Vec3 at = fx.aim.g + Vec3(kAside(), 0, kAside()) * radius;
        // Each strike is a sequence with its own clock, and it captures by value because the
        // loop's variables may be gone when it runs. They come at 0.04, 0.085, 0.13, 0.175 and
        // 0.22 s; the first, third and fifth crack the ground.
        ZARN_SkillBench::Play(fx.aim, [at, i, strikeAt = 0.04f + 0.045f * i](Seq& shock) {
            if (shock.Once(strikeAt)) {
                LkStrike(shock, at, 0.38f, i % 2 == 0 ? StrikeKind::Cracks : StrikeKind::Light);
            }
            // The call that strikes also ends the sequence, since the time is then no longer below
            // `strikeAt`.
            return shock.t < strikeAt;
        });
    }
}

// Called once, at the hit. The standing sword is fainter than the falling one, 0.45 against 0.6,
// and fades in over a quarter of its life.
void Plant(Seq& fx, float radius) {
    fx.Bill(LK_SWORD, {.at = fx.aim.g + kUp * 0.7f,
                       .life = 0.55f,
                       .size = {0.65f, 0.7f},
                       .color = {0.8f, 0.92f, 1, 0.45f},
                       .fin = 0.25f,
                       .hold = 0.3f});
    LkStrike(fx, fx.aim.g, 0.5f, StrikeKind::Cracks);
    Aftershocks(fx, radius);
    CrawlingArcs(fx, {.at = fx.aim.g,
                      .count = 6,
                      .life = {0.2f, 0.35f},
                      .width = {0.06f, 0.08f},
                      .length = {0.45f * radius, 0.65f * radius},
                      .stray = 15});
    fx.Kick(-kUp, 5, 0.25f);
    fx.Sound("cl_thunder_ground");
    Log::Info("[BENCH] CLK188 SET t={} frame={}", Format::Number(fx.t, "0.00"), Time::FrameCount());
}

}  // namespace

// Sparks rise around the caster until the sword lands at 0.4, and from 0.6 to 1.6 others linger
// above the target. One `radius` sizes the seal, the aftershocks and the arcs, so they grow
// together.
bool ClkCuongLoi(Seq& fx) {
    const float radius = fx.aim.Metres(kLeastCells);
    fx.BiasAt(fx.aim.Along(0.6f));
    if (fx.First()) {
        CallThunder(fx, {.life = 1.1f,
                         .size = {0.3f * radius, 0.38f * radius},
                         .spin = 60,
                         .glowLife = 0.45f,
                         .glow = {0.2f, 0.4f},
                         .volume = 0.7f});
    }
    if (fx.Every(0.06f, {.to = kHit})) {
        Spark(fx, fx.aim.from + kUp * Roll(0.5f, 1.5f)(), 0.08f, 0.9f);
    }
    DrawFalling(fx, kSword);
    if (fx.Once(kHit)) {
        Plant(fx, radius);
    }
    if (fx.Every(0.18f, {.from = 0.6f, .to = 1.6f})) {
        Spark(fx, Gd(fx.aim.g, Roll(0.5f, 1.4f)()), 0.1f, 0.8f);
    }
    return fx.t < 1.8f;
}

// ---- A charged seal on the target, and three strikes

namespace {

/// When the first strike comes.
constexpr NumberOption FirstStrike{"-zarncl190t0", 0.45f};

constexpr Color VIOLET{0.75f, 0.6f, 1};

// The seal's life counts from the start of the cast, so the strike time is added: it stays a
// second past the first strike, whatever the option says.
void Summon(Seq& fx, float radius, float strikeAt) {
    fx.Sound("cl_charge", {.priority = ZarnPrio::PlayerAction, .volume = 0.8f});
    fx.Ground(LK_BAGUA, {.at = Gd(fx.aim.g, 0.04f),
                         .life = strikeAt + 1,
                         .size = Metres(0.4f * radius, 0.95f * radius),
                         .color = VIOLET.WithAlpha(0.55f),
                         .fin = 0.2f,
                         .hold = 0.6f,
                         .spin = 90});
}

void Charge(Seq& fx, float radius) {
    fx.Stretch(LK_ARC, {.at = fx.aim.g + InBall() * (0.5f * radius) + kUp * 0.1f,
                        .life = 0.12f,
                        .size = {0.04f, 0.06f},
                        .color = {0.8f, 0.85f, 1, 0.7f},
                        .d = Compass(kAnyAngle()),
                        .len = 0.5f});
}

void Strike(Seq& fx, Vec3 at, bool isFirst) {
    LkStrike(fx, Gd(at, 0), isFirst ? 1.5f : 1.15f, StrikeKind::Cracks);
    fx.Kick(fx.aim.dir, isFirst ? 8 : 5, 0.16f);
    fx.Sound(isFirst ? "cl_ninth_thunder" : "cl_thunder", {.volume = isFirst ? 1 : 0.7f});
}

// Holds the points between calls. `ClkThienTe` returns a new object each time, so two casts don't
// share them.
class ThreeStrikes {
public:
    bool operator()(Seq& fx) {
        const float strikeAt = FirstStrike();
        const float radius = 0.8f * fx.aim.Metres(kLeastCells);
        fx.aim.Follow();
        fx.BiasAt(fx.aim.g);
        if (fx.First()) {
            // Drawn once, so that the spots stay put until their strikes come. The first is the
            // target's ground; the others lie 0.6 of the radius from it in random directions, and
            // may fall close together.
            pts_[0] = fx.aim.g;
            pts_[1] = fx.aim.g + Compass(kAnyAngle()) * (0.6f * radius);
            pts_[2] = fx.aim.g + Compass(kAnyAngle()) * (0.6f * radius);
            Summon(fx, radius, strikeAt);
        }
        if (fx.Every(0.06f, {.to = strikeAt})) {
            Charge(fx, radius);
        }
        // A first strike at 0.45 puts the others at 0.61 and 0.77. Only index 0 gives the impact
        // and the log line.
        for (const int n : fx.Due({.from = strikeAt, .every = 0.16f, .count = 3})) {
            Strike(fx, pts_[n], n == 0);
            if (n == 0) {
                Log::Info("[BENCH] CL190 SET t={}", Format::Number(fx.t, "0.00"));
                fx.Impact(LOI, HEAVY, fx.aim.g, radius, "CL190");
            }
        }
        return fx.t < strikeAt + 1.3f;
    }

private:
    Vec3 pts_[3]{};
};

}  // namespace

EffectStep ClkThienTe() {
    return ThreeStrikes{};
}

// ---- A charged aura follows the hero

namespace {

/// How long it lasts.
constexpr NumberOption Seconds{"-zarncl191sec", 6};

void Ignite(Seq& fx, Vec3 foot) {
    fx.Sound("cl_charge", {.priority = ZarnPrio::PlayerAction});
    fx.Bill(LK_STAR, {.at = foot + kUp * 0.9f,
                      .life = 0.3f,
                      .size = {0.2f, 0.5f},
                      .color = {0.9f, 0.9f, 1},
                      .fin = 0.03f});
    LkStrike(fx, foot, 0.8f, StrikeKind::Light);
}

// `around` is level, at right angles to `outward` and just as long, 0.5. Added to `kUp` it leans
// the arc about 27 degrees, and it sends the star sideways at 0.3 while it sinks.
void Crackle(Seq& fx, Vec3 foot, float fade) {
    const Vec3 outward = Compass(kAnyAngle()) * 0.5f;
    const Vec3 around = Cross(kUp, outward);
    fx.Stretch(LK_ARC, {.at = foot + outward + kUp * Roll(0.2f, 1.5f)(),
                        .life = 0.12f,
                        .size = {0.04f, 0.05f},
                        .color = {0.8f, 0.85f, 1, 0.8f * fade},
                        .d = Normalized(kUp + around),
                        .len = 0.35f});
    fx.Bill(CL_STAR, {.at = foot + outward * 1.3f + kUp * Roll(0.3f, 1.6f)(),
                      .life = 0.9f,
                      .size = {0.03f, 0.05f},
                      .color = {0.95f, 0.97f, 1, 0.8f * fade},
                      .fin = 0.2f,
                      .v = around * 0.6f - kUp * 0.2f});
}

}  // namespace

bool ClkDaoCot(Seq& fx) {
    constexpr float kFade = 0.4f;
    const float end = Seconds();
    // With an end at 6 s the fade is 1 until 5.6 and 0.5 at 5.8; it scales the opacity of the seal
    // and the crackle alike.
    const float fade = Clamp01((end - fx.t) / kFade);
    if (!fx.FollowHero()) {
        return false;
    }
    const Vec3 foot = fx.aim.from;
    if (fx.First()) {
        Ignite(fx, foot);
    }
    // The seal lives for this frame only and is drawn again under the hero's feet, so its turn
    // must come from the clock: 60 degrees a second, a full circle at 6 s.
    fx.Ground(LK_BAGUA, {.at = Gd(foot, 0.045f),
                         .life = kThisFrame,
                         .size = Metres(0.88f),
                         .color = VIOLET.WithAlpha(0.5f * fade),
                         .rot = 60 * fx.t});
    if (fade > 0.05f && fx.Every(0.09f)) {
        Crackle(fx, foot, fade);
    }
    return fx.t < end;
}

}  // namespace Orvessa::Keepwright::Skills
