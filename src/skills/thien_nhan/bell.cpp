// A great bell comes down over the hero, and its sound rolls out across the ground.
#include "core/format.hpp"
#include "core/log.hpp"
#include "engine/scene/time.hpp"
#include "launch/option.hpp"
#include "skills/skill_bench.hpp"
#include "skills/thien_nhan/thien_nhan.hpp"
#include "skills/toolkit/seq.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// When the bell lands.
inline constexpr float TB_HIT = 0.42f;

/// The sound of the great bell, as it shows.
struct SonicWave {
    float at = 0;  ///< on the effect's clock
    float strength = 1;
    bool lingers = false;  ///< wide, slow and silent
};
// In order of time. On the effect's clock the waves start at 0.42, 0.53, 0.64, 0.97 and 1.37, and
// all of them shift with TB_HIT. The first keeps the default strength of 1. HeatAt reads the same
// table, so a change here also moves the moments when the bell glows.
inline constexpr SonicWave kSonicWaves[] = {
    {TB_HIT},
    {TB_HIT + 0.11f, 0.85f},
    {TB_HIT + 0.22f, 0.7f},
    {TB_HIT + 0.55f, 0.5f, /*lingers=*/true},
    {TB_HIT + 0.95f, 0.5f, /*lingers=*/true},
};

void Glow(Seq& fx, float life, const Sizes& size, Color color) {
    fx.Ground(B_GLOW,
              {.at = fx.aim.from, .life = life, .size = size, .color = color, .fin = 0.05f});
}

/// Seals and plain rings take turns.
void RollOut(Seq& fx, const SonicWave& wave, bool isSeal, float radius) {
    // A lingering wave takes 0.8 seconds to go 1.2 times as far, where the others cover the radius
    // in 0.55.
    const float life = wave.lingers ? 0.8f : 0.55f;
    fx.Ground(isSeal ? B_SEAL : B_RING,
              {.at = fx.aim.from,
               .life = life,
               .size = Metres(0.26f, wave.lingers ? 1.2f * radius : radius),
               .color = isSeal ? Color{1, 0.22f, 0.14f, 0.9f * wave.strength}
                               : Color{1, 0.7f, 0.35f, 0.75f * wave.strength},
               .fin = 0.03f,
               .rot = kAnyAngle,
               .spin = isSeal ? 90.0f : 0.0f});
    // The glow ends before its ring, after 0.385 or 0.56 seconds, and stays just inside the
    // radius.
    Glow(fx, 0.7f * life, Metres(0.22f, 0.95f * radius), {1, 0.2f, 0.1f, 0.22f * wave.strength});
    // The loud waves get a second, shorter glow that starts wide, at 0.66, to fill the middle.
    if (!wave.lingers) {
        Glow(fx, 0.35f, Metres(0.66f, 0.8f * radius), {1, 0.15f, 0.08f, 0.3f * wave.strength});
    }
}

/// A ring around the bell, and arcs that fly off to both sides of the screen.
void FillTheAir(Seq& fx, const SonicWave& wave, Vec3 middle, float radius) {
    const float life = wave.lingers ? 0.8f : 0.55f;
    // Taken from the screen and not from the world, so that the arcs part to the left and right
    // however the camera is turned.
    const Vec3 screenRight = ZARN_World3D::ScreenVec(1, 0);
    fx.Bill(B_RING, {.at = middle,
                     .life = 0.8f * life,
                     .size = Metres(0.33f, 0.75f * radius),
                     .color = {1, 0.3f, 0.2f, 0.55f * wave.strength},
                     .fin = 0.03f,
                     .rot = {-15, 15}});
    // One picture serves both sides: the left one is turned by 180 degrees, and its offset and
    // speed change sign with it.
    for (const float side : {-1.0f, 1.0f}) {
        fx.Bill(B_ARCS, {.at = middle + screenRight * (0.2f * side),
                         .life = 0.9f * life,
                         .size = Metres(0.44f, 0.7f * radius),
                         .color = {1, 0.7f, 0.35f, 0.75f * wave.strength},
                         .fin = 0.05f,
                         .rot = side > 0 ? 0.0f : 180.0f,
                         .v = screenRight * (2.2f * side)});
    }
}

// Called for the waves that do not linger. The flash is at the target's ground point, while the
// sound comes from the foot of the bell.
void Strike(Seq& fx, const SonicWave& wave) {
    fx.Sound("tn_bell_wave", {.volume = 0.75f * wave.strength, .at = fx.aim.from});
    fx.Bill(B_FLASH, {.at = Gd(fx.aim.g, 0.9f),
                      .life = 0.1f,
                      .size = {0.12f, 0.2f},
                      .color = {1, 0.6f, 0.5f, 0.8f * wave.strength},
                      .fin = 0.05f,
                      .rot = kAnyAngle});
}

/// The seal on the ground that the first wave leaves.
void LeaveSeal(Seq& fx, float radius) {
    fx.Ground(B_SEAL, {.at = fx.aim.from,
                       .life = 1.5f,
                       .size = Metres(1.05f * radius),
                       .color = {1, 0.18f, 0.1f, 0.45f},
                       .fin = 0.06f,
                       .hold = 0.65f,
                       .spin = 18});
}

void RaiseDust(Seq& fx, float away) {
    for (int i = 0; i < 3; ++i) {
        // The direction is drawn once for each puff and used twice, so a puff keeps moving away
        // from the bell on the side where it rose.
        const Vec3 outward = Compass(kAnyAngle());
        fx.Bill(B_DUST, {.at = fx.aim.from + outward * away,
                         .life = {0.5f, 0.8f},
                         .size = {0.07f, 0.12f},
                         .color = {0.85f, 0.72f, 0.62f, 0.75f},
                         .alpha = true,
                         .fin = 0.05f,
                         .v = kUp * Roll(1.2f, 2.2f)() + outward * 0.6f,
                         .grav = true});
    }
}

/// Once a frame. `middle` is the bell's, `radius` in metres.
void TickSonicWaves(Seq& fx, Vec3 middle, float radius) {
    constexpr float kDustFor = 0.55f;
    // The index matters as well as the wave: 0, 2 and 4 roll out as seals, 1 and 3 as plain rings,
    // and 0 alone leaves the lasting seal.
    for (int i = 0; i < Count(kSonicWaves); ++i) {
        const SonicWave& wave = kSonicWaves[i];
        if (fx.Once(wave.at)) {
            RollOut(fx, wave, /*isSeal=*/i % 2 == 0, radius);
            FillTheAir(fx, wave, middle, radius);
            if (!wave.lingers) {
                Strike(fx, wave);
            }
            if (i == 0) {
                LeaveSeal(fx, radius);
            }
        }
        // The dust windows of the three loud waves overlap (0.42 to 0.97, 0.53 to 1.08, 0.64 to
        // 1.19), so several fronts can raise dust in one frame.
        if (!wave.lingers && fx.Every(0.09f, {.from = wave.at, .to = wave.at + kDustFor})) {
            // The root makes the front start fast and slow down: after a quarter of the time,
            // about 0.14 seconds, it is already at half the radius. The window starts at the wave,
            // which keeps the value under the root from being negative.
            RaiseDust(fx, radius * std::sqrt((fx.t - wave.at) / kDustFor));
        }
    }
}

/// The height of the bell, and from where it drops: both in metres.
constexpr NumberOption BellSize{"-zarnbellsize", 2.3f};
constexpr NumberOption BellAlt{"-zarnbellalt", 3.2f};

// The bell stays unseen until TB_SHOW, while wisps gather. It is hidden at kGone, 2.12 on the
// clock, and the effect runs on to TB_END.
constexpr float TB_SHOW = 0.15f;
constexpr float TB_END = 2.4f;
constexpr float kGone = TB_HIT + 1.7f;

// One cast of the bell, run once a frame. The clock alone decides the phase: wisps, the fall, the
// landing with its waves, the daze, and the end. The one thing it carries from frame to frame is
// the bell itself, made in the first.
struct BellCast {
    MA bell{};

    bool operator()(Seq& fx) {
        // Comes first, since all the steps below measure from this point. The bell follows the
        // hero's feet, and the last known place serves as the fallback.
        fx.aim.from = Gd(Feet(fx.aim.cast.hero, /*fallback=*/fx.aim.from));
        fx.BiasAt(fx.aim.from);
        if (fx.First()) {
            Begin(fx);
        }
        if (fx.t < TB_HIT && fx.Every(0.05f)) {
            DrawInWisp(fx);
        }
        if (fx.t >= TB_SHOW) {
            Hang(fx);
        }
        if (fx.Once(TB_HIT)) {
            Strike(fx);
        }
        // Runs in each frame, also before the landing; the times in the table hold the waves back.
        TickSonicWaves(fx, MiddleOf(fx.aim), Radius(fx.aim));
        if (fx.Every(0.25f, {.from = TB_HIT, .to = 2.22f})) {
            Daze(fx);
        }
        return fx.t < TB_END;
    }

private:
    // Uses the full size, so it stays at 1.265 metres above the feet by default while the bell
    // grows or trembles.
    static Vec3 MiddleOf(const Aim& aim) { return aim.from + kUp * (0.55f * BellSize()); }
    /// Some skills that ring it have no radius of their own.
    static float Radius(const Aim& aim) {
        constexpr float kUsual = 2.2f;  // cells
        constexpr float kLeast = 1.5f;
        // The number is the least radius in cells. A skill with cells of its own gets a floor of
        // 1.5; one without falls back on 2.2.
        return aim.Metres(aim.cast.cells > 0 ? kLeast : kUsual);
    }

    void Begin(Seq& fx) {
        // Must be done in the first frame, because Place uses the bell from TB_SHOW on.
        bell = MakeHotThing(fx, "TN_BELL", "chuong");
        fx.Ground(B_SEAL, {.at = fx.aim.from,
                           .life = 1.32f,
                           .size = {0.3f, 0.42f},
                           .color = {1, 0.2f, 0.12f, 0.75f},
                           .fin = 0.35f,
                           .hold = 0.6f,
                           .spin = 70});
        fx.Sound("tn_bell_summon", {.priority = ZarnPrio::PlayerAction,
                                    .volume = 0.8f,
                                    .at = fx.aim.from,
                                    .screen = false});
    }

    static void DrawInWisp(Seq& fx) {
        // At one wisp in 0.05 seconds, each starts about 55 degrees further round than the last,
        // which makes a spiral.
        const float angle = 1100 * fx.t;
        const Vec3 middle = MiddleOf(fx.aim);
        const Vec3 at = middle + Compass(angle) * 0.8f;
        fx.Bill(B_AURA, {.at = at,
                         .life = 0.3f,
                         .size = {0.2f, 0.06f},
                         .color = {0.6f, 0.08f, 0.06f, 0.65f},
                         .alpha = true,
                         .fin = 0.2f,
                         .rot = angle,
                         .v = (middle - at) * 3.0f});
    }

    void Hang(Seq& fx) const {
        if (fx.Once(TB_SHOW)) {
            fx.Bill(B_GLOW, {.at = MiddleOf(fx.aim),
                             .life = 0.3f,
                             .size = {0.25f, 0.55f},
                             .color = {0.9f, 0.15f, 0.08f, 0.55f},
                             .fin = 0.3f});
        }
        // Place is not called from this moment on, so nothing moves or fades the bell again after
        // it is hidden.
        if (fx.Once(kGone)) {
            bell.Hide();
            Dissolve(fx);
        }
        if (fx.t < kGone) {
            Place(fx);
        }
    }

    /// It grows while it falls, and trembles once it has landed.
    void Place(const Seq& fx) const {
        // Growing takes from 0.15 to 0.30, falling from 0.15 to 0.42, so the bell has its full
        // size before it lands.
        const float shown = Clamp01((fx.t - TB_SHOW) / 0.15f);
        const float fallen = Clamp01((fx.t - TB_SHOW) / (TB_HIT - TB_SHOW));
        // Held at 0 until the landing, where the sine is 0 as well: the size is not disturbed
        // during the fall, and the trembling starts without a jump.
        const float since = std::max(fx.t - TB_HIT, 0.0f);
        const float trembles = 1 + 0.07f * std::exp(-4 * since) * std::sin(65 * since);
        const float size = BellSize() * trembles * (0.7f + 0.3f * SmoothStep(0, 1, shown));
        // The cube makes the fall start slowly and end fast: halfway through its time the bell is
        // still at 2.8 of 3.2 metres.
        const float height = BellAlt() * (1 - fallen * fallen * fallen);
        // The bell is placed by its middle, so half its present size is added. Without that the
        // rim would sink into the ground and move as the bell trembles.
        bell.Place({.at = fx.aim.from + kUp * (height + size / 2),
                    .size = size,
                    .rot = AngleAxis(75 * fx.t + 35, kUp)});
        // The fade starts 1.3 seconds after the landing and reaches 0 at 1.7, which is kGone, so
        // the bell is invisible when it is hidden.
        bell.Fade(shown * (1 - Clamp01((since - 1.3f) / 0.4f)));
        bell.Set("_Heat", HeatAt(fx.t));
    }

    /// Each wave makes it glow again.
    static float HeatAt(float time) {
        constexpr float kCold = 0.35f;
        if (time <= TB_HIT) {
            return kCold;
        }
        float heat = kCold + 0.65f * std::exp(-1.8f * (time - TB_HIT));
        for (const SonicWave& wave : kSonicWaves) {
            // The first wave is left out because the landing already gives a heat of 1.0. The
            // later ones take the larger value and do not add up: at 0.97 the first heat has sunk
            // to about 0.59, and the fourth wave lifts it to 0.9. Strength plays no part.
            if (time >= wave.at && wave.at > TB_HIT) {
                heat = std::max(heat, 0.9f * std::exp(-6 * (time - wave.at)));
            }
        }
        return heat;
    }

    static void Dissolve(Seq& fx) {
        for (int i = 0; i < 5; ++i) {
            fx.Bill(B_AURA, {.at = MiddleOf(fx.aim) + InBall() * 0.45f,
                             .life = {0.8f, 1.2f},
                             .size = {0.18f, 0.45f},
                             .color = {0.45f, 0.06f, 0.05f, 0.5f},
                             .alpha = true,
                             .fin = 0.15f,
                             .rot = kAnyAngle,
                             .v = kUp * Roll(0.3f, 0.7f)()});
        }
    }

    // The landing itself, once for each cast. Inside this struct the name hides the free Strike,
    // which belongs to a wave.
    static void Strike(Seq& fx) {
        ++ZARN_SkillBench::counts.TbHits;
        fx.Bill(B_FLASH, {.at = MiddleOf(fx.aim),
                          .life = 0.12f,
                          .size = {0.22f, 0.4f},
                          .color = {1, 0.85f, 0.8f},
                          .fin = 0.03f,
                          .rot = kAnyAngle});
        fx.Sound("tn_bell_strike", {.at = fx.aim.from});
        Log::Info("[BENCH] TN148 CHUONG NGAN t={} frame={}", Format::Number(fx.t, "0.00"),
                  Time::FrameCount());
        // Takes the same radius as the waves, so the impact and the rings agree in reach.
        fx.Impact(THO, HEAVY, fx.aim.from, Radius(fx.aim), "TN148");
    }

    /// Stars circle over the target.
    static void Daze(Seq& fx) {
        // Lives 0.3 seconds and is renewed after 0.25, so the stars do not blink.
        fx.Bill(B_DIZZY, {.at = Gd(fx.aim.g, 1.6f),
                          .life = 0.3f,
                          .size = {0.15f, 0.17f},
                          .color = {1, 0.5f, 0.4f, 0.85f},
                          .fin = 0.2f,
                          .spin = 340});
    }
};

}  // namespace

EffectStep TnBell() {
    return BellCast{};
}

}  // namespace Orvessa::Keepwright::Skills
