// The hero hurls its hammer on a chain, and pulls it back.
#include "heroes/gait/weapon_hold.hpp"
#include "launch/option.hpp"
#include "skills/minh_giao/effects.hpp"
#include "skills/minh_giao/kit.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// When the hammer is let go.
constexpr NumberOption ReleaseAt{"-zarnmg199rel", 0.5f};
constexpr float kFlight = 0.32f;
constexpr float kReturn = 0.4f;

// A step with memory: the hammer and trail made in the first frame are moved in later ones. With
// the default release at 0.5 seconds, the hammer lands at 0.82, is back in the hand at 1.22, and
// the effect ends at 2.52.
struct ChainHammer {
    MA hammer{};
    Trail trail{};

    bool operator()(Seq& fx) {
        const float release = ReleaseAt();
        const float hit = release + kFlight;
        fx.aim.Follow();
        fx.BiasAt(fx.aim.Along(0.5f));
        // Comes before the branches below, which already use the hammer and the trail in this same
        // frame.
        if (fx.First()) {
            SetOut(fx, release);
        }
        if (release <= fx.t && fx.t < hit + kReturn) {
            Fly(fx, fx.t - release);
        } else {
            hammer.Hide();
            // Feeding the trail the hand's place while no hammer flies lets it start from the hand
            // at the release, and not from an old point.
            trail.Push(Hand(fx.aim), 0);
        }
        if (fx.Once(hit)) {
            Land(fx);
        }
        if (fx.Every(0.08f, {.from = hit, .to = hit + 1})) {
            Smoulder(fx);
        }
        // Leaves 0.7 seconds after the last smouldering for what is still fading.
        return fx.t < hit + 1.7f;
    }

private:
    static Vec3 Hand(const Aim& aim) {
        return aim.from + kUp * 1.25f + aim.dir * 0.3f + aim.side * 0.25f;
    }

    void SetOut(Seq& fx, float release) {
        hammer = MakeMgHammer(fx);
        trail = MakeTrail(fx, JADE.WithAlpha(0.9f), 0.26f, 16);
        // A cast may come without a hero. The weapon in the hand is hidden for 0.77 seconds from
        // the release, a little longer than the flight, so two hammers are not seen at once.
        if (fx.aim.cast.hero) {
            fx.aim.cast.hero->Layers().weaponHold->HideWeapon(/*right=*/true, release,
                                                              kFlight + kReturn + 0.05f);
        }
        fx.Sound("mg_chain_throw", {.priority = ZarnPrio::PlayerAction, .delay = release - 0.1f});
    }

    void Fly(Seq& fx, float flown) {
        const Vec3 hand = Hand(fx.aim);
        const Vec3 end = fx.aim.g + kUp * 0.35f;
        // Stays 0 on the way out. Squared below, it makes the return start slowly and speed up: at
        // 0.52 seconds of flight it is 0.5, and the hammer is a quarter of the way home.
        const float back = Clamp01((flown - kFlight) / kReturn);
        // The outward curve finishes exactly where the return begins, so the hammer does not jump
        // at the hit. The hand is worked out anew each frame, and the hammer comes back to a hero
        // who has moved.
        const Vec3 at = flown < kFlight ? Bez(hand, Lerp(hand, fx.aim.g, 0.5f) + kUp * 1.3f, end,
                                              flown / kFlight)
                                        : Lerp(end, hand, back * back);
        hammer.Place({.at = at,
                      .size = 1.05f,
                      .rot = AngleAxis(1000 * fx.t, fx.aim.side) * LookRotation(fx.aim.dir)});
        trail.Push(at);
        // At the release the chain has no length yet.
        if (const float length = Distance(hand, at); length > 0.01f) {
            // The chain lasts one frame because both its ends move. Dividing by the length gives a
            // unit direction, which the test above keeps from being a division by zero.
            fx.Stretch(M_STREAK, {.at = hand,
                                  .life = kThisFrame,
                                  .size = 0.05f,
                                  .color = {0.9f, 0.95f, 0.6f, 0.9f},
                                  .d = (at - hand) / length,
                                  .len = length});
        }
        if (fx.Every(0.035f)) {
            GFlame(fx, at, {.height = 0.35f, .life = 0.3f, .alpha = 0.9f});
        }
    }

    static void Land(Seq& fx) {
        MgSlam(fx, fx.aim.g, fx.aim.dir, 1.05f);
        fx.Bill(M_CRESC, {.at = fx.aim.g + kUp * 0.7f,
                          .life = 0.35f,
                          .size = Metres(0.4f, 0.65f),
                          .color = {0.75f, 1, 0.8f, 0.9f},
                          .fin = 0.05f,
                          .rot = 90});
        fx.Impact(DOC, HEAVY, fx.aim.g, 0.7f, "MG199");
        fx.Sound("mg_hammer_slam");
        fx.Sound("mg_holyfire_burst", {.volume = 0.7f});
    }
};

}  // namespace

EffectStep MgKhonHo() {
    return ChainHammer{};
}

}  // namespace Orvessa::Keepwright::Skills
