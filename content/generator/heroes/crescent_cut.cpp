#include "content/generator/heroes/crescent_cut.hpp"

#include "content/generator/kit/rig/moves.hpp"
#include "core/numbers.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {
namespace {

constexpr Timing kTiming{.length = AtFrame(41), .strike = AtFrame(23)};
constexpr float kCutBegins = AtFrame(18);

// Degrees to the hero's right at which the blade points.
constexpr float kDrawnBack = 135;
constexpr float kCutThrough = -80;

/// The sabre straight out from the body. It is level: the camera, which looks down, would see a
/// slanted cut edge-on from some side.
Pose Reaching(Pose pose, float yaw) {
    constexpr glm::vec3 kPivot{0.06f, 0.72f, 0.05f};
    constexpr float kReach = 0.23f;
    constexpr float kChestShare = 0.45f;
    pose.body = {};
    pose.chest = {.yaw = yaw * kChestShare, .pitch = 6};
    pose.right = {.at = kPivot + Turn{.yaw = yaw}.Rotation() * glm::vec3(0, 0, kReach),
                  .yaw = yaw,
                  .pitch = 87,
                  .twist = -90};
    return pose;
}

}  // namespace

Motion CrescentCut(const Pose& rest) {
    const Move& slash = Moves::kSlash;
    Pose raised = slash.windUp;
    raised.right = {.at = {0.33f, 0.86f, 0}, .yaw = 110, .pitch = 14, .twist = -45};
    Pose gathered = raised;
    gathered.shift.y -= 0.04f;
    gathered.right.pitch = 4;
    Pose spent = slash.follow;
    spent.right.yaw = -100;
    const Motion keyed = Keyed(kTiming, {{0, rest},
                                         {AtFrame(7), raised},
                                         {AtFrame(15), gathered},
                                         {kCutBegins, Reaching(slash.windUp, kDrawnBack)},
                                         {kTiming.strike, Reaching(slash.strike, kCutThrough)},
                                         {AtFrame(26), spent, Ease::Slowing},
                                         {AtFrame(30), spent},
                                         {kTiming.length, rest}});
    // Between two keys a hand goes straight, and this one must go round.
    const auto at = [keyed](float seconds) {
        constexpr float kAcceleration = 1.35f;
        if (seconds <= kCutBegins || seconds >= kTiming.strike) {
            return keyed.at(seconds);
        }
        const float cut = std::pow(InverseLerp(kCutBegins, kTiming.strike, seconds), kAcceleration);
        return Reaching(keyed.at(seconds), Lerp(kDrawnBack, kCutThrough, cut));
    };
    return {.timing = kTiming, .at = at};
}

}  // namespace Orvessa::Keepwright::Content::Models::Figures
