/*
 * Builds clips as functions of time: a Motion's `at` works out a whole Pose for any moment, so
 * nothing is stepped or stored between calls. Blows, flinches and deaths are lists of key poses
 * that Keyed blends, lifting the feet that change place. Walks and runs go through Travel instead,
 * where Striding makes each pose from a phase and asks Step for both feet. The closures hold
 * copies of the stance, gait or keys, so a Motion outlives what it was made from.
 */
#include "content/generator/kit/rig/motion.hpp"

#include <algorithm>

#include "core/numbers.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {
namespace {

constexpr float kTurn = 2 * kPi;

// Takes the plain share of the way from 0 to 1. Each curve still starts at 0 and ends at 1, so the
// pose meets its keys exactly; halfway, Accelerating gives 0.25 and Slowing 0.75.
float Eased(Ease ease, float t) {
    switch (ease) {
        case Ease::Accelerating:
            return t * t;
        case Ease::Slowing:
            return t * (2 - t);
        case Ease::Smooth:
            break;
    }
    return SmoothStep(0, 1, t);
}

/// How high a foot is lifted on its way between two places on the ground.
float StepHeight(const Foot& from, const Foot& to, float t) {
    constexpr float kHighest = 0.05f;
    // A tucked foot has its height from the keys already, so the arc is added just between two
    // places on the ground. A foot that stays put has distance 0 and is not lifted.
    const bool grounded = from.at.y == 0 && to.at.y == 0;
    return grounded ? std::min(glm::distance(from.at, to.at), kHighest) * std::sin(kPi * t) : 0;
}

/// A move's pose with the left hand as the stance uses it.
Pose Fitted(Pose pose, const Stance& stance) {
    if (stance.shielded) {
        pose.left = stance.pose.left;
    }
    return pose;
}

struct Gait {
    Tread tread;
    float seconds = 1;  ///< of one cycle
    int cycles = 1;
    float crouch = 0;
    float bounce = 0;  ///< positive: highest between two steps, as in a run
    float lean = 0;
    float armSwing = 0;
};

// Either direction raises the hand, as on an arm that hangs from a shoulder. A swing of 0.1 puts
// the hand 0.1 ahead and 0.045 up, and takes 13 degrees off its pitch.
void SwingArm(Hand& hand, float swing) {
    constexpr float kDegreesPerUnit = 130;
    hand.at += glm::vec3(0, std::abs(swing) * 0.45f, swing);
    hand.pitch -= swing * kDegreesPerUnit;
}

// Keeps the stance's hands, chest and grip as the base, but replaces its feet, shift, body and
// head. The phase may run past 1, since Step wraps it and the waves repeat.
Pose Striding(const Stance& stance, const Gait& gait, float phase) {
    constexpr float kHalfTrack = 0.07f;
    Pose pose = stance.pose;
    pose.leftFoot = Step(gait.tread, phase);
    pose.leftFoot.at.x = -kHalfTrack;
    pose.rightFoot = Step(gait.tread, phase + 0.5f);
    pose.rightFoot.at.x = kHalfTrack;

    const float swing = std::cos(kTurn * phase);
    // Is 1 when a foot is midway through its time on the ground, twice in a cycle. In a walk this
    // is at phases 0.25 and 0.75, where the negative bounce lifts the body from -0.034 to -0.016.
    const float onOneLeg = std::cos(2 * kTurn * (phase - gait.tread.duty / 2));
    pose.shift = {-0.01f * std::sin(kTurn * phase), -gait.crouch - gait.bounce * onOneLeg, 0.02f};
    pose.body = {.yaw = 5 * swing, .pitch = gait.lean};
    // Subtracted rather than set, so a side-on stance stays side-on while the chest turns against
    // the body.
    pose.chest.yaw -= 14 * swing;
    pose.head = {.yaw = -5 * swing, .pitch = -gait.lean * 0.7f};
    // With both hands on a shaft a fifth of the swing is left.
    const float arms = gait.armSwing * swing * (1 - 0.8f * pose.bothHands);
    SwingArm(pose.right, arms * 0.7f);
    // At phase 0 the left foot lands ahead while the left hand is furthest back, so arms and legs
    // oppose each other.
    SwingArm(pose.left, stance.shielded ? -arms / 4 : -arms);
    return pose;
}

Motion Travel(const Stance& stance, const Gait& gait) {
    return {.timing = {.length = gait.seconds * gait.cycles,
                       .stride = gait.tread.stride * gait.cycles,
                       .loops = true},
            .at = [=](float seconds) { return Striding(stance, gait, seconds / gait.seconds); }};
}

}  // namespace

// Needs at least two keys in rising order of time.
Motion Keyed(const Timing& timing, std::vector<Key> keys) {
    const auto at = [keys = std::move(keys)](float seconds) {
        // Leaving the first and last key out of the search means there is a key on both sides of
        // any time. At the exact time of an inner key, that key becomes `last`.
        const auto next =
            std::ranges::upper_bound(keys.begin() + 1, keys.end() - 1, seconds, {}, &Key::time);
        const Key& last = *(next - 1);
        const float t = InverseLerp(last.time, next->time, seconds);
        Pose pose = Mix(last.pose, next->pose, Eased(next->ease, t));
        pose.leftFoot.at.y += StepHeight(last.pose.leftFoot, next->pose.leftFoot, t);
        pose.rightFoot.at.y += StepHeight(last.pose.rightFoot, next->pose.rightFoot, t);
        return pose;
    };
    return {.timing = timing, .at = at};
}

Motion Blow(const Stance& stance, const Move& move, const Timing& timing) {
    constexpr float kLongestSwing = 4 / kFrameRate;
    constexpr float kFollowThrough = 3.2f / kFrameRate;
    const float swing = timing.strike - std::min(timing.strike * 0.35f, kLongestSwing);
    const float followed = timing.strike + kFollowThrough;
    const Pose windUp = Fitted(move.windUp, stance);
    const Pose follow = Fitted(move.follow, stance);
    // After a whole turn the figure faces as it began, and must not turn back.
    Pose recovered = stance.pose;
    recovered.spin = follow.spin;
    return Keyed(timing, {{0, stance.pose},
                          {swing * 0.8f, windUp},
                          {swing, windUp},
                          {timing.strike, Fitted(move.strike, stance), Ease::Accelerating},
                          {followed, follow, Ease::Slowing},
                          {Lerp(followed, timing.length, 0.25f), follow},
                          {timing.length, recovered}});
}

// Reports the strike of the first motion alone, and neither loops nor covers ground. The join is
// smooth if the first ends in the pose that the second starts from.
Motion Then(const Motion& first, const Motion& second) {
    const float join = first.timing.length;
    return {.timing = {.length = join + second.timing.length, .strike = first.timing.strike},
            .at = [=](float seconds) {
                return seconds < join ? first.at(seconds) : second.at(seconds - join);
            }};
}

Motion Idle(const Stance& stance, float length) {
    constexpr float kBreathSeconds = 2;
    // A whole number of breaths lets the loop close on the pose it began with. A length of 4.4
    // gives two breaths of 2.2 seconds; the length must not be 0.
    const int breaths = std::max(RoundToInt(length / kBreathSeconds), 1);
    const auto at = [=](float seconds) {
        const float angle = kTurn * breaths * seconds / length;
        const float breath = (1 - std::cos(angle)) / 2;
        Pose pose = stance.pose;
        pose.shift += glm::vec3(0.005f * std::sin(angle), -0.012f * breath, 0);
        pose.chest.pitch += 3 * breath;
        pose.head.yaw += 4 * std::sin(angle);
        pose.right.pitch += 4 * breath;
        return pose;
    };
    return {.timing = {.length = length, .loops = true}, .at = at};
}

Motion Flinch(const Stance& stance) {
    constexpr float kLength = 10 / kFrameRate;
    Pose struck = stance.pose;
    struck.shift += glm::vec3(0, -0.03f, -0.05f);
    struck.body.pitch -= 12;
    struck.chest.pitch -= 12;
    struck.head = {.yaw = 14, .pitch = -16};
    return Keyed({.length = kLength},
                 {{0, stance.pose}, {AtFrame(3), struck, Ease::Slowing}, {kLength, stance.pose}});
}

Motion Death(const Stance& stance) {
    constexpr float kLength = 1.25f;
    // The falling poses start from a default Pose, so any stance ends up lying the same way.
    const Pose reeling{.shift = {0, -0.02f, -0.05f},
                       .body = {.pitch = -14},
                       .chest = {.pitch = -16},
                       .head = {.pitch = -28},
                       .right = {.at = {0.33f, 0.72f, 0.12f}, .yaw = 60, .pitch = 35},
                       .left = {.at = {-0.33f, 0.7f, 0.12f}, .yaw = -60, .pitch = 35}};
    const Pose buckling{.shift = {0, -0.15f, -0.08f},
                        .body = {.pitch = -10},
                        .chest = {.yaw = 14, .pitch = 20},
                        .head = {.pitch = 24},
                        .right = {.at = {0.28f, 0.5f, 0.14f}, .yaw = 75, .pitch = 60},
                        .left = {.at = {-0.26f, 0.5f, 0.14f}, .yaw = -75, .pitch = 60}};
    Pose lying{.shift = {0, -0.365f, -0.02f},
               .body = {.pitch = -87},
               .head = {.yaw = 35},
               .right = {.at = {0.42f, 0.66f, -0.05f}, .yaw = 90, .pitch = 25, .twist = -90},
               .left = {.at = {-0.4f, 0.56f, -0.05f}, .yaw = -90, .pitch = 15, .twist = 90}};
    lying.leftFoot = {.at = {-0.13f, 0, 0.36f}, .yaw = -15, .heel = -60};
    lying.rightFoot = {.at = {0.13f, 0, 0.33f}, .yaw = 35, .heel = -45};
    Pose bouncing = lying;
    bouncing.shift.y += 0.02f;
    bouncing.body.pitch += 9;
    return Keyed({.length = kLength}, {{0, stance.pose},
                                       {AtFrame(5), reeling, Ease::Slowing},
                                       {AtFrame(12), buckling},
                                       {AtFrame(19), lying, Ease::Accelerating},
                                       {AtFrame(22), bouncing, Ease::Slowing},
                                       {AtFrame(25), lying, Ease::Accelerating},
                                       {kLength, lying}});
}

// The foot touches down at `reach` and is at -reach when its share of the cycle ends. A stride of
// 0.8 with a duty of 0.5 takes it from 0.2 to -0.2.
Foot Step(const Tread& tread, float phase) {
    constexpr float kPushOff = 38;  // degrees of heel
    phase = Repeat(phase, 1);
    const float reach = tread.stride * tread.duty / 2;
    if (phase <= tread.duty) {
        return {.at = {0, 0, reach - tread.stride * phase},
                .heel = kPushOff * InverseLerp(tread.duty * 0.55f, tread.duty, phase)};
    }
    const float t = InverseLerp(tread.duty, 1, phase);
    // The power moves the highest point forward to about 40 percent of the swing. The heel starts
    // from the push-off angle, so it does not jump as the foot leaves the ground.
    return {
        .at = {0, tread.lift * std::sin(kPi * std::pow(t, 0.75f)), SmoothStep(-reach, reach, t)},
        .heel = kPushOff * (1 - SmoothStep(0, 1, t))};
}

Motion Walk(const Stance& stance, float stride) {
    constexpr float kLongestStride = 1;
    // A stride of 1.4 becomes two cycles of 0.7 and a clip of 2 seconds. The stride must be above
    // 0, or there would be no cycle to divide it by.
    const int cycles = CeilToInt(stride / kLongestStride);
    return Travel(stance, {.tread = {.stride = stride / cycles, .duty = 0.5f, .lift = 0.055f},
                           .cycles = cycles,
                           .crouch = 0.034f,
                           .bounce = -0.018f,
                           .lean = 4,
                           .armSwing = 0.1f});
}

Motion Run(const Stance& stance, float stride) {
    // Fixed contact makes longer strides fly further: a stride of 1.6 gives a duty of 0.25, so
    // both feet are off the ground for half the cycle. The stride must exceed 0.4 to keep the duty
    // below 1.
    constexpr float kGroundContact = 0.4f;  // units that the body passes over a planted foot
    return Travel(stance,
                  {.tread = {.stride = stride, .duty = kGroundContact / stride, .lift = 0.15f},
                   .seconds = 16 / kFrameRate,
                   .crouch = 0.03f,
                   .bounce = 0.022f,
                   .lean = 15,
                   .armSwing = 0.17f});
}

}  // namespace Orvessa::Keepwright::Content::Models::Figures
