#include "content/generator/kit/rig/pose.hpp"

#include "core/numbers.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {
namespace {

constexpr glm::vec3 kUp{0, 1, 0};
constexpr float kLegReach = 0.378f;
constexpr float kArmReach = 0.3f;
/// How far up the shaft from the right hand the left one may hold it.
constexpr glm::vec2 kHandsApart{0.09f, 0.26f};

Turn Mix(const Turn& from, const Turn& to, float t) {
    return {.yaw = Lerp(from.yaw, to.yaw, t),
            .pitch = Lerp(from.pitch, to.pitch, t),
            .roll = Lerp(from.roll, to.roll, t)};
}

Hand Mix(const Hand& from, const Hand& to, float t) {
    return {.at = glm::mix(from.at, to.at, t),
            .yaw = Lerp(from.yaw, to.yaw, t),
            .pitch = Lerp(from.pitch, to.pitch, t),
            .twist = Lerp(from.twist, to.twist, t)};
}

Foot Mix(const Foot& from, const Foot& to, float t) {
    return {.at = glm::mix(from.at, to.at, t),
            .yaw = Lerp(from.yaw, to.yaw, t),
            .heel = Lerp(from.heel, to.heel, t)};
}

glm::vec3 Rest(int bone) {
    return Humanoid()[bone].at;
}

Transform Ankle(const Foot& foot) {
    const glm::quat flat = Turn{.yaw = foot.yaw}.Rotation();
    const glm::quat tipped = Turn{.yaw = foot.yaw, .pitch = foot.heel}.Rotation();
    const glm::vec3 toToes = Rest(LeftToeBase) - Rest(LeftFoot);
    const glm::vec3 raised = foot.heel > 0 ? flat * toToes - tipped * toToes : glm::vec3(0);
    return {.at = foot.at + kUp * Rest(LeftFoot).y + raised, .rotation = tipped};
}

/// Lowers the hips until a leg reaches its foot.
void SinkToReach(Transform& hips, int upLeg, const Foot& foot) {
    const glm::vec3 leg = hips * (Rest(upLeg) - Rest(Hips)) - Ankle(foot).at;
    const float room = kLegReach * kLegReach - leg.x * leg.x - leg.z * leg.z;
    hips.at.y -= std::max(leg.y - std::sqrt(std::max(room, 0.0f)), 0.0f);
}

void SolveTrunk(Posture& posture, const Pose& pose) {
    posture[Hips] = {.at = Rest(Hips) + pose.shift, .rotation = pose.body.Rotation()};
    SinkToReach(posture[Hips], LeftUpLeg, pose.leftFoot);
    SinkToReach(posture[Hips], RightUpLeg, pose.rightFoot);
    const glm::quat body = posture[Hips].rotation;
    for (const int bone : {Spine, Spine1, Spine2}) {
        const float share = 1.0f * bone / int{Spine2};
        Attach(Humanoid(), posture, bone, body * Mix({}, pose.chest, share).Rotation());
    }
    Attach(Humanoid(), posture, Neck, body * Mix(pose.chest, pose.head, 0.5f).Rotation());
    for (const int bone : {Head, HeadTop}) {
        Attach(Humanoid(), posture, bone, body * pose.head.Rotation());
    }
    for (const int bone : {LeftShoulder, RightShoulder}) {
        Attach(Humanoid(), posture, bone, posture[Spine2].rotation);
    }
}

void SolveLeg(Posture& posture, int upLeg, const Foot& foot) {
    const Transform ankle = Ankle(foot);
    const glm::vec3 knee = Turn{.yaw = foot.yaw}.Rotation() * glm::vec3(0, 0, 1) +
                           posture[Hips].rotation * glm::vec3(0, 0, 1);
    Reach(Humanoid(), posture, {.root = upLeg, .end = ankle, .bendToward = knee});
    Attach(Humanoid(), posture, upLeg + 3, ankle.rotation);
    Attach(Humanoid(), posture, upLeg + 4, ankle.rotation);
}

/// The frame of the weapon that a hand holds.
Transform WeaponFrame(const Transform& hips, const Hand& hand) {
    return hips * Transform{.at = hand.at - Rest(Hips),
                            .rotation = Turn{.yaw = hand.yaw, .pitch = hand.pitch}.Rotation() *
                                        Turn{.yaw = hand.twist}.Rotation()};
}

/// Lays the left hand on the shaft, and draws the weapon in if that arm is too short.
void JoinHands(const Posture& posture, Transform& right, Transform& left, float weight) {
    const glm::vec3 shoulder = posture[LeftShoulder] * (Rest(LeftArm) - Rest(LeftShoulder));
    const glm::vec3 shaft = right.rotation * kUp;
    const float apart = Clamp(glm::dot(shoulder - right.at, shaft), kHandsApart.x, kHandsApart.y);
    const glm::vec3 toShoulder = shoulder - (right.at + shaft * apart);
    const float shortfall = std::max(glm::length(toShoulder) - kArmReach, 0.0f);
    right.at += glm::normalize(toShoulder) * shortfall * weight;
    left = {.at = glm::mix(left.at, right.at + shaft * apart, weight),
            .rotation = glm::slerp(left.rotation, right.rotation, weight)};
}

void SolveArm(Posture& posture, int arm, const Transform& weapon) {
    const glm::quat hand = weapon.rotation * glm::inverse(kGrip.Rotation());
    const glm::vec3 elbow(Sign(Rest(arm).x) * 0.7f, -0.6f, -0.5f);
    Reach(Humanoid(), posture,
          {.root = arm,
           .end = {.at = weapon.at - hand * kGrip.at, .rotation = hand},
           .bendToward = posture[Spine2].rotation * elbow,
           .elbow = true});
    for (int finger = arm + 3; Humanoid()[finger].parent == arm + 2; ++finger) {
        Attach(Humanoid(), posture, finger, hand);
    }
}

}  // namespace

Pose Mix(const Pose& from, const Pose& to, float t) {
    return {.shift = glm::mix(from.shift, to.shift, t),
            .body = Mix(from.body, to.body, t),
            .chest = Mix(from.chest, to.chest, t),
            .head = Mix(from.head, to.head, t),
            .right = Mix(from.right, to.right, t),
            .left = Mix(from.left, to.left, t),
            .bothHands = Lerp(from.bothHands, to.bothHands, t),
            .rightFoot = Mix(from.rightFoot, to.rightFoot, t),
            .leftFoot = Mix(from.leftFoot, to.leftFoot, t),
            .spin = LerpUnclamped(from.spin, to.spin, t)};
}

Posture Solve(const Pose& pose) {
    Posture posture(kHumanoidBones);
    SolveTrunk(posture, pose);
    SolveLeg(posture, LeftUpLeg, pose.leftFoot);
    SolveLeg(posture, RightUpLeg, pose.rightFoot);
    Transform right = WeaponFrame(posture[Hips], pose.right);
    Transform left = WeaponFrame(posture[Hips], pose.left);
    JoinHands(posture, right, left, pose.bothHands);
    SolveArm(posture, RightArm, right);
    SolveArm(posture, LeftArm, left);

    const Transform spin{.rotation = Turn{.yaw = pose.spin}.Rotation()};
    for (Transform& joint : posture) {
        joint = spin * joint;
    }
    return posture;
}

}  // namespace Orvessa::Keepwright::Content::Models::Figures
