// Two arhats without bones: one stands behind the hero, the other falls from the sky.
#include "core/easing.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "effects/weight/hit_stop.hpp"
#include "engine/scene/time.hpp"
#include "skills/thieu_lam/thieu_lam.hpp"
#include "skills/toolkit/on_target.hpp"
#include "world3d/fire/building_burn.hpp"
#include "world3d/fx_ground.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// How far the standing one leans away, 0..1.
constexpr NumberOption Lean{"-zarntlwowlean", 0.38f};
constexpr NumberOption FallingSize{"-zarntlslamsize", 5.2f};
// Given as a positive number; Begin negates it for the punch.
constexpr NumberOption Zoom{"-zarntlslamzoom", 0.32f};

// Faces the camera first and is then tipped away from it, because the right-hand rotation applies
// first. A share of 0 stands upright, and 1 would lie flat along the ground.
Quat Leaning(float share) {
    const Vec3 away = -Flat(ZARN_World3D::TowardCam());
    return FromToRotation(kUp, TurnedTo(kUp, away, share)) * TlFaceCam();
}

// Keeps the model between frames. The first call makes it, and later calls only move and light it.
struct StandingArhat {
    MA arhat{};

    bool operator()(Seq& fx) {
        // Holds the stay to a range that leaves room for both fades: a cast of 5 stands for 3 s,
        // and one of 0.5 for 1.2 s.
        const float seconds = std::clamp(fx.aim.cast.cells, 1.2f, 3.0f);
        if (fx.First()) {
            Log::Info("[TLWOW] arhat {} s frame {}", seconds, Time::FrameCount());
            arhat = TlMA(fx, "TL_ARHAT");
            arhat.Set("_Rim", {1, 0.8f, 0.4f, 0.55f});
        }
        if (!arhat || !fx.aim.HasHero() || fx.t >= seconds) {
            return false;
        }
        // The hero is followed every frame. When no flat position is found, the arhat keeps its
        // last pose and the effect goes on.
        if (const std::optional<Vec3> at = FxGround::ToFlat(fx.aim.heroNode->Position())) {
            // The two ramps multiply: in over 0.35 s, out over the last 0.6 s.
            Stand(fx.t, *at, Clamp01(fx.t / 0.35f) * Clamp01((seconds - fx.t) / 0.6f));
        }
        return true;
    }

private:
    void Stand(float age, Vec3 hero, float shown) const {
        const float risen = Easing::Smooth(age / 0.6f);
        // Rises from 1.4 below the ground to 0.15 above it in 0.6 s, with a slow bob of 0.06
        // either way.
        const float height = 1.55f * risen - 1.4f + 0.06f * std::sin(2.2f * age);
        // Stands 1.3 behind the hero as the camera sees it, and grows from 92% to full size as it
        // rises.
        arhat.Place({.at = Gd(hero, height) - Flat(ZARN_World3D::TowardCam()) * 1.3f,
                     .size = 2.7f * TlK() * (0.92f + 0.08f * risen),
                     .rot = Leaning(Lean()),
                     .feet = true});
        arhat.Fade(0.55f * shown);
        // Glows brightest at its start, 1.05, and falls to 0.25 by 0.6 s; after that it only
        // pulses by 0.05.
        arhat.Set("_Glow",
                  0.25f + (age < 0.6f ? 0.8f * (1 - age / 0.6f) : 0.05f * std::sin(3 * age)));
    }
};

// The whole fall is a function of the effect's time: it hangs until kDrops, strikes the ground at
// kLands, then glows out and dissolves. Height, the glow and the landing share these two times, so
// they must change together.
struct FallingArhat {
    static constexpr float kDrops = 0.45f;
    static constexpr float kLands = 0.62f;

    MA arhat{};
    Vec3 landing{0};

    bool operator()(Seq& fx) {
        if (fx.First()) {
            Begin(fx);
        }
        // Without its model the effect ends on the first frame, after the punch and the sound of
        // Begin.
        if (!arhat) {
            return false;
        }
        fx.BiasAt(landing);
        arhat.Place({.at = Gd(landing, Height(fx.t)),
                     .size = FallingSize() * TlK(),
                     .rot = Leaning(0.3f),
                     .feet = true});
        // Full after 0.25 s, held until 1.4 s and gone by 1.9 s, just before the effect ends at
        // 1.95 s.
        arhat.Fade(Clamp01(4 * fx.t) * Clamp01(1 - 2 * (fx.t - 1.4f)));
        arhat.Set("_Dis", Clamp01((fx.t - 1) / 0.9f));
        // The glow climbs from 0.35 to 0.85 during the drop, leaps to 2.75 at the landing, and is
        // back at 0.35 after another 0.35 s.
        arhat.Set("_Glow",
                  0.35f + (fx.t < kLands ? 0.5f * Clamp01((fx.t - kDrops) / (kLands - kDrops))
                                         : 2.4f * Clamp01(1 - (fx.t - kLands) / 0.35f)));
        if (fx.Once(kLands)) {
            Land(fx);
        }
        return fx.t < 1.95f;
    }

private:
    void Begin(Seq& fx) {
        constexpr float kFarthest = 4.5f;
        // A target farther off does not stretch the leap: at 7 away the arhat lands 4.5 along the
        // aim. The spot is fixed here and does not follow the target.
        const float distance = std::min(Distance(fx.aim.from, fx.aim.g), kFarthest);
        landing = fx.aim.from + fx.aim.dir * distance;
        PunchAt(fx.aim.cast, {.zoom = -Zoom(), .hold = 1.25f, .flash = {1, 0.85f, 0.5f}});
        fx.Sound("sl_hanglong", {.priority = ZarnPrio::PlayerAction});
        Log::Info("[TLWOW] arhat SLAM frame {}", Time::FrameCount());
        arhat = TlMA(fx, "TL_ARHAT");
        arhat.Set("_Rim", {1, 0.82f, 0.42f, 0.8f});
    }

    /// Of its feet. It hangs in the air, drops, and sinks in.
    static float Height(float time) {
        constexpr float kFrom = 6.2f;
        if (time < kDrops) {
            return kFrom + 0.4f * std::sin(3 * time);
        }
        const float fallen = Clamp01((time - kDrops) / (kLands - kDrops));
        // The square makes the drop speed up: halfway through its time it is still at 6.2 - 7.1 *
        // 0.25 = 4.4. It strikes with its feet at -0.9 and sinks to -1.05 over the next 0.4 s.
        return kFrom - 7.1f * fallen * fallen - 0.15f * Clamp01((time - kLands) / 0.4f);
    }

    // Called once, as the feet reach the ground. What it starts here has its own lifetime and
    // needs no more calls from the arhat.
    void Land(Seq& fx) const {
        ZARN_HitStop::Do(0.1f);
        fx.Kick(-kUp, 16, 0.45f);
        fx.Flash({1, 0.88f, 0.6f}, 0.2f);
        fx.Impact(KIM, SIGNATURE, landing, 1.4f, "TLWSLAM");
        ZARN_BuildingBurn::ScorchAt2D(ZARN_World3D::To2D(landing), 1.6f);
        GroundCrack(fx, TD_CRACK, landing, 2.2f, {0.7f, 0.95f});
        GroundFlash(fx, landing, 0.6f, {0.5f, 1.3f}, {1, 0.75f, 0.35f, 0.8f});
        fx.Bill(TD_STAR, {.at = landing + kUp * 0.8f,
                          .life = 0.35f,
                          .size = {0.4f, 0.9f},
                          .color = {1, 0.92f, 0.7f},
                          .fin = 0.03f});
        BlowDust(fx, {.middle = landing,
                      .puffs = 6,
                      .radius = 0.9f,
                      .puffsPerChip = 1,
                      .life = {1.4f, 2},
                      .size = {0.35f, 1},
                      .speed = 1.4f,
                      .rise = 0.45f});
    }
};

}  // namespace

EffectStep TlwArhat() {
    return StandingArhat{};
}

// Each call returns a fresh state, so two slams can run side by side without sharing a model or a
// landing.
EffectStep TlwArhatSlam() {
    return FallingArhat{};
}

}  // namespace Orvessa::Keepwright::Skills
