// Six tokens draw a star of light in the sky, rain fire from it, and dive into its middle.
#include <array>

#include "core/easing.hpp"
#include "core/format.hpp"
#include "core/log.hpp"
#include "launch/option.hpp"
#include "skills/minh_giao/minh_giao.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// How high the tokens hover, in metres.
constexpr NumberOption HoverHeight{"-zarnmg211h", 2.6f};

// Moments on the effect's clock, and they must stay in this order. The dive is divided by the gap
// between kDive and kBlast, 0.18 seconds, and would break if that gap closed.
constexpr float kArrive = 0.6f;
constexpr float kRain = 1.25f;
constexpr float kDive = 2.3f;
constexpr float kBlast = 2.48f;

/// A drop of the rain.
struct Meteor {
    // Both ends are fixed when the drop is made, so the path stays straight while the tokens turn
    // on and the aim moves.
    Vec3 from{0};
    Vec3 to{0};
    float began = 0;
};

// MoveTokens writes the places of the tokens, and the star and the rain read them. It therefore
// has to run before both in a frame, or the lines would lag behind the tokens and the first drops
// would start from the wrong spot.
struct Hexagram {
    std::array<Token, 6> tokens{};
    std::array<Vec3, 6> places{};
    std::vector<Meteor> meteors{};
    Vec3 launch{0};

    bool operator()(Seq& fx) {
        const float radius = 0.85f * fx.aim.Metres(2);
        fx.aim.Follow();
        fx.BiasAt(fx.aim.Along(0.65f));
        if (fx.First()) {
            SetOut(fx);
        }
        MoveTokens(fx, radius);
        if (fx.t >= kArrive && fx.t < kBlast) {
            DrawStar(fx, radius);
        }
        if (fx.Every(0.045f, {.from = kRain, .to = kDive})) {
            DropMeteor(fx, radius);
        }
        // The test does the drawing as well: Fall paints the drop and tells whether it is still on
        // its way. The last drops, begun just before 2.3, land up to 0.1 seconds after the blast,
        // so this runs on past the end of the rain.
        std::erase_if(meteors, [&fx](const Meteor& meteor) { return !Fall(fx, meteor); });
        if (fx.Once(kBlast)) {
            Blast(fx, radius);
        }
        if (fx.Every(0.03f, {.from = kBlast, .to = kBlast + 1})) {
            Burn(fx, fx.t - kBlast, radius);
        }
        return fx.t < kBlast + 1.3f;
    }

private:
    void SetOut(Seq& fx) {
        // Taken once, so the tokens keep one starting point even if the aim moves during their
        // flight.
        launch = fx.aim.from + kUp * 1.2f;
        for (Token& token : tokens) {
            token = Token(fx, {.glow = 1.7f});
        }
        fx.Sound("mg_token_summon", {.priority = ZarnPrio::PlayerAction, .volume = 0.9f});
        fx.Sound("mg_token_throw",
                 {.priority = ZarnPrio::PlayerAction, .volume = 0.8f, .delay = 0.1f});
    }

    void MoveTokens(Seq& fx, float radius) {
        // Degrees turned so far: 40 a second at first, 200 a second once the rain begins. At the
        // dive that makes 92 plus 168, or 260. Adding the extra speed only for the time since
        // kRain keeps the angle from jumping there.
        const float turned = 40 * fx.t + 160 * std::max(fx.t - kRain, 0.0f);
        const float dive = Clamp01((fx.t - kDive) / (kBlast - kDive));
        // Asked once before the loop, so that one answer holds for all six tokens and they flame
        // together.
        const bool burns = fx.Every(0.06f);
        for (int i = 0; i < Count(tokens); ++i) {
            const Vec3 outward = Compass(60.0f * i + turned);
            const Vec3 hover = fx.aim.g + kUp * HoverHeight() + outward * (0.8f * radius);
            const bool arrives = fx.t < kArrive;
            // The flight ends at the hover point and the dive begins there with a share of 0, so
            // the two branches join. The square makes the dive gather speed: halfway through its
            // time, a token has covered a quarter of the way.
            places.at(i) =
                arrives ? Bez(launch, Lerp(launch, hover, 0.5f) + kUp * 1.4f + outward * 0.8f,
                              hover, Easing::Smooth(fx.t / kArrive))
                        : Lerp(hover, fx.aim.g + kUp * 0.4f + outward * 0.15f, dive * dive);
            // The tokens stay for 0.05 seconds into the blast, which covers their going. After
            // that only the trail is fed, and the flame below is skipped.
            if (fx.t >= kBlast + 0.05f) {
                tokens.at(i).Catch(places.at(i));
                continue;
            }
            // In flight a token lies flat and whirls; from its arrival it faces the ground. As the
            // dive ends, up nears the same downward direction as face, a case that Token::Put has
            // to settle with a facing of its own.
            tokens.at(i).Put({.at = places.at(i),
                              .size = 0.85f,
                              .face = arrives ? AngleAxis(900 * fx.t, kUp) * outward : -kUp,
                              .up = arrives ? kUp : TurnedTo(outward, -kUp, dive)});
            if (burns) {
                GFlame(fx, places.at(i) + kUp * 0.1f, {.life = 0.35f, .alpha = 0.85f});
            }
        }
    }

    /// Two triangles of light, over the seal on the ground.
    void DrawStar(Seq& fx, float radius) {
        // This lies inside DrawStar because the star is first drawn at the arrival. The seal lives
        // for 2.48 seconds and so outlasts the blast by 0.6.
        if (fx.Once(kArrive)) {
            Seal(fx, fx.aim.g,
                 {.size = Metres(0.5f * radius, 1.15f * radius),
                  .life = kBlast - kArrive + 0.6f,
                  .hold = 0.75f,
                  .spin = -30});
        }
        for (int i = 0; i < Count(places); ++i) {
            // Skipping one token each time closes two separate loops: 0, 2, 4 and back to 0, and
            // 1, 3, 5 and back to 1. The tokens end their dive 0.15 metres from the middle, not on
            // it, so this line keeps a length and a direction.
            const Vec3 way = places.at((i + 2) % places.size()) - places.at(i);
            fx.Stretch(M_STREAK, {.at = places.at(i),
                                  .life = kThisFrame,
                                  .size = 0.07f,
                                  .color = {0.5f, 1, 0.65f, 0.85f},
                                  .d = Normalized(way),
                                  .len = Length(way)});
        }
        if (fx.Every(0.05f)) {
            Ember(fx, fx.aim.g + InBall() * (0.7f * radius) + kUp * 0.2f, kUp * 1.6f,
                  {.life = 0.9f});
        }
    }

    void DropMeteor(Seq& fx, float radius) {
        // The square root spreads the drops evenly over the area. A random value of 0.25 lands at
        // half of the reach; used as it is, it would land at a quarter, and the drops would crowd
        // the middle.
        const float out = 0.95f * radius * std::sqrt(Random::Shared().Value());
        // The index must stay within 0 to 5, one for each token, as at() throws beyond that.
        meteors.push_back({.from = places.at(Random::Shared().Range(0, 6)),
                           .to = Gd(fx.aim.g + Compass(kAnyAngle()) * out),
                           .began = fx.t});
        if (Random::Shared().Chance(0.3f)) {
            fx.Sound("mg_fire_rain", {.priority = ZarnPrio::PlayerAction, .volume = 0.55f});
        }
    }

    /// False once it has landed.
    static bool Fall(Seq& fx, const Meteor& meteor) {
        constexpr float kFall = 0.28f;
        constexpr float kTail = 0.6f;
        const float share = (fx.t - meteor.began) / kFall;
        if (share >= 1) {
            fx.Bill(M_BURST, {.at = meteor.to + kUp * 0.25f,
                              .life = 0.3f,
                              .size = {0.1f, 0.22f},
                              .color = JADE_W.WithAlpha(0.9f),
                              .fin = 0.03f,
                              .rot = kAnyAngle});
            GFlame(fx, meteor.to, {.height = {0.45f, 0.7f}, .life = 1.1f, .alpha = 0.95f});
            return false;
        }
        // The squared share makes the drop fall faster and faster: after 0.14 of its 0.28 seconds
        // it is only a quarter of the way down.
        const Vec3 at = Lerp(meteor.from, meteor.to, share * share);
        const Vec3 down = Normalized(meteor.to - meteor.from);
        fx.Bill(M_ORB,
                {.at = at, .life = kThisFrame, .size = 0.1f, .color = {0.7f, 1, 0.8f, 0.95f}});
        fx.Stretch(M_STREAK, {.at = at - down * kTail,
                              .life = kThisFrame,
                              .size = 0.06f,
                              .color = {0.5f, 1, 0.65f, 0.8f},
                              .d = down,
                              .len = kTail});
        return true;
    }

    // Comes at the moment when the dive reaches its end, so the burst opens where the tokens meet.
    // The impact covers the full radius, while the burst and the fireball are given somewhat less.
    static void Blast(Seq& fx, float radius) {
        const Vec3 centre = fx.aim.g;
        Log::Info("[BENCH] MG211 NO t={}", Format::Number(fx.t, "0.00"));
        MgBurst(fx, centre, 0.9f * radius, 1.4f);
        GBall(fx, centre + kUp * 0.6f, 0.75f * radius, 0.75f);
        fx.Kick(fx.aim.dir, 8, 0.28f);
        fx.Bill(M_PILLAR, {.at = centre + kUp * 0.9f,
                           .life = 0.8f,
                           .size = Metres(0.45f, 1),
                           .color = {0.75f, 1, 0.85f},
                           .fin = 0.03f,
                           .hold = 0.3f});
        Seal(fx, centre,
             {.size = Metres(0.8f * radius, 0.95f * radius),
              .life = 0.7f,
              .fin = 0.02f,
              .hold = 0,
              .color = {0.8f, 1, 0.85f, 0.6f}});
        for (int i = 0; i < 5; ++i) {
            Crack(fx, centre + InBall() * (0.5f * radius),
                  {.size = Metres(0.35f * radius, 0.42f * radius), .life = 2.4f});
        }
        fx.Impact(DOC, SIGNATURE, centre, radius, "MG211");
        fx.Sound("mg_ult_boom");
    }

    static void Burn(Seq& fx, float since, float radius) {
        // The fire reaches half the radius after about 0.16 seconds and all of it after 0.625,
        // then stays there. Flames shrink meanwhile to half their height over the one second for
        // which this is called.
        const float reached = radius * std::sqrt(Clamp01(1.6f * since));
        const float size = 1 - 0.5f * since;
        for (int i = 0; i < 3; ++i) {
            GFlame(fx, Gd(fx.aim.g + Compass(kAnyAngle()) * (reached * Roll(0.2f, 1.02f)()), 0.02f),
                   {.height = {0.4f * size, 0.85f * size}, .life = {0.8f, 1.2f}, .alpha = 0.95f});
        }
    }
};

}  // namespace

EffectStep MgLieuNguyen() {
    return Hexagram{};
}

}  // namespace Orvessa::Keepwright::Skills
