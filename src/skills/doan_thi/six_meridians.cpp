// The hero floats under a great sword, while six others strike from behind it. In the end all of
// them dive into the ground.
#include <array>

#include "core/easing.hpp"
#include "effects/weight/hit_stop.hpp"
#include "launch/option.hpp"
#include "skills/doan_thi/doan_thi.hpp"
#include "skills/thien_vuong/thien_vuong.hpp"
#include "skills/toolkit/seq.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// One of the six swords. It rises into a fan behind the hero, strikes and sticks, circles over the
/// target, and dives.
class MeridianSword {
public:
    // Sizes the colour table and the array of swords. The steps of 60 degrees in Strike, Circle
    // and Pillars are written for six and don't follow it.
    static constexpr int kCount = 6;
    // The swords are built at this time, and their fading in and spreading are counted from it.
    static constexpr float kAppears = 0.45f;
    // Shared by the six swords and the guide sword, so that they come down together; its end also
    // sets off the burst.
    static constexpr Span kDive{.from = 2.3f, .to = 2.45f};
    static const Color LM_COL[kCount];

    /// Where the hero and the target are by now.
    struct Field {
        // Already includes the height at which the hero floats, so the waiting swords rise and bob
        // along.
        Vec3 chest{0};
        Vec3 target{0};  ///< at which the swords aim
        Vec3 facing = kForward;
    };

    // Fills the array until TickSwords puts the real swords in; a sword made this way has no
    // number or colour of its own.
    MeridianSword() = default;
    MeridianSword(Seq& fx, int number);

    void Tick(Seq& fx, const Field& field);

private:
    // From 1.3 for sword 0 to 1.8 for sword 5, one every 0.1.
    float LaunchTime() const { return 1.3f + 0.1f * number_; }
    // From 1.95 to 2.1. The rise takes 0.2, so the last sword is up at 2.3, just as the dive
    // starts.
    float RiseTime() const { return 1.95f + 0.03f * number_; }

    void WaitInFan(Seq& fx, const Field& field);
    void Strike(Seq& fx, const Field& field);
    void Circle(Seq& fx, const Field& field);
    void Place(const Seq& fx, Vec3 at, Vec3 direction);

    int number_ = 0;
    QiSword sword_{};
    // Where Place last put the sword; the trail and the sparks read it.
    Vec3 at_{0};
    // Follows the hero while the sword waits and stays fixed once it strikes.
    Vec3 launchedFrom_{0};
    // Follows the target while the sword strikes; Circle starts from its last value.
    Vec3 stuckAt_{0};
};

constexpr float kSway = 8;  // degrees
constexpr float kFlight = 0.16f;

/// The length of each sword, in metres.
constexpr NumberOption SwordSize{"-zarnlmsize", 0.85f};

// In the order of the swords' numbers; shards and pillars use the same order.
constexpr Color MeridianSword::LM_COL[] = {{1, 0.25f, 0.25f}, {1, 0.6f, 0.15f},  {1, 0.92f, 0.3f},
                                           {0.3f, 1, 0.45f},  {0.25f, 0.85f, 1}, {0.7f, 0.4f, 1}};

MeridianSword::MeridianSword(Seq& fx, int number)
    : number_(number),
      sword_(fx, {.color = LM_COL[number], .trailWidth = 0.08f, .trailLength = 18}) {}

// The comparisons run from the earliest time to the latest, so each branch can rely on the ones
// before it having ended.
void MeridianSword::Tick(Seq& fx, const Field& field) {
    if (fx.t < LaunchTime()) {
        WaitInFan(fx, field);
    } else if (fx.t < RiseTime()) {
        Strike(fx, field);
    } else if (fx.t < kDive.to) {
        Circle(fx, field);
    } else {
        sword_.Hide();
    }
    sword_.PushTrail(at_, Clamp01(1 - (fx.t - kDive.to) / 0.3f));
}

/// The swords come up in a column, spread into a fan, and turn to the target.
void MeridianSword::WaitInFan(Seq& fx, const Field& field) {
    // Each sword starts 0.04 after the one before: sword 0 spreads from 0.45 to 0.85, sword 5 from
    // 0.65 to 1.05.
    const float spread = Easing::Smooth((fx.t - kAppears - 0.04f * number_) / 0.4f);
    // Fades in between 0.55 and 0.85, so the swaying doesn't set in with a jerk.
    const float sway = kSway * std::sin(2 * fx.t) * Clamp01((fx.t - 0.55f) / 0.3f);
    // Spreads the swords from -80 to 80 degrees, 32 apart: sword 2 gets -80 + 320 / 5 = -16 before
    // the sway.
    const float angle = -80 + 160.0f * number_ / (kCount - 1) + sway;
    const Vec3 outward = AngleAxis(angle, -field.facing) * kUp;
    const Vec3 column = field.chest + kUp * (1.2f + 0.12f * number_);
    const Vec3 slot = field.chest - field.facing * 0.45f + kUp * 0.35f + outward * 1.25f;
    launchedFrom_ = Lerp(column, slot, spread);
    // The blade points outward until 0.8 and has turned to the target by 1.3, when the first sword
    // leaves.
    Place(fx, launchedFrom_,
          TurnedTo(outward, field.target - launchedFrom_, Easing::Smooth(2 * (fx.t - 0.8f))));
    if (fx.Every(0.06f)) {
        fx.Bill(K_BURST, {.at = at_,
                          .life = 0.12f,
                          .size = {0.1f, 0.12f},
                          .color = LM_COL[number_].WithAlpha(0.55f * spread),
                          .fin = 0.2f,
                          .rot = kAnyAngle});
    }
}

void MeridianSword::Strike(Seq& fx, const Field& field) {
    const Color color = LM_COL[number_];
    // Measured from the fixed launch point and not from the sword, so it still gives a direction
    // once the sword has arrived.
    const Vec3 way = field.target - launchedFrom_;
    // The streak spans the whole way at once, ahead of the sword, which needs another 0.16 to
    // arrive.
    if (fx.Once(LaunchTime())) {
        fx.Stretch(K_STREAK, {.at = launchedFrom_,
                              .life = 0.35f,
                              .size = {0.16f, 0.1f},
                              .color = color.WithAlpha(0.95f),
                              .fin = 0.02f,
                              .d = Normalized(way),
                              .len = Length(way)});
        fx.Sound("dt_nd_fire", {.priority = ZarnPrio::PlayerAction, .volume = 0.55f});
    }
    if (fx.Once(LaunchTime() + kFlight)) {
        fx.Bill(K_BURST, {.at = field.target,
                          .life = 0.35f,
                          .size = {0.15f, 0.42f},
                          .color = color.WithAlpha(0.9f),
                          .fin = 0.03f,
                          .rot = kAnyAngle});
        fx.Ground(K_RIPPLE, {.at = fx.aim.g,
                             .life = 0.6f,
                             .size = {0.12f, 0.4f},
                             .color = color.WithAlpha(0.55f),
                             .fin = 0.05f});
        fx.Sound("dt_nd_hit", {.volume = 0.6f + 0.05f * number_});
        fx.Kick(field.facing, 2.5f, 0.1f);
    }
    // Passes 1 when the flight is over; from then on the sword jumps to its place in the ring and
    // stays there. Sword 0 flies from 1.3 to 1.46 and sticks until 1.95.
    const float share = (fx.t - LaunchTime()) / kFlight;
    stuckAt_ = field.target + AngleAxis(60.0f * number_, kUp) * field.facing * 0.3f;
    Place(fx, share < 1 ? Lerp(launchedFrom_, field.target, share * share) : stuckAt_, way);
}

void MeridianSword::Circle(Seq& fx, const Field& field) {
    const float risen = Easing::Smooth((fx.t - RiseTime()) / 0.2f);
    const float dived = InverseLerp(kDive.from, kDive.to, fx.t);
    // Two full turns for each 1 of fx.t, with the swords 60 degrees apart, so the ring keeps its
    // spacing as it spins.
    const Vec3 outward = Compass(-720 * fx.t - 60.0f * number_) * 0.75f;
    const Vec3 overhead = outward + kUp * 1.6f;
    const Vec3 end = Gd(fx.aim.g, 0.2f) + outward * 0.3f;
    // Two blends in one: the inner lifts the sword from where it stuck to the ring overhead, the
    // outer pulls that moving point down. At 2.375 the dive is half over and has covered a quarter
    // of the way.
    Place(fx, Lerp(Lerp(stuckAt_, field.target + overhead, risen), end, dived * dived),
          dived > 0 ? -kUp : Normalized(overhead) * 0.2f - kUp * 0.8f);
}

// Each visible phase goes through here, so position, trail point and brightness can't drift apart.
void MeridianSword::Place(const Seq& fx, Vec3 at, Vec3 direction) {
    at_ = at;
    sword_.PlaceQi(at, SwordSize(), direction);
    // The fade takes 0.15 and is staggered like the spreading. The number shifts the sine, so the
    // swords don't pulse in step.
    sword_.Shine(Clamp01((fx.t - kAppears - 0.04f * number_) / 0.15f),
                 1.2f + 0.4f * std::sin(14 * fx.t + number_));
}

void Shards(Seq& fx) {
    for (int i = 0; i < 12; ++i) {
        const Vec3 outward = Compass(30.0f * i);
        // The remainder starts the colours again at shard 6, which flies opposite shard 0.
        const Color color = MeridianSword::LM_COL[i % MeridianSword::kCount];
        fx.Bill(K_SHARD, {.at = fx.aim.g + outward * 0.3f + kUp * 0.35f,
                          .life = 1.3f,
                          .size = {0.12f, 0.32f},
                          .color = Lerp(color, kWhite, 0.35f).WithAlpha(0.95f),
                          .fin = 0.03f,
                          .hold = 0.5f,
                          .rot = ScreenAng(outward) + 90,
                          .spin = 60,
                          .v = outward * 1.4f + kUp * 1.6f,
                          .grav = true});
    }
}

void Pillars(Seq& fx) {
    for (int i = 0; i < MeridianSword::kCount; ++i) {
        // Sword 2's pillar stands at 120 degrees, in that sword's colour.
        const Vec3 outward = Compass(60.0f * i);
        const Color color = MeridianSword::LM_COL[i];
        fx.Bill(K_PILLAR, {.at = fx.aim.g + outward * 0.7f + kUp * 0.7f,
                           .life = 0.9f,
                           .size = {0.18f, 0.32f},
                           .color = color.WithAlpha(0.85f),
                           .fin = 0.03f});
        fx.Bill(K_MOTES, {.at = fx.aim.g + outward * 0.3f + kUp * 0.4f,
                          .life = 1,
                          .size = {0.1f, 0.2f},
                          .color = color.WithAlpha(0.8f),
                          .fin = 0.05f,
                          .v = outward * 2.2f + kUp * 1.2f});
    }
}

void SealGround(Seq& fx) {
    fx.Ground(K_SEAL, {.at = fx.aim.g,
                       .life = 2.4f,
                       .size = {0.25f, 1.35f},
                       .color = {0.85f, 1, 0.95f, 0.95f},
                       .fin = 0.03f,
                       .hold = 0.55f,
                       .spin = 12});
    // Smaller than the first seal and turning the other way, so both stay readable as separate
    // rings.
    fx.Ground(K_SEAL, {.at = Gd(fx.aim.g, 0.052f),
                       .life = 2.4f,
                       .size = {0.15f, 0.8f},
                       .color = {1, 0.85f, 0.95f, 0.6f},
                       .fin = 0.05f,
                       .hold = 0.55f,
                       .rot = 30,
                       .spin = -18});
    fx.Ground(K_CRESC, {.at = Gd(fx.aim.g, 0.06f),
                        .life = 0.7f,
                        .size = {0.2f, 1.2f},
                        .color = {0.8f, 1, 0.95f, 0.6f},
                        .fin = 0.02f,
                        .spin = 300});
}

/// The six swords of the meridians have dived into the ground together.
void MeridianBurst(Seq& fx) {
    fx.Bill(K_BURST, {.at = Gd(fx.aim.g, 0.7f),
                      .life = 0.4f,
                      .size = {0.4f, 1},
                      .color = {0.6f, 1, 0.85f, 0.45f},
                      .fin = 0.02f});
    // These start their effects and return at once; the impact and the hit stop fall in the same
    // frame.
    SealGround(fx);
    Shards(fx);
    Pillars(fx);
    fx.Impact(THUY, SIGNATURE, fx.aim.g, 1.4f, "DT232");
    fx.Kick(-kUp, 8, 0.28f);
    fx.Kick(-kUp, 10, 0.35f);
    ZARN_HitStop::Do(0.09f);
    fx.Sound("dt_lm_boom");
    fx.Sound("dt_nd_hit");
}

/// How high the hero floats, in metres.
constexpr NumberOption FloatHeight{"-zarnlmfly", 1.5f};

// Taken from the swords' dive, so the burst can't slip away from the moment they vanish.
constexpr float kLands = MeridianSword::kDive.to;
constexpr Color kPaleJade{0.75f, 1, 0.95f};

/// What a point raised by so many metres is moved by in the 2D view.
Vec3 Lift2D(float metres) {
    return {ZARN_World3D::ScreenDir(kUp * metres), 0};
}

/// Rises, hovers, and comes down again.
float LiftAt(float time) {
    // The hover sets in at 1, where the rise ends, and then swings between 0.96 and 1.04. The
    // descent takes 0.45, so the hero is down at 2.95.
    constexpr Span kHover{.from = 0.45f, .to = 2.5f};
    if (time < kHover.from) {
        return Easing::Smooth(time / kHover.from);
    }
    return time < kHover.to ? 1 + 0.04f * std::sin(5 * (time - kHover.from))
                            : Clamp01(1 - (time - kHover.to) / 0.45f);
}

// Takes the lift both as a share, which scales the opacity, and in metres, which drives the motes.
void FloatingAura(Seq& fx, float lift, float height) {
    const Vec3 at = fx.aim.from;
    // The hero's shadow shrinks as it rises.
    fx.Ground(TC_GLOW, {.at = Gd(at, 0.042f),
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
    // Empty until Summon assigns it in the first frame.
    QiSword sword{};

    // Dives on the same squared curve as the six swords, then dissolves between 2.5 and 2.8.
    void Tick(Seq& fx, Vec3 chest) {
        const Vec3 hover = chest + kUp * 1.9f;
        const Vec3 goal = Gd(fx.aim.g, 0.9f);
        const float dived = InverseLerp(MeridianSword::kDive.from, kLands, fx.t);
        const float gone = Clamp01((fx.t - 2.5f) / 0.3f);
        // Returns before the placing and tinting below, which have nothing left to show.
        if (gone >= 1) {
            sword.Hide();
            return;
        }
        // Hangs point down until 1.2, then turns to the goal and is aimed by 1.8, well before the
        // dive at 2.3.
        sword.PlaceQi(Lerp(hover, goal, dived * dived), 2.8f,
                      TurnedTo(-kUp, goal - hover, (fx.t - 1.2f) / 0.6f));
        // The fading in and the fading out are multiplied, so either can take the sword to
        // nothing. Diving raises the glow from 1.6 to 3.6.
        sword.Shine(0.85f * Easing::Smooth(fx.t / 0.4f) * (1 - gone), 1.6f + 2 * dived);
        sword.Dissolve(gone);
    }
};

// Holds what one cast has to remember between frames; each call draws one frame and returns true
// until 3.4.
struct SixMeridians {
    GuideSword guide{};
    std::array<MeridianSword, MeridianSword::kCount> swords{};

    bool operator()(Seq& fx) {
        // Comes before anything else here reads the aim.
        fx.aim.Follow();
        if (fx.First()) {
            Summon(fx);
        }
        const float lift = LiftAt(fx.t);
        const float height = FloatHeight() * lift;
        // A cast may have no hero; the swords and the aura still play without it.
        if (fx.aim.cast.hero) {
            fx.aim.cast.hero->Rig().card.VisLunge = Lift2D(height);
        }
        // Skips the aura near the ground, where its opacity, scaled by the lift, would hardly
        // show.
        if (lift > 0.05f) {
            FloatingAura(fx, lift, height);
        }
        fx.BiasAt(fx.aim.Along(0.45f));

        // Built after the lift is known and handed to guide and swords alike, so they share one
        // position of the hero in a frame.
        const MeridianSword::Field field{.chest = fx.aim.from + kUp * (height + 0.9f),
                                         .target = Gd(fx.aim.g, 0.7f),
                                         .facing = fx.aim.dir};
        guide.Tick(fx, field.chest);
        RisingMotes(fx, field);
        TickSwords(fx, field);
        // Runs after the swords' tick, which hides them from this same moment on.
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
        // Captures the hero's pointer by value and not this object. Without the reset, the card
        // would keep the last shift written in the air.
        fx.AtEnd([hero = fx.aim.cast.hero] {
            if (hero) {
                hero->Rig().card.VisLunge = Vec3(0);
            }
        });
    }

    static void RisingMotes(Seq& fx, const MeridianSword::Field& field) {
        // Stops at 0.6, while the first swords are spreading out of the column that these motes
        // mark behind the hero.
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
        // Keeps the placeholder swords from being ticked before the real ones exist.
        if (fx.t < MeridianSword::kAppears) {
            return;
        }
        for (int i = 0; i < Count(swords); ++i) {
            // Each sword is replaced just before its first tick, so its number already sets its
            // times there.
            if (fx.Once(MeridianSword::kAppears)) {
                swords[i] = MeridianSword(fx, i);
            }
            swords[i].Tick(fx, field);
        }
    }
};

}  // namespace

// Hands out a new object on each call, so two casts never share swords or phases.
EffectStep DtLucMach() {
    return SixMeridians{};
}

}  // namespace Orvessa::Keepwright::Skills
