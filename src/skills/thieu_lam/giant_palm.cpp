// A golden palm out of the sky leaves its print, and the target's life flows to the hero.
#include "core/easing.hpp"
#include "core/log.hpp"
#include "effects/weight/hit_stop.hpp"
#include "engine/scene/time.hpp"
#include "services/audio/music.hpp"
#include "services/audio/sfx.hpp"
#include "skills/scenery/ground_marks.hpp"
#include "skills/thieu_lam/thieu_lam.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

// ---- The palm

/// The length of the palm, in metres.
constexpr NumberOption PalmSize{"-zarnpalmsize", 4.6f};
/// The palm comes down with its back.
constexpr OnWhenOne IsFlipped{"-zarnpalmflip"};
/// How long its print lasts.
constexpr NumberOption PrintSeconds{"-zarnpalmlife", 30};

// Falls until kLands, presses until kLifts, then rises and fades. Begin works out two rotations,
// and Move blends between them while Height gives the fall, all from the effect's time.
struct GiantPalm {
    static constexpr float kLands = 0.42f;
    static constexpr float kLifts = 0.92f;

    MA palm{};
    Vec3 fingers = kRight;  ///< they point to the right of the screen
    // Flat on the ground, fingers along the screen's right. Keeps its default when the mesh cannot
    // be loaded.
    Quat lying{};
    // The same pose, tipped by 55 degrees about the axis across the fingers.
    Quat tilted{};

    bool operator()(Seq& fx) {
        fx.BiasAt(fx.aim.g);
        if (fx.First()) {
            Begin(fx);
        }
        if (!palm) {
            return false;
        }
        Move(fx);
        if (fx.Once(kLands)) {
            Land(fx);
        }
        return fx.t < 1.82f;
    }

private:
    static float Size() { return PalmSize() * TlK(); }

    // The order matters: the fingers' direction feeds the lying pose, and the lying pose feeds the
    // tilted one.
    void Begin(Seq& fx) {
        Log::Info("[TLWOW] palm v2 frame {}", Time::FrameCount());
        palm = TlMA(fx, "TL_PALM");
        palm.Set("_Rim", {1, 0.85f, 0.45f, 0.9f});
        fingers = Flat(ZARN_World3D::ScreenVec(1, 0));
        if (const MeshDef* def = MeshDef::LoadMesh("TL_PALM")) {
            // Its fingers lie along the mesh's +y, and it faces +z.
            const Vec3 face = IsFlipped() ? -kForward : kForward;
            // Finds how fingers and face point once the mesh's own basis is applied. Undoing that
            // turn first lets the lying pose send the fingers along the screen and the chosen face
            // to the ground.
            const Quat model = LookRotation(def->bas * kUp, def->bas * face);
            lying = LookRotation(fingers, -kUp) * glm::inverse(model);
        }
        tilted = AngleAxis(-55, Cross(kUp, fingers)) * lying;
    }

    /// Of its underside. It presses itself into the ground, and then lifts.
    static float Height(float time) {
        constexpr float kFrom = 8;
        if (time < kLands) {
            const float fallen = time / kLands;
            // The cube keeps it high and then slams it down: at half the time it is still at about
            // 7, and at kLands it is at 0.05.
            return kFrom - (kFrom - 0.05f) * fallen * fallen * fallen;
        }
        if (time < kLifts) {
            // Presses from 0.05 down to -0.2 within 0.08 s and stays there until the lift.
            return 0.05f - 0.25f * Clamp01((time - kLands) / 0.08f);
        }
        // Starts at the same -0.2, so there is no jump at kLifts, and ends at 1.2 after 0.7 s.
        return 1.4f * Easing::Smooth((time - kLifts) / 0.7f) - 0.2f;
    }

    void Move(const Seq& fx) const {
        // Starts a little over halfway to flat, with about 25 of the 55 degrees left, and loses
        // the rest just as it lands.
        const Quat first = Slerp(tilted, lying, 0.55f);
        palm.Place({.at = Gd(fx.aim.g, Height(fx.t)),
                    .size = Size(),
                    .rot = Slerp(first, lying, Clamp01(fx.t / kLands)),
                    .feet = true});
        // Begins to fade 0.1 s after the lift and is gone at 1.62 s, before the effect ends at
        // 1.82 s.
        palm.Fade(Clamp01(fx.t / 0.12f) * Clamp01(1 - (fx.t - 1.02f) / 0.6f));
        // Nothing before the blow, 1 at the blow, and 0 a quarter of a second later.
        const float struck = fx.t < kLands ? 0 : Clamp01(1 - 4 * (fx.t - kLands));
        palm.Set("_Glow", 0.12f + 1.2f * struck);
    }

    void Land(Seq& fx) const {
        const Vec3 at = fx.aim.g;
        ZARN_MusicDuck::Duck(1.6f, 0.3f);
        ZARN_HitStop::Do(0.1f);
        fx.Kick(-kUp, 18, 0.45f);
        fx.Flash({1, 0.88f, 0.6f}, 0.16f);
        fx.Impact(KIM, SIGNATURE, at, 1.4f, "TLW822");
        // The print is moved toward the fingers and made shorter than the palm: for a size of 4.6
        // it sits about 0.55 off and is 3.9 long. It is left on its own, so it outlasts the
        // effect.
        HandPrint(at + fingers * (0.12f * Size()), 0.85f * Size(), fingers, PrintSeconds());
        BlowDust(fx, {.middle = at,
                      .puffs = 10,
                      .radius = 0.32f * Size(),
                      .chipRadius = 0.25f * Size(),
                      .life = {1.6f, 2.4f},
                      .size = {0.4f, 1.3f},
                      .speed = 2.2f,
                      .rise = 0.5f});
        Dust(fx, at + kUp * 0.4f, 2.2f, {0.6f, 1.8f}, kUp * 0.9f);
        GroundFlash(fx, at, 0.5f, {0.6f, 2}, {1, 0.78f, 0.4f, 0.7f});
        AmbientSound::OneShot("elem_tho_01", 0.9f);
    }
};

// ---- Life that flows back

constexpr float kStrike = 0.42f;

// The moment the staff hits; the streams of life start at this same time.
void Strike(Seq& fx) {
    fx.Bill(T2_STAFF, {.at = fx.aim.g + kUp * 0.55f,
                       .life = 0.4f,
                       .size = {0.4f, 0.44f},
                       .color = {1, 0.85f, 0.55f, 0.65f},
                       .fin = 0.02f});
    GroundCrack(fx, T2_CRACK, fx.aim.g, 1.4f, {0.38f, 0.5f});
    fx.Kick(-kUp, 6, 0.25f);
    fx.Impact(KIM, SIGNATURE, fx.aim.g, 0.6f, "TLC822");
}

void DrawLife(Seq& fx, Vec3 hero) {
    constexpr Roll kAside{-0.3f, 0.3f};
    // Each streak starts at a random point about the target's body, so they do not lie on top of
    // each other.
    const Vec3 from = fx.aim.g + Vec3(kAside(), Roll(0.5f, 1.1f)(), kAside());
    const Vec3 way = hero + kUp * 0.9f - from;
    // The streak spans the whole way to the hero's chest, so its direction and length come from
    // the same vector.
    fx.Stretch(T2_BLOOD, {.at = from,
                          .life = 0.35f,
                          .size = {0.07f, 0.1f},
                          .color = {1, 0.6f, 0.45f, 0.85f},
                          .fin = 0.1f,
                          .d = Normalized(way),
                          .len = Length(way)});
}

}  // namespace

EffectStep TlwPalm() {
    return GiantPalm{};
}

// The hand shows first, the blow falls at kStrike, life streams until 1.4 s, and the hero glows
// from 0.8 s, while it still streams.
bool TlcMaKha(Seq& fx) {
    // Read again every frame, so later streaks and the glow reach a hero who has moved.
    const Vec3 hero = Gd(Feet(fx.aim.cast.hero, fx.aim.from));
    fx.BiasAt(fx.aim.Along(0.5f));
    if (fx.First()) {
        fx.Bill(T2_PALM, {.at = fx.aim.from - fx.aim.dir * 0.3f + kUp * 1.5f,
                          .life = 1,
                          .size = {0.35f, 0.6f},
                          .color = {1, 0.88f, 0.55f, 0.45f},
                          .fin = 0.3f,
                          .hold = 0.45f});
        fx.Sound("sl_makha");
    }
    if (fx.Once(kStrike)) {
        Strike(fx);
    }
    // One streak every 0.09 s, for a little under a second.
    if (fx.Every(0.09f, {.from = kStrike, .to = 1.4f})) {
        DrawLife(fx, hero);
    }
    if (fx.Once(0.8f)) {
        fx.Bill(KC_GLOW, {.at = hero + kUp * 0.9f,
                          .life = 0.6f,
                          .size = {0.3f, 0.6f},
                          .color = {1, 0.75f, 0.5f, 0.7f},
                          .fin = 0.1f});
    }
    return fx.t < 1.6f;
}

}  // namespace Orvessa::Keepwright::Skills
