// The hero floats under a great sword, while six others strike from behind it. In the end all of
// them dive into the ground.
#include <array>

#include "core/easing.hpp"
#include "launch/option.hpp"
#include "skills/doan_thi/cells.hpp"
#include "skills/doan_thi/effects.hpp"
#include "skills/doan_thi/meridian_burst.hpp"
#include "skills/doan_thi/meridian_sword.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// How high the hero floats, in metres.
constexpr NumberOption FloatHeight{"-zarnlmfly", 1.5f};

constexpr float kLands = MeridianSword::kDive.to;
constexpr Color kPaleJade{0.75f, 1, 0.95f};

/// What a point raised by so many metres is moved by in the 2D view.
Vec3 Lift2D(float metres) {
    return {ZARN_World3D::ScreenDir(kUp * metres), 0};
}

/// Rises, hovers, and comes down again.
float LiftAt(float time) {
    constexpr Span kHover{.from = 0.45f, .to = 2.5f};
    if (time < kHover.from) {
        return Easing::Smooth(time / kHover.from);
    }
    return time < kHover.to ? 1 + 0.04f * std::sin(5 * (time - kHover.from))
                            : Clamp01(1 - (time - kHover.to) / 0.45f);
}

void FloatingAura(Seq& fx, float lift, float height) {
    const Vec3 at = fx.aim.from;
    // The hero's shadow shrinks as it rises.
    fx.Ground(D_GLOW, {.at = Gd(at, 0.042f),
                       .life = kThisFrame,
                       .size = 0.3f - 0.06f * lift,
                       .color = {0.02f, 0.03f, 0.04f, 0.6f * lift},
                       .alpha = true});
    fx.Ground(K_SPIRAL, {.at = at,
                         .life = kThisFrame,
                         .size = 0.38f,
                         .color = {0.6f, 1, 0.9f, 0.45f * lift},
                         .rot = -260 * fx.t});
    if (fx.Every(0.06f)) {
        fx.Bill(K_MOTES, {.at = at + InBall() * 0.35f + kUp * 0.1f,
                          .life = 0.5f,
                          .size = {0.05f, 0.1f},
                          .color = {0.7f, 1, 0.95f, 0.7f * lift},
                          .fin = 0.1f,
                          .v = kUp * (0.5f + 2.2f * height)});
    }
    if (fx.Every(0.12f)) {
        fx.Bill(kSmokeFilm.Film(), {.at = at + InBall() * 0.4f + kUp * 0.1f,
                                    .life = 1,
                                    .size = {0.12f, 0.35f},
                                    .color = {0.55f, 0.5f, 0.42f, 0.35f * lift},
                                    .v = Compass(kAnyAngle()) * 0.8f});
    }
}

/// Hangs over the hero, turns to the target, and dives with the others.
struct GuideSword {
    QiSword sword{};

    void Tick(Seq& fx, Vec3 chest) {
        const Vec3 hover = chest + kUp * 1.9f;
        const Vec3 goal = Gd(fx.aim.g, 0.9f);
        const float dived = InverseLerp(MeridianSword::kDive.from, kLands, fx.t);
        const float gone = Clamp01((fx.t - 2.5f) / 0.3f);
        if (gone >= 1) {
            sword.Hide();
            return;
        }
        sword.PlaceQi(Lerp(hover, goal, dived * dived), 2.8f,
                      TurnedTo(-kUp, goal - hover, (fx.t - 1.2f) / 0.6f));
        sword.Shine(0.85f * Easing::Smooth(fx.t / 0.4f) * (1 - gone), 1.6f + 2 * dived);
        sword.Dissolve(gone);
    }
};

struct SixMeridians {
    GuideSword guide{};
    std::array<MeridianSword, MeridianSword::kCount> swords{};

    bool operator()(Seq& fx) {
        fx.aim.Follow();
        if (fx.First()) {
            Summon(fx);
        }
        const float lift = LiftAt(fx.t);
        const float height = FloatHeight() * lift;
        if (fx.aim.cast.hero) {
            fx.aim.cast.hero->Rig().card.VisLunge = Lift2D(height);
        }
        if (lift > 0.05f) {
            FloatingAura(fx, lift, height);
        }
        fx.BiasAt(fx.aim.Along(0.45f));

        const MeridianSword::Field field{.chest = fx.aim.from + kUp * (height + 0.9f),
                                         .target = Gd(fx.aim.g, 0.7f),
                                         .facing = fx.aim.dir};
        guide.Tick(fx, field.chest);
        RisingMotes(fx, field);
        TickSwords(fx, field);
        if (fx.Once(kLands)) {
            MeridianBurst(fx);
        }
        return fx.t < 3.4f;
    }

private:
    void Summon(Seq& fx) {
        fx.Sound("dt_lm_summon", {.priority = ZarnPrio::PlayerAction});
        fx.Ground(K_SEAL, {.at = Gd(fx.aim.from, 0.04f),
                           .life = 2,
                           .size = {0.3f, 0.48f},
                           .color = {0.5f, 0.9f, 0.8f, 0.35f},
                           .fin = 0.15f,
                           .hold = 0.7f,
                           .spin = 20});
        guide.sword = QiSword(fx, {.color = kPaleJade});
        fx.AtEnd([hero = fx.aim.cast.hero] {
            if (hero) {
                hero->Rig().card.VisLunge = Vec3(0);
            }
        });
    }

    static void RisingMotes(Seq& fx, const MeridianSword::Field& field) {
        if (fx.Every(0.05f, {.to = 0.6f})) {
            fx.Bill(K_MOTES, {.at = field.chest - field.facing * 0.55f + kUp * Roll(0.4f, 2.8f)() +
                                    InBall() * 0.3f,
                              .life = 0.6f,
                              .size = {0.06f, 0.14f},
                              .color = kPaleJade.WithAlpha(0.7f),
                              .fin = 0.1f,
                              .v = kUp * 0.6f});
        }
    }

    void TickSwords(Seq& fx, const MeridianSword::Field& field) {
        if (fx.t < MeridianSword::kAppears) {
            return;
        }
        for (int i = 0; i < Count(swords); ++i) {
            if (fx.Once(MeridianSword::kAppears)) {
                swords[i] = MeridianSword(fx, i);
            }
            swords[i].Tick(fx, field);
        }
    }
};

}  // namespace

EffectStep DtLucMach() {
    return SixMeridians{};
}

}  // namespace Orvessa::Keepwright::Skills
