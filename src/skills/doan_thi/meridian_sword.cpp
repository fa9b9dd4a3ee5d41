/*
 * Moves one sword through its life by comparing fx.t with fixed times: it waits in the fan,
 * strikes and sticks, circles and dives, and is then hidden. Tick picks the phase, and each phase
 * ends in Place, which sets the model and remembers the position for the trail. The phases hand
 * over through members: the wait leaves the launch point for the strike, and the strike leaves the
 * sticking point for the circling. Tick therefore has to run frame after frame, in order of time.
 */
#include "skills/doan_thi/meridian_sword.hpp"

#include "core/easing.hpp"
#include "skills/doan_thi/cells.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

constexpr float kSway = 8;  // degrees
// Must stay below the shortest strike phase, the last sword's from 1.8 to 2.1, or that sword would
// rise before it has hit.
constexpr float kFlight = 0.16f;

/// The length of each sword, in metres.
constexpr NumberOption SwordSize{"-zarnlmsize", 0.85f};

}  // namespace

constexpr Color MeridianSword::LM_COL[] = {{1, 0.25f, 0.25f}, {1, 0.6f, 0.15f},  {1, 0.92f, 0.3f},
                                           {0.3f, 1, 0.45f},  {0.25f, 0.85f, 1}, {0.7f, 0.4f, 1}};

// The number picks the colour and shifts the times and angles; it has to lie between 0 and kCount
// - 1.
MeridianSword::MeridianSword(Seq& fx, int number)
    : number_(number),
      sword_(fx, {.color = LM_COL[number], .trailWidth = 0.08f, .trailLength = 18}) {}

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
    // Pushed even after the sword is hidden: the trail then fades at the last position, from full
    // at 2.45 through half at 2.6 to nothing at 2.75.
    sword_.PushTrail(at_, Clamp01(1 - (fx.t - kDive.to) / 0.3f));
}

/// The swords come up in a column, spread into a fan, and turn to the target.
void MeridianSword::WaitInFan(Seq& fx, const Field& field) {
    const float spread = Easing::Smooth((fx.t - kAppears - 0.04f * number_) / 0.4f);
    const float sway = kSway * std::sin(2 * fx.t) * Clamp01((fx.t - 0.55f) / 0.3f);
    const float angle = -80 + 160.0f * number_ / (kCount - 1) + sway;
    const Vec3 outward = AngleAxis(angle, -field.facing) * kUp;
    const Vec3 column = field.chest + kUp * (1.2f + 0.12f * number_);
    const Vec3 slot = field.chest - field.facing * 0.45f + kUp * 0.35f + outward * 1.25f;
    // Overwritten in each waiting frame, so the last value is where the strike starts.
    launchedFrom_ = Lerp(column, slot, spread);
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
    const Vec3 way = field.target - launchedFrom_;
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
    // Squared below, so the sword speeds up: halfway through the flight it has covered a quarter
    // of the way.
    const float share = (fx.t - LaunchTime()) / kFlight;
    // A ring of 0.3 around the target, 60 degrees apart, keeps the stuck swords from sharing one
    // spot.
    stuckAt_ = field.target + AngleAxis(60.0f * number_, kUp) * field.facing * 0.3f;
    Place(fx, share < 1 ? Lerp(launchedFrom_, field.target, share * share) : stuckAt_, way);
}

void MeridianSword::Circle(Seq& fx, const Field& field) {
    const float risen = Easing::Smooth((fx.t - RiseTime()) / 0.2f);
    // Has to be 0 until the dive begins, because its square pulls the sword down and any value
    // above 0 turns it straight down.
    const float dived = InverseLerp(kDive.from, kDive.to, fx.t);
    const Vec3 outward = Compass(-720 * fx.t - 60.0f * number_) * 0.75f;
    const Vec3 overhead = outward + kUp * 1.6f;
    const Vec3 end = Gd(fx.aim.g, 0.2f) + outward * 0.3f;
    Place(fx, Lerp(Lerp(stuckAt_, field.target + overhead, risen), end, dived * dived),
          dived > 0 ? -kUp : Normalized(overhead) * 0.2f - kUp * 0.8f);
}

void MeridianSword::Place(const Seq& fx, Vec3 at, Vec3 direction) {
    at_ = at;
    sword_.PlaceQi(at, SwordSize(), direction);
    sword_.Shine(Clamp01((fx.t - kAppears - 0.04f * number_) / 0.15f),
                 1.2f + 0.4f * std::sin(14 * fx.t + number_));
}

}  // namespace Orvessa::Keepwright::Skills
