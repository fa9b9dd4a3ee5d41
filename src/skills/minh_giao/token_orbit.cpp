// Six tokens circle the hero, and fly off at the end.
#include <array>

#include "core/easing.hpp"
#include "launch/option.hpp"
#include "skills/minh_giao/effects.hpp"
#include "skills/minh_giao/kit.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// For how long they circle.
constexpr NumberOption OrbitSeconds{"-zarnmg861sec", 8};

// The tokens live in the step itself, so they last from frame to frame and each cast has its own
// six.
struct TokenOrbit {
    std::array<Token, 6> tokens{};

    bool operator()(Seq& fx) {
        const float end = OrbitSeconds();
        // Comes before anything that reads the hero's place. When there is no hero to follow, the
        // effect ends here.
        if (!fx.FollowHero()) {
            return false;
        }
        if (fx.First()) {
            Summon(fx);
        }
        // Stays 0 until half a second before the end and reaches 1 at the end. With 8 seconds,
        // 7.75 gives 0.5.
        const float leaving = Clamp01((fx.t - (end - 0.5f)) * 2);
        Circle(fx, leaving);
        Glow(fx, end, leaving);
        return fx.t < end;
    }

private:
    void Summon(Seq& fx) {
        for (Token& token : tokens) {
            token =
                Token(fx, {.trail = JADE.WithAlpha(0.55f), .trailWidth = 0.06f, .trailLength = 10});
        }
        fx.Sound("mg_token_summon", {.priority = ZarnPrio::PlayerAction});
        Seal(fx, fx.aim.from, {.size = Metres(0.4f, 1.1f), .life = 1.4f, .fin = 0.08f, .spin = 80});
        fx.Bill(M_PILLAR, {.at = fx.aim.from + kUp * 0.9f,
                           .life = 0.7f,
                           .size = Metres(0.4f, 1),
                           .color = {0.7f, 1, 0.8f, 0.8f},
                           .fin = 0.05f});
        for (int i = 0; i < 6; ++i) {
            GFlame(fx, fx.aim.from + Compass(60.0f * i) * 0.5f, {.height = 0.6f, .alpha = 0.9f});
        }
    }

    // Places all six from the time alone. They spiral out to a radius of 0.95 and a height of 1.05
    // in the first 0.6 seconds, and `leaving` adds up to 0.6 and 1.6 to these, the height slowly
    // at first because it is squared.
    void Circle(Seq& fx, float leaving) {
        constexpr float kArrives = 0.6f;
        const float arrived = Easing::Smooth(fx.t / kArrives);
        const float radius = 0.15f + 0.8f * arrived + 0.6f * leaving;
        const float height = 0.1f + 0.95f * arrived + 1.6f * leaving * leaving;
        // 540 degrees a second for 0.6 seconds makes 324, where the slower turning takes over.
        // Change one of these numbers alone and the ring jumps.
        const float turned = fx.t < kArrives ? 540 * fx.t : 324 + 75 * (fx.t - kArrives);
        // Asked once before the loop, so that all six tokens flare in the same frame.
        const bool burns = leaving < 0.9f && fx.Every(0.11f);
        for (int i = 0; i < Count(tokens); ++i) {
            const Vec3 outward = Compass(turned + 60.0f * i);
            // 1.05 radians is about 60 degrees, the same step as between tokens, so one wave runs
            // round the ring.
            const float bob = 0.12f * std::sin(2.4f * fx.t + 1.05f * i);
            const Vec3 at = fx.aim.from + outward * radius + kUp * (height + bob);
            tokens.at(i).Put({.at = at,
                              .size = 0.5f,
                              .face = outward,
                              .up = TurnedTo(kUp, outward, 0.12f),
                              .alpha = 1 - leaving});
            tokens.at(i).Dissolve(0.9f * leaving);
            tokens.at(i).Shine(1 + 0.2f * std::sin(i + 5 * fx.t));
            if (burns) {
                GFlame(fx, at + kUp * 0.16f,
                       {.height = 0.22f, .life = 0.3f, .alpha = 0.7f, .v = kUp * 0.3f});
            }
        }
    }

    static void Glow(Seq& fx, float end, float leaving) {
        if (fx.In({.from = 0.3f, .to = end - 0.3f})) {
            // Lives for one frame and is laid anew in the next, which keeps it under a moving
            // hero.
            fx.Ground(M_RING, {.at = Gd(fx.aim.from, 0.045f),
                               .life = kThisFrame,
                               .size = Metres(0.55f),
                               .color = {0.45f, 1, 0.6f, 0.45f},
                               .rot = -40 * fx.t});
            if (fx.Every(0.15f)) {
                Ember(fx, fx.aim.from + InBall() * 0.5f + kUp * 0.3f, kUp * 0.8f);
            }
        }
        if (leaving > 0 && fx.Every(0.06f)) {
            // Starts higher as `leaving` grows, from 1.2 up to 2.7, and so keeps near the rising
            // tokens.
            Ember(fx, fx.aim.from + kUp * (1.2f + 1.5f * leaving) + InBall() * 0.8f, kUp, 0.5f);
        }
    }
};

}  // namespace

EffectStep MgLenhPhap() {
    return TokenOrbit{};
}

}  // namespace Orvessa::Keepwright::Skills
