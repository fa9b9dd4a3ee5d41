// A wall of water rises, rolls along a line and breaks at its end.
#include <array>

#include "core/easing.hpp"
#include "launch/option.hpp"
#include "skills/thuy_yen/thuy_yen.hpp"
#include "skills/toolkit/live_shapes.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// The wave is solid, and not three flat pictures; above 0.5.
constexpr NumberOption Wave3D{"-zarntywave3d", 1};
/// The wave's height, as a share of its width.
constexpr NumberOption WaveHeight{"-zarntywaveh", 0.55f};

// The run starts at 0.2 s and ends at 0.2 + 0.95 = 1.15 s. The break at 1.12 s falls just before
// that end, and the sheet is gone at 1.35 s, so these times must move together.
constexpr float kWidthInCells = 3;
constexpr float kRuns = 0.2f;
constexpr float kRunSeconds = 0.95f;
constexpr float kBreaks = 1.12f;
constexpr float kGone = 1.35f;
constexpr Color kSpray{0.75f, 0.92f, 1};

/// A sheet of water in metres. It rises from behind its middle, and its lip rolls over to the
/// front: by 200 degrees where `curl` is 1.
struct Curl {
    static constexpr Int2 kPoints{27, 31};

    float width = 0;
    float height = 0;
    float depth = 0;
    float curl = 0;

    // Gives one point of the grid. Below the crest the back of the wave climbs from 0.7 depths
    // behind the middle; above it the lip turns on a circle with a radius of 0.3 heights. Both
    // branches meet at 0.05 depths ahead and at full height, so the sheet has no tear where `up`
    // is 0.55.
    SheetPoint operator()(int column, int row) const {
        constexpr float kCrest = 0.55f;
        const float across = static_cast<float>(column) / (kPoints.x - 1);
        const float up = static_cast<float>(row) / (kPoints.y - 1);
        float ahead = 0;
        float y = 0;
        if (up < kCrest) {
            const float share = up / kCrest;
            ahead = (0.75f * share - 0.7f) * depth;
            y = height * std::pow(share, 1.4f);
        } else {
            // The angle is 0 at the crest and full in the top row. With `curl` 1 that is 200
            // degrees, which puts the edge of the lip at height * (1 + 0.3 * sin 200°), about 0.9
            // of the height, and so below the crest again.
            const float rolled = curl * (200 * kDegToRad) * (up - kCrest) / (1 - kCrest);
            ahead = 0.05f * depth + 0.3f * height * (1 - std::cos(rolled));
            y = height + 0.3f * height * std::sin(rolled);
        }
        // 0 in the middle and 1 at both ends. The fourth power keeps the wave nearly whole for
        // most of its width: halfway to an end it has 0.97 of its height, and at the end itself
        // 0.45.
        const float aside = std::abs(2 * across - 1);
        const float whole = 1 - 0.55f * std::pow(aside, 4.0f);  // lower towards its ends
        const float ripple = 0.06f * depth * std::sin(4 * up + 9 * across);
        // The three factors of alpha hide the borders of the sheet: it is clear at the foot and
        // full from a sixth of the way up, falls to a quarter at the lip, and goes to nothing at
        // both sides.
        return {
            .at = {(across - 0.5f) * width, y * whole, ahead * (0.85f + 0.15f * whole) + ripple},
            .uv = {across, 1.6f * up},
            .alpha = Clamp01(6 * up) * Clamp01(8 * (1 - up) + 0.25f) * Clamp01(3.5f * (1 - aside))};
    }
};

float Width() {
    return kWidthInCells * ZARN_World3D::Mpc();
}

/// How far the wave has sunk at its end, from 0 to 1.
float FallenAt(float time) {
    // 0 up to 0.95 s, 0.5 at 1.1 s and 1 from 1.25 s on. The wave thus begins to sink while it
    // still rolls.
    return Clamp01((time - 0.95f) / 0.3f);
}

/// The last of its foam fades before it is gone.
float OpacityAt(float time) {
    constexpr float kFoamFades = 0.1f;
    // Fades in over the first 0.1 s, drops to 0.4 as the wave sinks, and loses the rest in its
    // last 0.1 s. At 1.3 s that gives 1 * 0.4 * 0.5 = 0.2.
    return Clamp01(10 * time) * (1 - 0.6f * FallenAt(time)) * Clamp01((kGone - time) / kFoamFades);
}

/// How far the wave has come, in metres.
float FrontAt(float time, float length) {
    constexpr float kStart = 0.3f;
    return kStart + Easing::Smooth((time - kRuns) / kRunSeconds) * (length - kStart);
}

// Draws the wave in one of two ways, settled in the first frame: as a bent sheet, or as three flat
// pictures. The object is kept from frame to frame, since it holds what it moves.
struct WaterWave {
    LiveSheet water{};
    std::array<QuadRef, 3> flat{};

    bool operator()(Seq& fx) {
        const float length = fx.aim.Metres(3);
        fx.BiasAt(fx.aim.from + fx.aim.dir * (0.5f * length));
        // Has to come before the test of `water` below, which decides how this cast is drawn from
        // its first frame on.
        if (fx.First()) {
            Begin(fx);
        }
        if (fx.t < kGone) {
            const Vec3 front = fx.aim.from + fx.aim.dir * FrontAt(fx.t, length);
            if (water) {
                Roll3D(fx, front);
            } else {
                RollFlat(fx, front);
            }
            if (fx.t > kRuns) {
                Spray(fx, front);
                LeaveFoam(fx, length);
            }
        }
        // Stands outside the test above, because Roll3D() no longer runs after kGone. The opacity
        // is 0 from then on, which keeps the sheet unseen while the step goes on to 2.4 s.
        water.Fade(OpacityAt(fx.t));
        if (fx.Once(kBreaks)) {
            Break(fx, length);
        }
        return fx.t < 2.4f;
    }

private:
    void Begin(Seq& fx) {
        fx.Sound("ty_wave_crash", {.priority = ZarnPrio::PlayerAction, .screen = false});
        fx.Ground(YK_SEAL, {.at = fx.aim.from,
                            .life = 1.2f,
                            .size = {0.3f, 0.5f},
                            .color = {0.7f, 0.9f, 1, 0.6f},
                            .fin = 0.1f,
                            .hold = 0.5f});
        if (Wave3D() > 0.5f) {
            water = LiveSheet(fx, "~TY_CURL", WaterMaterial("TY_WATER_TEX"));
        }
        // The flat pictures serve two cases: the option is off, so that `water` was never filled,
        // or the sheet could not be had and came back empty.
        if (!water) {
            StartFlat(fx);
        }
    }

    void Roll3D(const Seq& fx, Vec3 front) const {
        const float risen = Easing::Smooth(fx.t / 0.3f);
        const float fallen = FallenAt(fx.t);
        const float height = WaveHeight() * Width();
        // The sheet is shaped anew in each frame. Its depth follows the full height and not the
        // risen one, so the foot keeps its breadth while the water rises. At the end the height is
        // down to 0.45 of the full one, and the curl reaches 0.15 + 0.85 + 0.15 = 1.15, or 230
        // degrees.
        water.Shape(
            Curl::kPoints,
            Curl{.width = 1.1f * Width(),
                 .height = risen * height * (1 - 0.55f * fallen),
                 .depth = 0.9f * height,
                 .curl = 0.15f + 0.85f * Easing::Smooth((fx.t - 0.1f) / 0.85f) + 0.15f * fallen});
        water.Put(front, LookRotation(fx.aim.dir));
        water.Set("_Scroll", 1.3f * fx.t);
        water.Set("_Dis", 0.9f * fallen);
    }

    /// One in the middle, and a smaller one to each side.
    static float FlatSize(int wave) { return (wave == 1 ? 0.95f : 0.68f) * Width(); }

    void StartFlat(Seq& fx) {
        for (int i = 0; i < Count(flat); ++i) {
            // The references are kept so that RollFlat() can carry the pictures along; they are
            // all born at the start of the line. The flip turns them round when the aim points to
            // the left of the screen.
            flat.at(i) =
                fx.Bill(kIceWaveFilm.Film(), {.at = fx.aim.from,
                                              .life = 1.25f + 0.08f * i,
                                              .size = Metres(FlatSize(i)),
                                              .color = kWhite.WithAlpha(i == 1 ? 1 : 0.8f),
                                              .fin = 0.06f,
                                              .hold = 0.85f,
                                              .flipX = ZARN_World3D::ScreenDir(fx.aim.dir).x < 0});
        }
    }

    void RollFlat(const Seq& fx, Vec3 front) const {
        for (int i = 0; i < Count(flat); ++i) {
            // A picture can end before the roll does: the first lives 1.25 s, while this is called
            // until 1.35 s.
            if (flat.at(i)) {
                const float behind = i == 1 ? 0 : 0.25f;
                // `i - 1` gives -1, 0 and 1, so the two smaller pictures stand to either side of
                // the middle one, a quarter of a metre behind it. Each is lifted by a fifth of its
                // own size.
                flat.at(i)->p = front - fx.aim.dir * behind +
                                fx.aim.side * (0.36f * Width() * (i - 1)) +
                                kUp * (0.2f * FlatSize(i));
            }
        }
    }

    static void Spray(Seq& fx, Vec3 front) {
        // One test a frame, so a frame throws one drop at most, however long it was.
        if (!fx.Every(0.025f)) {
            return;
        }
        const Vec3 at =
            front + fx.aim.side * (Roll(-0.5f, 0.5f)() * Width()) + kUp * Roll(0.5f, 1.1f)();
        fx.Bill(YK_SNOW, {.at = at,
                          .life = 0.8f,
                          .size = {0.06f, 0.14f},
                          .color = kSpray.WithAlpha(0.75f),
                          .alpha = true,
                          .fin = 0.05f,
                          .spin = 200,
                          .v = fx.aim.dir * Roll(1, 2.2f)() + fx.aim.side * Roll(-0.6f, 0.6f)() +
                               kUp * Roll(1, 2.2f)(),
                          .grav = true});
        if (Random::Shared().Chance(0.35f)) {
            fx.Bill(YK_MIST, {.at = at - fx.aim.dir * 0.4f - kUp * 0.3f,
                              .life = 1,
                              .size = {0.15f, 0.45f},
                              .color = {0.6f, 0.85f, 1, 0.3f},
                              .alpha = true,
                              .fin = 0.15f,
                              .rot = kAnyAngle,
                              .spin = 25,
                              .v = kUp * 0.3f - fx.aim.dir * 0.3f});
        }
    }

    static void LeaveFoam(Seq& fx, float length) {
        constexpr int kMarks = 7;
        const auto run = [length](float time) {
            // Before the run the share is -1, which leaves the mark at 0 still ahead of the wave.
            // Without it FrontAt(), which starts at 0.3 m, would count that mark as passed too
            // early.
            return time > kRuns ? FrontAt(time, length) / length : -1;
        };
        for (const int mark : Passed(fx, kMarks, run)) {
            // The product with the float comes first, so nothing is lost to whole-number division.
            // On a line of 7 m the foam lies at 0.2 m, 1.2 m and so on up to 6.2 m.
            const float along = length * mark / kMarks + 0.2f;
            fx.Ground(YK_MIST, {.at = fx.aim.from + fx.aim.dir * along,
                                .life = 1.8f,
                                .size = Metres(0.25f * Width(), 0.35f * Width()),
                                .color = {0.8f, 0.93f, 1, 0.35f},
                                .alpha = true,
                                .fin = 0.1f,
                                .hold = 0.4f,
                                .rot = kAnyAngle});
        }
    }

    static void Break(Seq& fx, float length) {
        const Vec3 end = fx.aim.from + fx.aim.dir * length;
        fx.Ground(YK_GUST, {.at = Gd(end, 0.06f),
                            .life = 0.7f,
                            .size = {0.2f, 0.6f * Width() / SZ()},
                            .color = {0.6f, 0.88f, 1, 0.6f},
                            .fin = 0.05f});
        for (const float place : {-1.0f, 0.0f, 1.0f}) {
            const Vec3 at = end + fx.aim.side * (0.3f * Width() * place);
            TyBurst(fx, at + kUp * 0.5f, 0.35f * Width() / SZ(), {0.65f, 0.9f, 1, 0.9f});
            fx.Bill(YK_MIST, {.at = at + kUp * 0.4f,
                              .life = 1.3f,
                              .size = {0.3f, 0.6f},
                              .color = {0.85f, 0.94f, 1, 0.4f},
                              .alpha = true,
                              .fin = 0.2f,
                              .v = kUp * 0.25f});
        }
        for (int drop = 0; drop < 24; ++drop) {
            constexpr Roll kAside{-1.5f, 1.5f};
            // Each call of a Roll draws a new number, so the two uses of kAside below send a drop
            // sideways by different amounts in x and z.
            fx.Bill(YK_SNOW,
                    {.at = end + fx.aim.side * (Roll(-0.5f, 0.5f)() * Width()) + kUp * 0.6f,
                     .life = 1,
                     .size = {0.06f, 0.12f},
                     .color = kSpray.WithAlpha(0.8f),
                     .alpha = true,
                     .fin = 0.05f,
                     .v = Vec3(kAside(), Roll(1.5f, 3.2f)(), kAside()) + fx.aim.dir * 1.2f,
                     .grav = true});
        }
        // The blow is centred at 0.6 of the line and not where the water breaks: on a line of 10 m
        // it lies 6 m out.
        fx.Impact(THUY, HEAVY, fx.aim.from + fx.aim.dir * (0.6f * length), 0.6f * Width(), "TY114");
        fx.Kick(-fx.aim.dir, 3, 0.18f);
    }
};

}  // namespace

EffectStep TyBichHai() {
    // A new object for each call, so that casts which overlap do not share a sheet or pictures.
    return WaterWave{};
}

}  // namespace Orvessa::Keepwright::Skills
