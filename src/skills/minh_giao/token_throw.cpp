// A spinning token flies at the target, sets it on fire, and returns to the hand.
#include "core/format.hpp"
#include "core/log.hpp"
#include "launch/option.hpp"
#include "skills/minh_giao/effects.hpp"
#include "skills/minh_giao/kit.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// When the token is let go.
constexpr NumberOption ReleaseAt{"-zarnmg205rel", 0.22f};
// Seconds from the hand to the target. The moment of the hit is reckoned from it as well, so the
// burst comes when the token arrives.
constexpr float kFlight = 0.36f;
constexpr float kReturn = 0.5f;

struct TokenThrow {
    Token token{};

    // Follow comes first, because the hand, the target and the path are all read from the aim
    // afterwards. With the default release the hit falls at 0.58, the catch at 1.08 and the end at
    // 1.88.
    bool operator()(Seq& fx) {
        const float hit = ReleaseAt() + kFlight;
        const float radius = 0.8f * fx.aim.Metres(1);
        fx.aim.Follow();
        fx.BiasAt(fx.aim.Along(0.5f));
        if (fx.First()) {
            token = Token(fx, {.glow = 1.6f, .trailWidth = 0.14f, .trailLength = 18});
            fx.Sound("mg_token_throw", {.priority = ZarnPrio::PlayerAction, .volume = 0.9f});
        }
        Fly(fx, fx.t - ReleaseAt());
        if (fx.Once(hit)) {
            Burst(fx, radius);
        }
        Burn(fx, fx.t - hit, radius);
        return fx.t < hit + 1.3f;
    }

private:
    // `flown` is negative until the token is let go. Until then it is put at the hand with no
    // alpha, and embers gather there.
    void Fly(Seq& fx, float flown) {
        const Vec3 hand = fx.aim.from + kUp * 1.15f + fx.aim.dir * 0.3f + fx.aim.side * 0.15f;
        if (flown < 0 && fx.Every(0.03f)) {
            const Vec3 from = hand + Normalized(InBall()) * 0.45f;
            // Speed is distance over lifetime, so each ember reaches the hand just as it dies.
            Ember(fx, from, (hand - from) / 0.22f, 0.22f);
        }
        // Returns early, so PlaceAt is not asked for a place beyond the end of the way back.
        if (flown >= kFlight + kReturn) {
            token.Catch(hand);
            return;
        }
        const Vec3 at = PlaceAt(fx.aim, hand, flown);
        token.Put({.at = at,
                   .size = 0.7f,
                   .face = AngleAxis(1260 * fx.t, kUp) * fx.aim.dir,
                   .alpha = flown >= 0 ? 1.0f : 0.0f});
        if (flown >= 0 && fx.Every(0.035f)) {
            GFlame(fx, at + InBall() * 0.08f,
                   {.height = {0.25f, 0.4f}, .life = 0.35f, .alpha = 0.85f});
        }
    }

    // The way out bends to one side and the way back to the other, which makes a loop. Both meet
    // at `end` when `flown` is kFlight. The way back is squared to start slowly: after half its
    // time it has covered a quarter.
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
              .hold = 0.4f,
              .spin = 60});
        fx.Impact(DOC, MEDIUM, fx.aim.g, radius, "MG205");
        fx.Sound("mg_holyfire_burst");
    }

    /// A ring of flames that spreads, and what goes on burning within.
    static void Burn(Seq& fx, float since, float radius) {
        constexpr float kSpreads = 0.35f;
        constexpr float kBurns = 1.1f;
        if (since > 0 && since < kSpreads && fx.Every(0.03f)) {
            // The root makes the ring fast at first: after a quarter of its time it is already
            // halfway out.
            const float reached = radius * std::sqrt(since / kSpreads);
            for (int i = 0; i < 4; ++i) {
                GFlame(fx, Gd(fx.aim.g + Compass(kAnyAngle()) * reached, 0.02f),
                       {.height = {0.35f, 0.6f}, .life = {0.6f, 0.9f}, .alpha = 0.9f});
            }
        }
        if (since > 0 && since < kBurns && fx.Every(0.09f)) {
            // Later flames are fainter: 0.75 at first, half of that at 0.55 seconds, and nearly
            // nothing at 1.1.
            GFlame(fx, Gd(fx.aim.g + Compass(kAnyAngle()) * Roll(0, 0.8f * radius)(), 0.02f),
                   {.height = {0.2f, 0.38f}, .life = 0.7f, .alpha = 0.75f * (1 - since / kBurns)});
        }
    }
};

}  // namespace

EffectStep MgPhanTam() {
    return TokenThrow{};
}

}  // namespace Orvessa::Keepwright::Skills
