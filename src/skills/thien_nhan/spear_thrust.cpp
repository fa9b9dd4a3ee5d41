// A burning spear shoots over the hero's shoulder, and through the target.
#include "core/format.hpp"
#include "core/log.hpp"
#include "launch/option.hpp"
#include "skills/thien_nhan/effects.hpp"
#include "skills/thien_nhan/fire_kit.hpp"
#include "skills/toolkit/trail.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// When the spear strikes.
constexpr NumberOption HitAt{"-zarntn143hit", 0.42f};

// Seconds in the air, counted back from the hit: with the default hit at 0.42 the spear sets out
// at 0.26.
constexpr float kFlight = 0.16f;

struct SpearThrust {
    MA spear{};
    Trail trail{};

    bool operator()(Seq& fx) {
        const float hitAt = HitAt();
        fx.aim.Follow();
        fx.BiasAt(fx.aim.Along(0.5f));
        if (fx.First()) {
            Begin(fx);
        }
        // Runs at each step, on both sides of the hit, because Fly also keeps the spear hidden
        // before it shows and after it has dissolved.
        Fly(fx, fx.t - hitAt);
        if (fx.Once(hitAt)) {
            Pierce(fx);
        }
        // The effect goes on for 1.1 s after the hit, which leaves room for the spear to dissolve,
        // done after 0.45 s, and for Pierce's flames, which live 0.9 s.
        return fx.t < hitAt + 1.1f;
    }

private:
    void Begin(Seq& fx) {
        fx.Sound("tn_meteor_warn", {.priority = ZarnPrio::PlayerAction, .volume = 0.6f});
        fx.Bill(Q_SUN, {.at = fx.aim.from - fx.aim.dir * 0.5f + kUp * 1.5f,
                        .life = 1,
                        .size = Metres(0.35f, 0.6f),
                        .color = {1, 0.6f, 0.5f, 0.75f},
                        .fin = 0.2f,
                        .hold = 0.5f});
        spear = MakeTnSpear(fx, /*glow=*/1.6f);
        trail = MakeTrail(fx, {1, 0.35f, 0.2f, 0.9f}, /*width=*/0.18f, /*mostPoints=*/12);
    }

    /// `since` the hit, so below 0 before it.
    void Fly(const Seq& fx, float since) {
        constexpr float kShowsBefore = 0.25f;
        // Reaches 1 exactly at the hit: `since` of -0.16 gives 0, -0.08 gives 0.5, and 0 gives 1.
        // The clamp holds the spear at either end outside of the flight.
        const float flown = Clamp01(since / kFlight + 1);
        // The spear stays whole for 0.15 s after the hit, then dissolves over the next 0.3 s.
        const float dissolved = Clamp01((since - 0.15f) / 0.3f);
        // It shows 0.25 s before the hit but flies for just 0.16, so it first hangs at the
        // shoulder for 0.09 s.
        const bool isSeen = since > -kShowsBefore && dissolved < 1;
        const Vec3 shoulder = fx.aim.from + kUp * 1.05f + fx.aim.dir * 0.2f;
        const Vec3 beyond = fx.aim.g + kUp * 0.7f + fx.aim.dir * 0.9f;
        // Squaring makes the spear gain speed: halfway through the flight it has covered a quarter
        // of the path. The path ends 0.9 m past the aim, so the tip comes out behind the target.
        const Vec3 tip = Lerp(shoulder, beyond, flown * flown);
        if (isSeen) {
            PlaceTnSpear(spear, tip, /*size=*/2.2f, fx.aim.dir);
            spear.Fade(0.9f * (1 - dissolved));
            spear.Set("_Dis", dissolved);
        } else {
            spear.Hide();
        }
        // The trail gets a point at each step, even while the spear is hidden or waiting, but
        // those carry 0. After the hit the value sinks along with the spear.
        trail.Push(tip, isSeen && flown > 0 ? 1 - dissolved : 0);
    }

    static void Pierce(Seq& fx) {
        const Aim& aim = fx.aim;
        Log::Info("[BENCH] TN143 XUYEN t={}", Format::Number(fx.t, "0.00"));
        // The streak begins 0.3 m in front of the hero, so the extra 0.8 m takes it about half a
        // metre past the aim. At a distance of 4 m it is 4.8 m long.
        fx.Stretch(Q_THRUST, {.at = aim.from + kUp * 0.9f + aim.dir * 0.3f,
                              .life = 0.35f,
                              .size = {0.25f, 0.32f},
                              .color = {1, 0.75f, 0.6f, 0.95f},
                              .fin = 0.03f,
                              .d = aim.dir,
                              .len = Distance(aim.from, aim.g) + 0.8f});
        TnkBurst(fx, aim.g, /*radius=*/0.8f, /*power=*/0.9f);
        TnkFlames(fx, aim.g, /*radius=*/0.35f, /*count=*/4,
                  {.born = 0.3f, .grown = 0.6f, .life = 0.9f});
        fx.Kick(aim.dir, 6, 0.18f);
        fx.Impact(HOA, MEDIUM, aim.g, 0.5f, "TN143");
        fx.Sound("tn_meteor_impact", {.volume = 0.7f});
    }
};

}  // namespace

EffectStep TnTanDuong() {
    return SpearThrust{};
}

}  // namespace Orvessa::Keepwright::Skills
