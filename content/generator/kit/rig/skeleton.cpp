/*
 * Turns a pose, stated as places and angles for the trunk, hands and feet, into a place and a
 * rotation for the 29 joints of one shared skeleton. `Solve` settles the trunk first, because the
 * hips may sink and the legs and weapons are measured from them; the arms follow once the weapon
 * frames are known, and the spin of the whole comes last. `Attach` builds a joint on its parent's
 * finished transform, so the work runs outward from the hips. Rotations are held in the model's
 * frame, not relative to the parent.
 */
#include "content/generator/kit/rig/skeleton.hpp"

#include "core/numbers.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {
namespace {

/// Adds joints that each hang from the one before, given for the right side.
void AddChain(Skeleton& skeleton, const std::string& side, int parent,
              const std::vector<std::pair<std::string, glm::vec3>>& joints) {
    const glm::vec3 mirror(side == "Left" ? -1 : 1, 1, 1);
    for (const auto& [name, at] : joints) {
        skeleton.push_back({.name = side + name, .parent = parent, .at = at * mirror});
        parent = Count(skeleton) - 1;
    }
}

Skeleton MakeHumanoid() {
    // Joints are pushed in the order of `Bone`, whose values index this list: Hips is 0,
    // LeftShoulder 7, LeftUpLeg 19. A joint added here and not there shifts the ones after it.
    Skeleton skeleton = {{.name = "Hips", .at = {0, 0.46f, 0}}};
    AddChain(skeleton, "", Hips,
             {{"Spine", {0, 0.5f, 0}},
              {"Spine1", {0, 0.57f, 0}},
              {"Spine2", {0, 0.64f, 0}},
              {"Neck", {0, 0.75f, 0}},
              {"Head", {0, 0.79f, 0}},
              {"HeadTop_End", {0, 0.96f, 0}}});
    for (const char* side : {"Left", "Right"}) {
        AddChain(skeleton, side, Spine2,
                 {{"Shoulder", {0.05f, 0.715f, 0}},
                  {"Arm", {0.16f, 0.705f, 0}},
                  {"ForeArm", {0.16f, 0.555f, 0}},
                  {"Hand", {0.16f, 0.415f, 0}},
                  {"HandMiddle1", {0.16f, 0.345f, 0}}});
    }
    // Two chains, since one would hang the little finger from the index finger. They must stand
    // before the legs to land on indices 17 and 18.
    AddChain(skeleton, "Right", RightHand, {{"HandIndex1", {0.16f, 0.35f, 0.025f}}});
    AddChain(skeleton, "Right", RightHand, {{"HandPinky1", {0.16f, 0.35f, -0.025f}}});
    for (const char* side : {"Left", "Right"}) {
        AddChain(skeleton, side, Hips,
                 {{"UpLeg", {0.068f, 0.44f, 0}},
                  {"Leg", {0.068f, 0.25f, 0}},
                  {"Foot", {0.068f, 0.06f, 0}},
                  {"ToeBase", {0.068f, 0.015f, 0.085f}},
                  {"Toe_End", {0.068f, 0.015f, 0.115f}}});
    }
    return skeleton;
}

/// Turns a hanging bone to run along `direction`, with its x axis on the hinge.
glm::quat Pointing(glm::vec3 direction, glm::vec3 hinge) {
    // A bone at rest hangs along -y, so its y axis is set against `direction`. The hinge must be a
    // unit vector square to it, or the matrix is no rotation. Direction (0, -1, 0) with hinge (1,
    // 0, 0) gives the identity.
    const glm::vec3 up = -glm::normalize(direction);
    return glm::quat_cast(glm::mat3(hinge, up, glm::cross(hinge, up)));
}

constexpr glm::vec3 kUp{0, 1, 0};
// Just short of thigh and shin together, 0.19 + 0.19 = 0.38, so that the knee keeps a slight bend.
constexpr float kLegReach = 0.378f;
// Measured from the shoulder joint to the grip, which lies beyond the wrist; the two arm bones
// alone make 0.29.
constexpr float kArmReach = 0.3f;
/// How far up the shaft from the right hand the left one may hold it.
constexpr glm::vec2 kHandsApart{0.09f, 0.26f};

// Angles blend as plain numbers: halfway from 170 to -170 is 0, not 180.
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

// With the heel up, the ankle moves so that the base of the toes stays where the flat foot has it.
// A heel of 90 lifts the ankle by 0.04 and carries it 0.13 forward. With the toes up, the ankle
// stays put. The left foot's rest serves both feet, as its x offset to the toes is 0.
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
    // What the sideways distance leaves of the squared reach; its root is the greatest height of
    // hip over ankle. The default left leg stands 0.365 high where 0.374 is allowed, so nothing
    // sinks. With `shift.y` at 0 it would stand 0.38, and the hips would drop by about 0.006.
    const float room = kLegReach * kLegReach - leg.x * leg.x - leg.z * leg.z;
    hips.at.y -= std::max(leg.y - std::sqrt(std::max(room, 0.0f)), 0.0f);
}

void SolveTrunk(Posture& posture, const Pose& pose) {
    posture[Hips] = {.at = Rest(Hips) + pose.shift, .rotation = pose.body.Rotation()};
    SinkToReach(posture[Hips], LeftUpLeg, pose.leftFoot);
    SinkToReach(posture[Hips], RightUpLeg, pose.rightFoot);
    const glm::quat body = posture[Hips].rotation;
    for (const int bone : {Spine, Spine1, Spine2}) {
        // Shares of 1/3, 2/3 and 1: a chest yaw of 30 bends the spine by 10, 20 and 30. The float
        // factor keeps the division from being one of integers.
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
    // The sum of the foot's and the hips' forward directions, so the knee points between the two.
    const glm::vec3 knee = Turn{.yaw = foot.yaw}.Rotation() * glm::vec3(0, 0, 1) +
                           posture[Hips].rotation * glm::vec3(0, 0, 1);
    Reach(Humanoid(), posture, {.root = upLeg, .end = ankle, .bendToward = knee});
    Attach(Humanoid(), posture, upLeg + 3, ankle.rotation);
    Attach(Humanoid(), posture, upLeg + 4, ankle.rotation);
}

/// The frame of the weapon that a hand holds.
Transform WeaponFrame(const Transform& hips, const Hand& hand) {
    // `hand.at` is stated in the model's frame with the hips at rest. Taking their rest place off
    // makes it follow the hips, sinking included. The twist is innermost, so it turns about the
    // shaft before the shaft is tilted.
    return hips * Transform{.at = hand.at - Rest(Hips),
                            .rotation = Turn{.yaw = hand.yaw, .pitch = hand.pitch}.Rotation() *
                                        Turn{.yaw = hand.twist}.Rotation()};
}

/// Lays the left hand on the shaft, and draws the weapon in if that arm is too short.
void JoinHands(const Posture& posture, Transform& right, Transform& left, float weight) {
    const glm::vec3 shoulder = posture[LeftShoulder] * (Rest(LeftArm) - Rest(LeftShoulder));
    const glm::vec3 shaft = right.rotation * kUp;
    // The point of the shaft nearest the shoulder, kept within the allowed stretch.
    const float apart = Clamp(glm::dot(shoulder - right.at, shaft), kHandsApart.x, kHandsApart.y);
    const glm::vec3 toShoulder = shoulder - (right.at + shaft * apart);
    const float shortfall = std::max(glm::length(toShoulder) - kArmReach, 0.0f);
    // The right hand moves before the left is laid on the shaft, so both share the moved weapon. A
    // shoulder 0.35 away draws it in by 0.05 at full weight; at weight 0 neither hand changes.
    right.at += glm::normalize(toShoulder) * shortfall * weight;
    left = {.at = glm::mix(left.at, right.at + shaft * apart, weight),
            .rotation = glm::slerp(left.rotation, right.rotation, weight)};
}

void SolveArm(Posture& posture, int arm, const Transform& weapon) {
    // Undoes the grip to get from weapon to hand; the wrist is then set back so that the fist
    // closes at `weapon.at`.
    const glm::quat hand = weapon.rotation * glm::inverse(kGrip.Rotation());
    const glm::vec3 elbow(Sign(Rest(arm).x) * 0.7f, -0.6f, -0.5f);
    Reach(Humanoid(), posture,
          {.root = arm,
           .end = {.at = weapon.at - hand * kGrip.at, .rotation = hand},
           .bendToward = posture[Spine2].rotation * elbow,
           .elbow = true});
    // Runs while joints still hang from this hand: one finger on the left, three on the right. The
    // joint after them has another parent and ends the loop.
    for (int finger = arm + 3; Humanoid()[finger].parent == arm + 2; ++finger) {
        Attach(Humanoid(), posture, finger, hand);
    }
}

}  // namespace

const Skeleton& Humanoid() {
    static const Skeleton skeleton = MakeHumanoid();
    return skeleton;
}

// The parent must already be placed. The root has no parent, and `value()` throws for it, so the
// hips are set directly.
void Attach(const Skeleton& skeleton, Posture& posture, int joint, glm::quat rotation) {
    const int parent = skeleton[joint].parent.value();
    posture[joint] = {.at = posture[parent] * (skeleton[joint].at - skeleton[parent].at),
                      .rotation = rotation};
}

void Reach(const Skeleton& skeleton, Posture& posture, const Limb& limb) {
    const int middle = limb.root + 1;
    const int last = limb.root + 2;
    const float upper = glm::distance(skeleton[limb.root].at, skeleton[middle].at);
    const float lower = glm::distance(skeleton[middle].at, skeleton[last].at);
    // Just the root's place is needed yet; its rotation is set below, before the middle joint is
    // attached to it.
    Attach(skeleton, posture, limb.root, {});
    const glm::vec3 way = limb.end.at - posture[limb.root].at;
    const glm::vec3 along = glm::normalize(way);
    // An end out of reach leaves the limb straight and short of it. The lower bound keeps the
    // division below away from zero.
    const float span = Clamp(glm::length(way), upper / 4, upper + lower);
    const glm::vec3 outward =
        glm::normalize(limb.bendToward - along * glm::dot(limb.bendToward, along));

    // The law of cosines gives how far along the way the middle joint lies.
    const float ahead = (span * span + upper * upper - lower * lower) / (2 * span);
    // For a leg of 0.19 and 0.19 over a span of 0.3, `ahead` is 0.15 and `aside` about 0.117. The
    // `max` catches rounding below zero in a straight limb.
    const float aside = std::sqrt(std::max(upper * upper - ahead * ahead, 0.0f));
    const glm::vec3 toMiddle = along * ahead + outward * aside;
    // The sign differs so that a hanging limb gets +x as its hinge either way, knee bending
    // forward or elbow backward, and its bones are not twisted about their length.
    const glm::vec3 hinge = glm::cross(limb.elbow ? along : -along, outward);
    posture[limb.root].rotation = Pointing(toMiddle, hinge);
    Attach(skeleton, posture, middle, Pointing(along * span - toMiddle, hinge));
    Attach(skeleton, posture, last, limb.end.rotation);
}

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

    // Turns the finished joints about the vertical axis through the model's origin, which is why
    // the feet swing round too.
    const Transform spin{.rotation = Turn{.yaw = pose.spin}.Rotation()};
    for (Transform& joint : posture) {
        joint = spin * joint;
    }
    return posture;
}

}  // namespace Orvessa::Keepwright::Content::Models::Figures
