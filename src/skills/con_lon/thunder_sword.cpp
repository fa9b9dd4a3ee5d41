/*
 * Plays a single sword of lightning: a cloud gathers, the sword falls on the target, and five
 * smaller strikes follow around it. The effect function is called again and again and picks its
 * steps by the time in fx, with kSword setting both the fall and the moment of landing. Plant then
 * starts the aftershocks as separate little effects, which keep their own time and need nothing
 * more from the one that started them.
 */
#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "skills/con_lon/cells.hpp"
#include "skills/con_lon/effects.hpp"
#include "skills/con_lon/lightning.hpp"
#include "skills/layer/skill_bench.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

constexpr ThunderSword kSword{.fall = {.from = 0.22f, .to = 0.4f},
                              .from = 4.2f,
                              .drop = 3.1f,
                              .width = 0.65f,
                              .color = {0.8f, 0.92f, 1, 0.6f}};
// Taken from kSword, so that the first sparks stop and Plant sets in just when the fall ends, at
// 0.4 s.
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
    constexpr Roll kAside{-0.85f, 0.85f};
    for (int i = 0; i < 5; ++i) {
        const Vec3 at = fx.aim.g + Vec3(kAside(), 0, kAside()) * radius;
        // Each strike is an effect with its own clock, waiting 0.04, 0.085, 0.13, 0.175 or 0.22 s
        // for i from 0 to 4. The lambda must hold place, number and time by value, since it still
        // runs after this loop is over.
        ZARN_SkillBench::Play(fx.aim, [at, i, strikeAt = 0.04f + 0.045f * i](Seq& shock) {
            if (shock.Once(strikeAt)) {
                LkStrike(shock, at, 0.38f, i % 2 == 0 ? StrikeKind::Cracks : StrikeKind::Light);
            }
            // Turns false on the first call at or past strikeAt, and the strike above has been
            // made by then.
            return shock.t < strikeAt;
        });
    }
}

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
    // Until the hit the sparks rise where the aim begins; the later ones, from 0.6 s on, hang over
    // the target instead.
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

}  // namespace Orvessa::Keepwright::Skills
