// The sect's fire tokens: one that is thrown, and six that circle the hero.
#include <array>

#include "core/easing.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "launch/option.hpp"
#include "skills/minh_giao/minh_giao.hpp"

namespace Orvessa::Keepwright::Skills {

// ---- A spinning token flies at the target, sets it on fire, and returns to the hand

namespace {

/// When the token is let go.
constexpr NumberOption ReleaseAt{"-zarnmg205rel", 0.22f};
// Used both for the hit's time and for the path. The two have to agree, or the burst would come
// while the token is still on its way.
constexpr float kFlight = 0.36f;
constexpr float kReturn = 0.5f;

// Keeps one token from the first frame to the last; a new cast gets a new one.
struct TokenThrow {
    Token token{};

    // Order matters in the first frame: the token must be made before Fly puts it. Everything
    // afterwards runs on times counted from the release or from the hit, so moving ReleaseAt
    // shifts the whole skill without changing its pace.
    bool operator()(Seq& fx) {
        const float hit = ReleaseAt() + kFlight;
        const float radius = 0.8f * fx.aim.Metres(1);
        fx.aim.Follow();
        fx.BiasAt(fx.aim.Along(0.5f));
        if (fx.First()) {
            token = Token(fx, {.glow = 1.6f, .trailWidth = 0.14f, .trailLength = 18});
            fx.Sound("mg_token_throw", {.priority = ZarnPrio::PlayerAction, .volume = 0.9f});
        }
        // Negative at first: -0.22 in the opening frame with the default release.
        Fly(fx, fx.t - ReleaseAt());
        if (fx.Once(hit)) {
            Burst(fx, radius);
        }
        Burn(fx, fx.t - hit, radius);
        return fx.t < hit + 1.3f;
    }

private:
    void Fly(Seq& fx, float flown) {
        const Vec3 hand = fx.aim.from + kUp * 1.15f + fx.aim.dir * 0.3f + fx.aim.side * 0.15f;
        if (flown < 0 && fx.Every(0.03f)) {
            const Vec3 from = hand + Normalized(InBall()) * 0.45f;
            // Divides by the ember's own life, so a start 0.45 away is covered exactly by the time
            // it goes out. Both 0.22 have to change together.
            Ember(fx, from, (hand - from) / 0.22f,
                  {.size = {0.03f, 0.06f}, .life = 0.22f, .alpha = 0.9f});
        }
        // From here on the token is only caught at the hand, frame after frame, while the fire at
        // the target burns down.
        if (flown >= kFlight + kReturn) {
            token.Catch(hand);
            return;
        }
        const Vec3 at = PlaceAt(fx.aim, hand, flown);
        // It is put even before the release, with alpha 0, so it follows the hand unseen. The
        // turning is 1260 degrees a second, or three and a half rounds.
        token.Put({.at = at,
                   .size = 0.7f,
                   .face = AngleAxis(1260 * fx.t, kUp) * fx.aim.dir,
                   .alpha = flown >= 0 ? 1.0f : 0.0f});
        if (flown >= 0 && fx.Every(0.035f)) {
            GFlame(fx, at + InBall() * 0.08f,
                   {.height = {0.25f, 0.4f}, .life = 0.35f, .alpha = 0.85f});
        }
    }

    // Two curves that share their ends, hand and target, and bulge to opposite sides. Before the
    // release the clamp holds the token at the hand. The way back needs no clamp, as Fly stops
    // asking once it is complete.
    static Vec3 PlaceAt(const Aim& aim, Vec3 hand, float flown) {
        const Vec3 end = aim.g + kUp * 0.55f;
        const Vec3 middle = Lerp(hand, aim.g, 0.5f);
        if (flown < kFlight) {
            return Bez(hand, middle + kUp * 0.8f + aim.side * 0.5f, end, Clamp01(flown / kFlight));
        }
        const float back = (flown - kFlight) / kReturn;
        return Bez(end, middle + kUp * 1.2f - aim.side * 0.6f, hand, back * back);
    }

    static void Burst(Seq& fx, float radius) {
        Log::Info("[BENCH] MG205 NO t={}", Format::Number(fx.t, "0.00"));
        MgBurst(fx, fx.aim.g, 0.8f * radius, 1);
        fx.Kick(fx.aim.dir, 5, 0.18f);
        Seal(fx, fx.aim.g,
             {.size = Metres(0.4f * radius, 0.62f * radius),
              .life = 1.1f,
              .fin = 0.05f,
              .hold = 0.4f,
              .spin = 60,
              .color = kEmber.WithAlpha(0.42f)});
        fx.Impact(DOC, MEDIUM, fx.aim.g, radius, "MG205");
        fx.Sound("mg_holyfire_burst");
    }

    /// A ring of flames that spreads, and what goes on burning within.
    static void Burn(Seq& fx, float since, float radius) {
        constexpr float kSpreads = 0.35f;
        constexpr float kBurns = 1.1f;
        if (since > 0 && since < kSpreads && fx.Every(0.03f)) {
            // At 0.0875 seconds, a quarter of the time, the root gives 0.5 and the ring is halfway
            // out. It slows towards the rim.
            const float reached = radius * std::sqrt(since / kSpreads);
            for (int i = 0; i < 4; ++i) {
                GFlame(fx, Gd(fx.aim.g + Compass(kAnyAngle()) * reached, 0.02f),
                       {.height = {0.35f, 0.6f}, .life = {0.6f, 0.9f}, .alpha = 0.9f});
            }
        }
        if (since > 0 && since < kBurns && fx.Every(0.09f)) {
            GFlame(fx, Gd(fx.aim.g + Compass(kAnyAngle()) * Roll(0, 0.8f * radius)(), 0.02f),
                   {.height = {0.2f, 0.38f}, .life = 0.7f, .alpha = 0.75f * (1 - since / kBurns)});
        }
    }
};

}  // namespace

EffectStep MgPhanTam() {
    return TokenThrow{};
}

// ---- Six tokens circle the hero, and fly off at the end

namespace {

/// For how long they circle.
constexpr NumberOption OrbitSeconds{"-zarnmg861sec", 8};

// Holds its six tokens between frames; Summon fills them once, and Circle moves them in each frame
// after that.
struct TokenOrbit {
    std::array<Token, 6> tokens{};

    bool operator()(Seq& fx) {
        const float end = OrbitSeconds();
        // Without a hero there is nothing to circle, so this ends the effect at once, before a
        // token is made.
        if (!fx.FollowHero()) {
            return false;
        }
        if (fx.First()) {
            Summon(fx);
        }
        // Twice the time since the last half second began, held between 0 and 1. Circle and Glow
        // both take it, so tokens and embers leave together.
        const float leaving = Clamp01((fx.t - (end - 0.5f)) * 2);
        Circle(fx, leaving);
        Glow(fx, end, leaving);
        return fx.t < end;
    }

private:
    void Summon(Seq& fx) {
        for (Token& token : tokens) {
            token = Token(
                fx, {.trail = kTrail.WithAlpha(0.55f), .trailWidth = 0.06f, .trailLength = 10});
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

    void Circle(Seq& fx, float leaving) {
        constexpr float kArrives = 0.6f;
        const float arrived = Easing::Smooth(fx.t / kArrives);
        // Starts at 0.15, settles at 0.95 once they have arrived, and opens to 1.55 as they fly
        // off.
        const float radius = 0.15f + 0.8f * arrived + 0.6f * leaving;
        const float height = 0.1f + 0.95f * arrived + 1.6f * leaving * leaving;
        // The second part begins at 324 because that is where 0.6 seconds at 540 degrees a second
        // end. The three numbers depend on each other.
        const float turned = fx.t < kArrives ? 540 * fx.t : 324 + 75 * (fx.t - kArrives);
        // One question for the whole ring. Asked inside the loop, the timer would be shared out
        // among the tokens.
        const bool burns = leaving < 0.9f && fx.Every(0.11f);
        for (int i = 0; i < Count(tokens); ++i) {
            const Vec3 outward = Compass(turned + 60.0f * i);
            // Neighbours are 1.05 radians apart, close to a sixth of a full wave, so the ring
            // ripples rather than bobs as one.
            const float bob = 0.12f * std::sin(2.4f * fx.t + 1.05f * i);
            const Vec3 at = fx.aim.from + outward * radius + kUp * (height + bob);
            tokens.at(i).Put({.at = at,
                              .size = 0.5f,
                              .face = outward,
                              .up = TurnedTo(kUp, outward, 0.12f),
                              .alpha = 1 - leaving});
            // Ends at 0.9, short of whole, while the alpha above takes care of the rest.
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
            // Laid anew in each frame for one frame's life, so that it keeps to the hero's feet
            // and turns with the time.
            fx.Ground(M_RING, {.at = Gd(fx.aim.from, 0.045f),
                               .life = kThisFrame,
                               .size = Metres(0.55f),
                               .color = {0.45f, 1, 0.6f, 0.45f},
                               .rot = -40 * fx.t});
            if (fx.Every(0.15f)) {
                Ember(fx, fx.aim.from + InBall() * 0.5f + kUp * 0.3f, kUp * 0.8f,
                      {.size = {0.04f, 0.07f}, .alpha = 0.8f});
            }
        }
        if (leaving > 0 && fx.Every(0.06f)) {
            // The height rises from 1.2 to 2.7 with `leaving`, roughly along with the tokens.
            Ember(fx, fx.aim.from + kUp * (1.2f + 1.5f * leaving) + InBall() * 0.8f, kUp,
                  {.size = {0.05f, 0.09f}, .life = 0.5f, .alpha = 0.9f});
        }
    }
};

}  // namespace

EffectStep MgLenhPhap() {
    return TokenOrbit{};
}

}  // namespace Orvessa::Keepwright::Skills
