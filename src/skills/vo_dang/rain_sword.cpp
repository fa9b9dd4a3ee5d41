/*
 * Moves one sword of a rain through its life: it appears in a turning disc over the hero, drops
 * onto its point, stands there and dissolves. Tick picks the phase from fx.t alone, and each phase
 * writes at_ and along_, from which the trail and the model are then placed. Hover leaves its last
 * position in skyAt_ for Fall to start from. AimAt has to be called before the sword falls, as the
 * landing point is otherwise the origin. The swords of a rain share one RainCounts, which caps the
 * flashes and craters of them all.
 */
#include "skills/vo_dang/rain_sword.hpp"

#include "core/easing.hpp"
#include "effects/ground/ground_hit.hpp"
#include "launch/option.hpp"
#include "services/quality/web_env.hpp"
#include "skills/vo_dang/cells.hpp"
#include "world3d/world_3d.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// The length of each sword, in metres.
constexpr NumberOption RainSwordSize{"-zarnvkrainsize", 1.6f};

constexpr float kFall = 0.17f;  // seconds

}  // namespace

RainLimits RainLimits::Now() {
    // Half of the swords, and fewer flashes and craters, on iOS. The last value also turns off the
    // beams in Land.
    return ZARN_WebEnv::IOS() ? RainLimits{30, 10, 8, true} : RainLimits();
}

RainSword::RainSword(int number, int place, int swords)
    : number_(number),
      phase_(kGolden * number),
      radius_(0.9f + 3.5f * std::sqrt((number + 0.5f) / swords)),
      lift_(Roll(-0.35f, 0.35f)()),
      falls_(1.2f + 0.22f * (place % 3) + Roll(0, 0.06f)()) {}

void RainSword::AimAt(Vec3 point, Handle<Node> target, bool isTargeted) {
    end_ = Gd(point, 0);
    follow_ = target;
    isTargeted_ = isTargeted;
}

void RainSword::Tick(Seq& fx, const RainLimits& limits, RainCounts& counts) {
    const float appears = 0.035f * (number_ % 12);
    if (fx.t < appears) {
        return;
    }
    if (fx.Once(appears)) {
        Appear(fx);
    }
    const float shown = Easing::Smooth((fx.t - appears) / 0.4f);
    if (fx.t < falls_) {
        Hover(fx, shown);
    } else if (fx.t < falls_ + kFall) {
        Fall(fx);
    } else {
        // Within the last branch, so a long frame that skips the whole fall still gets its
        // landing.
        if (fx.Once(falls_ + kFall)) {
            Land(fx, limits, counts);
        }
        Stand(fx);
    }
    // The latest landing is at about 1.87 s, so 2.35 s wins and all swords dissolve together until
    // 2.8 s.
    const float gone = Clamp01((fx.t - std::max(falls_ + kFall, 2.35f)) / 0.45f);
    const bool streaks = fx.t >= falls_ && fx.t < falls_ + 0.2f;
    // Pushed before the return below, so that the trail too gets its final strength of 0.
    trail_.Push(at_, streaks ? 1 : 0.15f * shown * (1 - gone));
    if (gone >= 1) {
        body_.Hide();
        return;
    }
    PlaceVd(body_, at_, RainSwordSize(), along_);
    body_.Fade(shown * (1 - gone));
    if (number_ % 4 == 0 && gone > 0 && fx.Every(0.12f)) {
        RiseMote(fx);
    }
}

void RainSword::Appear(Seq& fx) {
    body_ = MakeVdSword(fx, 1.2f, number_ % 4);
    if (number_ % 2 == 0) {
        trail_ = MakeTrail(fx, {0.45f, 0.8f, 1, 0.8f}, /*width=*/0.05f, /*mostPoints=*/12);
    }
}

/// In a disc that turns ever more slowly. The tips sink from the way of the turn.
void RainSword::Hover(const Seq& fx, float shown) {
    // The turn slows to a stop at 1.2 s, when the first wave falls: the term in brackets grows to
    // 0.6 and stays there. A sword 1.3 m out starts at 200 degrees a second and turns by 120 in
    // all.
    const float turning = std::min(fx.t, 1.2f);
    const float speed = 260 / std::max(radius_, 0.6f);
    const float angle = (phase_ + speed * (turning - turning * turning / 2.4f)) * kDegToRad;
    const Vec3 outward(std::cos(angle), 0, std::sin(angle));
    const float height =
        kSkyHeight + lift_ + 0.12f * std::sin(3 * fx.t + number_) - 0.8f * (1 - shown);
    at_ = Gd(fx.aim.from, 0) + outward * radius_ + kUp * height;
    skyAt_ = at_;
    along_ = TurnedTo({-outward.z, -0.15f, outward.x}, -kUp, Easing::Smooth((fx.t - 0.8f) / 0.35f));
}

void RainSword::Fall(const Seq& fx) {
    constexpr float kAimsFor = 0.05f;
    // The target is followed only for the first 0.05 s, when less than a tenth of the way is done.
    // After that the landing point is fixed. If the target has no position, the last point is
    // kept.
    if (fx.t < falls_ + kAimsFor && follow_) {
        end_ = Gd(ZARN_World3D::To3D(follow_->Position()).value_or(end_), 0);
    }
    const Vec3 ground = end_ + kUp * (isTargeted_ ? 0.3f : 0.02f);
    const float share = (fx.t - falls_) / kFall;
    at_ = Lerp(skyAt_, ground, share * share);
    along_ = ground - skyAt_;
}

/// It leans away from the hero.
void RainSword::Stand(const Seq& fx) {
    at_ = end_ + kUp * (isTargeted_ ? 0.45f : 0.17f);
    along_ = Flat(end_ - fx.aim.from) * 0.22f - kUp;
}

void RainSword::Land(Seq& fx, const RainLimits& limits, RainCounts& counts) const {
    if (isTargeted_) {
        if (counts.flashes < limits.flashes) {
            // Every third flash has a beam, unless the limits are light.
            Flash(fx, ++counts.flashes % 3 == 0 && !limits.isLight);
        }
        // Sounds on flashes 1, 5, 9 and so on. Once the cap is reached the count stands still, and
        // 24 and 10 both leave the sound off; a cap like 25 would play it on every later targeted
        // landing.
        if (counts.flashes % 4 == 1) {
            fx.Sound("vd_sword_impact", {.volume = 0.5f, .at = fx.aim.from});
        }
    }
    if (counts.craters < limits.craters) {
        ++counts.craters;
        ZARN_GroundHit::Hit(end_, 0.42f);
    }
}

void RainSword::Flash(Seq& fx, bool hasBeam) const {
    fx.Bill(VD_STAR, {.at = end_ + kUp * 0.5f,
                      .life = 0.22f,
                      .size = {0.25f, 0.75f},
                      .color = {0.85f, 0.97f, 1},
                      .fin = 0.03f});
    Glint(fx, end_ + kUp * 0.6f, {0.2f, 0.55f}, 0.3f);
    if (hasBeam) {
        fx.Bill(VD_BEAM, {.at = end_ + kUp * 1.4f,
                          .life = 0.28f,
                          .size = {0.25f, 0.55f},
                          .color = {0.45f, 0.75f, 1, 0.55f},
                          .fin = 0.03f});
    }
}

void RainSword::RiseMote(Seq& fx) const {
    fx.Bill(VD_STAR, {.at = at_ + kUp * Roll(0.2f, 0.9f)(),
                      .life = 0.5f,
                      .size = {0.08f, 0.02f},
                      .color = {0.6f, 0.9f, 1, 0.8f},
                      .fin = 0.05f,
                      .v = kUp * 1.2f});
}

}  // namespace Orvessa::Keepwright::Skills
