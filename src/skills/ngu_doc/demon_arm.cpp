// Under a glowing seal a demon's arm breaks out of the ground three times, and grips the target.
#include <memory>

#include "base/building/building.hpp"
#include "core/easing.hpp"
#include "engine/math/curve.hpp"
#include "engine/scene/node.hpp"
#include "skills/duong_mon/duong_mon.hpp"
#include "skills/ngu_doc/ngu_doc.hpp"
#include "skills/skill_bench.hpp"
#include "skills/toolkit/prop.hpp"
#include "sprites/skins/guard_skin.hpp"
#include "world3d/fx_ground.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// Pulls a building's guard down, if it has one. He stands in his place again when this goes.
class PulledGuard {
public:
    // Holds no guard, so Lower does nothing. ArmPull starts with this until it knows its target.
    PulledGuard() = default;
    explicit PulledGuard(Handle<Node> building);

    // Also tells ArmPull on which side of the target the arm should come out.
    explicit operator bool() const { return shift_ != nullptr; }
    void Lower(float distance) const;

private:
    struct Shift;
    std::shared_ptr<Shift> shift_;  ///< shared, since effects can be copied
};

// Remembers how far the sprite has been moved, so that exactly this much can be undone. It cannot
// be copied, since each copy would lift the guard once more when it goes.
struct PulledGuard::Shift {
    explicit Shift(Handle<Node> sprite) : sprite(sprite) {}
    Shift(const Shift&) = delete;
    // Runs when the last copy of the effect is gone, so the guard also comes back if the effect is
    // cut short in the middle of a pull.
    ~Shift() { Lower(0); }

    /// Only by the change, since the guard may be moving.
    void Lower(float distance) {
        // Going from 0.03 to 0.05 moves him down by 0.02, wherever he is by then. Nothing happens
        // once the sprite is gone.
        if (sprite && distance != lowered) {
            sprite->SetPosition(sprite->Position() - kUp * (distance - lowered));
            lowered = distance;
        }
    }

    const Handle<Node> sprite;
    float lowered = 0;
};

PulledGuard::PulledGuard(Handle<Node> building) {
    // A null target, a building without this skin and a skin without its sprite all end the same
    // way: no Shift, and a false PulledGuard.
    const Handle<ZARN_GuardSkin> guard = building ? building->Get<ZARN_GuardSkin>() : nullptr;
    if (guard && guard->ds) {
        shift_ = std::make_shared<Shift>(guard->ds->GetNode());
    }
}

void PulledGuard::Lower(float distance) const {
    if (shift_) {
        shift_->Lower(distance);
    }
}

constexpr float kArmSize = 2.1f;
constexpr float kRises = 0.12f;  ///< after the ground has cracked
constexpr float kGrips = 1.25f;  ///< after that
// Long enough for the arm to sink and fade out, which it has done 2.27 seconds after the ground
// cracked.
constexpr float kGrabSeconds = 2.35f;

/// How far the arm stands out, in its own sizes, by the seconds since it began to rise.
float NdArmRise(float seconds) {
    // Hidden at -1.05, fully out from 0.833 to 1.033, then slipping a little until the grip, and
    // dragged under by 1.967. The callers multiply by kArmSize, so it starts 2.1 * 1.05 = 2.205
    // below the ground.
    static const Curve curve = Curve::Eased({{0, -1.05f},
                                             {0.633f, -0.12f},
                                             {0.833f, 0},
                                             {1.033f, 0},
                                             {1.167f, -0.02f},
                                             {1.3f, -0.04f},
                                             {1.833f, -0.85f},
                                             {1.967f, -1.05f}});
    return curve.At(seconds);
}

void CrackGround(Seq& fx, Vec3 at) {
    fx.Ground(NH_CRACK, {.at = Gd(at),
                         .life = 2.6f,
                         .size = {0.4f, 0.9f},
                         .alpha = true,
                         .fin = 0.03f,
                         .hold = 0.6f,
                         .rot = kAnyAngle});
    // The angle is rolled here, not left to the quad, because the look is used twice and both
    // layers must lie the same way. The second is a little higher and smaller than the first.
    QuadLook veins{.at = Gd(at, 0.052f),
                   .life = 2.3f,
                   .size = {0.25f, 0.62f},
                   .alpha = true,
                   .fin = 0.05f,
                   .hold = 0.5f,
                   .rot = kAnyAngle()};
    fx.Ground(NH_VEINS, veins);
    // They glow, too.
    veins.at = Gd(at, 0.054f);
    veins.size = {0.22f, 0.55f};
    veins.alpha = false;
    veins.color = {0.45f, 1, 0.25f, 0.9f};
    fx.Ground(NH_VEINS, veins);
    // The speeds are rolled on each pass, so every piece flies its own way.
    for (int i = 0; i < 4; ++i) {
        fx.Bill(NH_DEBRIS,
                {.at = Gd(at, 0.15f),
                 .life = {0.6f, 0.9f},
                 .size = {0.06f, 0.1f},
                 .alpha = true,
                 .fin = 0.02f,
                 .spin = {-400, 400},
                 .v = Compass(kAnyAngle()) * Roll(0.8f, 1.8f)() + kUp * Roll(1.8f, 2.8f)(),
                 .grav = true});
    }
    fx.Kick(-kUp, 3, 0.12f);
    fx.Impact(DOC, MEDIUM, at, 0.4f, "ND833");
}

void RaiseDust(Seq& fx, Vec3 at) {
    // Shared by the dust and the smoke, so that both rise from one spot.
    const Vec3 aside(Roll(-0.3f, 0.3f)(), 0, Roll(-0.3f, 0.3f)());
    fx.Bill(W_DUST, {.at = Gd(at + aside, 0.12f),
                     .life = {0.7f, 1.1f},
                     .size = {0.1f, 0.32f},
                     .color = {0.82f, 0.74f, 0.58f, 0.6f},
                     .alpha = true,
                     .rot = kAnyAngle,
                     .v = kUp * Roll(0.25f, 0.5f)() + InBall() * 0.25f});
    if (Random::Shared().Chance(0.4f)) {
        fx.Bill(kSmokeFilm.Film(), {.at = Gd(at + aside, 0.12f),
                                    .life = {1.2f, 1.8f},
                                    .size = {0.15f, 0.5f},
                                    .color = {0.35f, 0.52f, 0.25f, 0.4f},
                                    .fin = 0.12f,
                                    .v = kUp * 0.45f});
    }
}

/// One grab of the arm.
struct ArmPull {
    Vec3 grip{0};  ///< what it reaches for
    Vec3 at{0};    ///< where it comes out
    SkA arm{};
    PulledGuard guard{};

    // The order matters: BreakOut finds the places and the guard, Summon makes the arm, and only
    // then can Reach move it, in the same step. The grip comes at 0.12 + 1.25 = 1.37 seconds.
    bool operator()(Seq& fx) {
        if (fx.First()) {
            BreakOut(fx);
        }
        if (fx.Once(kRises)) {
            Summon(fx);
        }
        if (fx.t >= kRises) {
            Reach(fx, fx.t - kRises);
        }
        if (fx.Once(kRises + kGrips)) {
            Grip(fx);
        }
        return fx.t < kGrabSeconds;
    }

private:
    // Aims at the middle of a building as it is seen, put on the ground. Without a building, or
    // where that point has no place on the ground, the aimed point serves.
    void BreakOut(Seq& fx) {
        const Handle<Node> target = fx.aim.cast.target;
        const Handle<Building> building = target ? target->Get<Building>() : nullptr;
        grip =
            building ? Gd(FxGround::ToFlat(VisualCenter(*building)).value_or(fx.aim.g)) : fx.aim.g;
        guard = PulledGuard(target);
        // Behind a guard, or before whatever else stands there.
        at = grip + fx.aim.dir * (guard ? 0.12f : -0.55f);
        CrackGround(fx, at);
    }

    void Summon(Seq& fx) {
        arm = MakeSk(fx, "ND_DEMON_ARM");
        arm.Set("_GlowCol", {0.5f, 1.8f, 0.35f});
        arm.Set("_Glow", 0.35f);
        arm.Set("_Rim", {0.55f, 0.3f, 0.9f, 0.7f});
    }

    // Works from the seconds since the arm began to rise, the same clock for the height, the
    // animation and the guard. The guard is pulled even if there is no arm to show.
    void Reach(Seq& fx, float risen) {
        if (arm) {
            // Looks away from the grip: along the aim when it stands behind a guard, and against
            // it when it stands before the target.
            arm.GetNode()->SetLocalPose(Gd(at, NdArmRise(risen) * kArmSize),
                                        LookRotation(-Flat(grip - at)), Vec3(kArmSize));
            arm.Play("GRAB", risen);
            // Fades from 1.9 to 2.15, when the curve has nearly or fully taken it under.
            arm.Fade(1 - Clamp01(4 * (risen - 1.9f)));
        }
        // Dust only while the arm pushes up or is dragged down, not while it stands still.
        const bool moves = risen < 0.7f || (risen > kGrips && risen < 1.9f);
        if (moves && fx.Every(0.09f)) {
            RaiseDust(fx, at);
        }
        // Down and up again in one half wave: 0 at the grip, 0.09 at 1.6 and back to 0 at 1.95,
        // before the effect ends.
        const float pull = Clamp01((risen - kGrips) / 0.7f);
        guard.Lower(0.09f * std::sin(kPi * pull));
    }

    void Grip(Seq& fx) const {
        DmBurst(fx, grip, {.size = 0.85f, .force = HEAVY, .source = "ND833"});
        fx.Kick(-kUp, 5, 0.2f);
        fx.Ground(DL_RING, {.at = Gd(grip),
                            .life = 0.45f,
                            .size = {0.2f, 0.7f},
                            .color = kWhite.WithAlpha(0.5f),
                            .fin = 0.05f});
        fx.Sound("nd_toxic_erupt", {.volume = 0.6f, .at = grip});
    }
};

}  // namespace

// Keeps the seal and the smoke going and starts the grabs, which then run as effects of their own.
bool NdHoaCot(Seq& fx) {
    constexpr float kEnd = 6.7f;
    fx.BiasAt(fx.aim.g);
    if (fx.First()) {
        fx.Sound("nd_curse");
    }
    // Drawn anew at each step, so it can turn and fade by the clock: in over the first 0.35
    // seconds, out over the last 0.6.
    fx.Ground(NH_SEAL, {.at = Gd(fx.aim.g, 0.045f),
                        .life = kThisFrame,
                        .size = 0.75f,
                        .color = kWhite.WithAlpha(0.85f * Clamp01(fx.t / 0.35f) *
                                                  Clamp01((kEnd - fx.t) / 0.6f)),
                        .alpha = true,
                        .rot = 6 * fx.t});
    if (fx.t < 0.5f && fx.Every(0.08f)) {
        fx.Kick(InBall(), 2.5f, 0.07f);
    }
    if (fx.Every(0.45f, {.from = 0.2f, .to = 6.2f})) {
        const Vec3 aside(Roll(-0.5f, 0.5f)(), 0.1f, Roll(-0.5f, 0.5f)());
        fx.Bill(kSmokeFilm.Film(), {.at = fx.aim.g + aside,
                                    .life = {1.8f, 2.6f},
                                    .size = {0.2f, 0.7f},
                                    .color = {0.35f, 0.5f, 0.25f, 0.4f},
                                    .fin = 0.15f,
                                    .v = kUp * Roll(0.35f, 0.6f)()});
    }
    // At 0.2, 2.25 and 4.3 seconds. Each lasts 2.35, so one is still fading when the next begins,
    // and the last is over at 6.65, just before kEnd.
    for ([[maybe_unused]] const int grab : fx.Due({.from = 0.2f, .every = 2.05f, .count = 3})) {
        ZARN_SkillBench::Play(fx.aim, ArmPull{});
    }
    return fx.t < kEnd;
}

}  // namespace Orvessa::Keepwright::Skills
