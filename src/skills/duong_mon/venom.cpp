/*
 * Plays the poison hits that the sect's skills share, and a plain hit for skills without a
 * signature of their own. A burst is vapour, flung chips and a reported impact at one place, all
 * scaled by one size. Flights and splashes are drawn from the aim of the running effect and keep
 * no state, so the caller decides when they happen and must ask for a flight in each frame. The
 * plain hit runs as its own effect, which waits for the cast to be nearly over and then uses the
 * same burst.
 */
#include "skills/duong_mon/venom.hpp"

#include "skills/duong_mon/duong_mon.hpp"
#include "skills/signatures.hpp"
#include "skills/skill_bench.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

void DrawVapour(Seq& fx, Vec3 at, float size) {
    fx.Bill(DL_SMOKE, {.at = Gd(at, 0.35f * size),
                       .life = 2.2f,
                       .size = {0.3f * size, 0.8f * size},
                       .color = {0.8f, 1, 0.75f, 0.28f},
                       .alpha = true,
                       .hold = 0.4f,
                       .v = kUp * 0.3f});
    for (int i = 0; i < 3; ++i) {
        // Multiplied by the size below, height included, so a small burst keeps its smoke close to
        // the ground.
        const Vec3 aside(Roll(-0.2f, 0.2f)(), 0.25f, Roll(-0.2f, 0.2f)());
        fx.Bill(kSmokeFilm.Film(), {.at = at + aside * size,
                                    .life = {1.4f, 2.2f},
                                    .size = {0.2f * size, 0.65f * size},
                                    .color = {0.7f, 0.52f, 0.88f, 0.2f},
                                    .fin = 0.12f,
                                    .v = kUp * Roll(0.3f, 0.5f)() + InBall() * 0.1f});
        fx.Bill(W_DUST, {.at = Gd(at + InBall() * (0.3f * size), 0.18f),
                         .life = 1,
                         .size = {0.12f * size, 0.4f * size},
                         .color = {0.7f, 0.95f, 0.5f, 0.3f},
                         .alpha = true,
                         .fin = 0.06f,
                         .rot = kAnyAngle,
                         .v = kUp * 0.35f + InBall() * 0.35f});
    }
}

void ThrowChips(Seq& fx, Vec3 at, float size) {
    fx.Ground(WR_SHOCK, {.at = Gd(at, 0.045f),
                         .life = 0.45f,
                         .size = {0.15f * size, 0.75f * size},
                         .color = {0.8f, 0.85f, 0.7f, 0.7f},
                         .alpha = true,
                         .fin = 0.04f});
    // The number of chips follows the size: 0.6 throws 3 and 1.2 throws 6.
    for (int i = RoundToInt(5 * size); i > 0; --i) {
        // The forward part is half as long as the random one, so chips fly to all sides but more
        // of them ahead, and the sum can't be zero.
        const Vec3 aside = Normalized(fx.aim.dir * 0.5f + Compass(kAnyAngle()));
        fx.Bill(WR_ROCKS, {.at = Gd(at, 0.2f),
                           .life = {0.6f, 0.9f},
                           .size = {0.05f * size, 0.07f * size},
                           .color = {0.8f, 0.78f, 0.72f},
                           .alpha = true,
                           .fin = 0.02f,
                           .spin = {-500, 500},
                           .v = aside * Roll(1.2f, 2.6f)() + kUp * Roll(1.6f, 2.8f)(),
                           .grav = true});
    }
}

}  // namespace

void DmBurst(Seq& fx, Vec3 at, const VenomBlow& blow) {
    DrawVapour(fx, at, blow.size);
    ThrowChips(fx, at, blow.size);
    fx.Impact(DOC, blow.force, at, 0.9f * blow.size, blow.source);
}

// Draws nothing before the delay or after the landing, and does nothing on arrival; callers play
// the hit themselves. The flight time must not be 0, as it divides.
void Projectile(Seq& fx, const Missile& missile) {
    const float share = (fx.t - missile.delay) / missile.seconds;
    if (share > 0 && share < 1) {
        fx.Bill(missile.picture, {.at = Lerp(Gd(fx.aim.from, 1.05f), Gd(fx.aim.g, 0.75f), share),
                                  .life = kThisFrame,
                                  .size = missile.size,
                                  .color = {0.8f, 1, 0.75f},
                                  .alpha = true,
                                  .rot = ScreenAng(fx.aim.dir)});
    }
}

void DrawSplash(Seq& fx, const VenomSplash& splash) {
    fx.Bill(splash.picture, {.at = fx.aim.g + kUp * 0.5f,
                             .life = splash.life,
                             .size = splash.size,
                             .color = kWhite.WithAlpha(0.85f),
                             .alpha = splash.alpha,
                             .fin = 0.04f});
}

void DmNdImpactKit(std::string_view skillId, const SkillCast& cast, float castTime) {
    constexpr std::string_view kPrefix = "SKILL_";
    // The aim is worked out only while the bench is on; otherwise it stays empty and the function
    // returns below.
    const std::optional<Aim> aim = ZARN_SkillBench::On() ? Aim::Of(cast) : std::nullopt;
    if (!aim || HasSig(skillId)) {
        return;
    }
    const bool isWide = cast.cells > 0;
    // The hit comes at nine tenths of the cast but not before 0.15 s: a cast of 1 s gives 0.9, one
    // of 0.1 s gives 0.15.
    const float delay = std::max(0.9f * castTime, 0.15f);
    // Cuts six characters without comparing them, so "SKILL_DM59" becomes "DM59". A shorter id
    // would make substr throw. The copy is needed because the step below runs after this call,
    // when the caller's text may be gone.
    const std::string source(skillId.substr(kPrefix.size()));
    // Captured by value for the same reason. It returns true while it waits and false after the
    // burst, so the burst plays once.
    ZARN_SkillBench::Play(*aim, [=](Seq& fx) {
        if (fx.t < delay) {
            return true;
        }
        DmBurst(
            fx, fx.aim.g,
            {.size = isWide ? 1.15f : 0.75f, .force = isWide ? HEAVY : MEDIUM, .source = source});
        return false;
    });
}

}  // namespace Orvessa::Keepwright::Skills
