// The bones of figures, and how they are posed.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "content/generator/kit/mesh/mesh.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {

/// In the order of `Humanoid()`. Each bone of a limb follows the one it hangs from.
enum Bone : int {
    Hips,
    Spine,
    Spine1,
    Spine2,
    Neck,
    Head,
    HeadTop,
    LeftShoulder,
    LeftArm,
    LeftForeArm,
    LeftHand,
    LeftMiddleFinger,
    RightShoulder,
    RightArm,
    RightForeArm,
    RightHand,
    RightMiddleFinger,
    RightIndexFinger,
    RightLittleFinger,
    LeftUpLeg,
    LeftLeg,
    LeftFoot,
    LeftToeBase,
    LeftToeEnd,
    RightUpLeg,
    RightLeg,
    RightFoot,
    RightToeBase,
    RightToeEnd,
    kHumanoidBones
};

// ---- The one skeleton of all figures: 0.96 units tall, facing +z, its right hand toward +x

/// At rest no joint is turned, and the limbs hang straight down.
struct Joint {
    std::string name;
    std::optional<int> parent;
    glm::vec3 at{0};  ///< in the model's frame
};

using Skeleton = std::vector<Joint>;

const Skeleton& Humanoid();

/// Where a fist holds a weapon, in the hand's frame. A weapon runs along +y, its edge toward +z.
inline constexpr Placement kGrip{.at = {0, -0.0385f, 0}, .pitch = 90};

/// A place and a rotation in the model's frame.
struct Transform {
    glm::vec3 at{0};
    glm::quat rotation{1, 0, 0, 0};

    glm::vec3 operator*(glm::vec3 point) const { return at + rotation * point; }
    Transform operator*(const Transform& inner) const {
        return {.at = *this * inner.at, .rotation = rotation * inner.rotation};
    }
    glm::mat4 Matrix() const { return glm::translate(glm::mat4(1), at) * glm::mat4_cast(rotation); }
};

/// Where each joint of a skeleton is at one moment.
using Posture = std::vector<Transform>;

/// Sets a joint at its rest place on its parent, turned by `rotation` in the model's frame.
void Attach(const Skeleton& skeleton, Posture& posture, int joint, glm::quat rotation);

/// Three joints in a row: shoulder, elbow and wrist, or hip, knee and ankle.
struct Limb {
    int root = 0;
    Transform end;            ///< where its third joint should be
    glm::vec3 bendToward{0};  ///< the way its middle joint points
    bool elbow = false;       ///< at rest it bends backward, as a knee does not
};

/// Bends a limb so that it ends where it should, or as near as it can reach.
void Reach(const Skeleton& skeleton, Posture& posture, const Limb& limb);

// ---- A pose as an animator states it: where the hands and feet are. The joints between follow

/// Degrees: to the figure's right, forward, and toward its left.
struct Turn {
    float yaw = 0;
    float pitch = 0;
    float roll = 0;

    glm::quat Rotation() const {
        return Placement{.yaw = yaw, .pitch = pitch, .roll = roll}.Rotation();
    }
};

/// A fist and the way its weapon points. It moves and turns with the pose's `shift` and `body`.
struct Hand {
    glm::vec3 at{0};
    float yaw = 0;
    float pitch = 70;  ///< 0 points up, 90 ahead
    float twist = 0;   ///< about the shaft; -90 turns the edge to the left
};

struct Foot {
    glm::vec3 at{0};  ///< the sole under the ankle; y is 0 on the ground
    float yaw = 0;
    float heel = 0;  ///< degrees that the heel is raised about the toes; negative lifts the toes
};

struct Pose {
    glm::vec3 shift{0, -0.015f, 0};  ///< of the hips, which sink further if a foot is out of reach
    Turn body;                       ///< about the hips
    Turn chest;                      ///< on top of the body's turn
    Turn head;                       ///< likewise: it does not follow the chest
    Hand right{.at = {0.22f, 0.44f, 0.04f}};
    Hand left{.at = {-0.22f, 0.44f, 0.04f}};
    float bothHands = 0;  ///< at 1 the left hand holds the right hand's shaft
    Foot rightFoot{.at = {0.095f, 0, -0.05f}, .yaw = 20};
    Foot leftFoot{.at = {-0.095f, 0, 0.05f}, .yaw = -10};
    float spin = 0;  ///< degrees that the whole figure turns, feet and all
};

Pose Mix(const Pose& from, const Pose& to, float t);

/// The joints of the humanoid in that pose.
Posture Solve(const Pose& pose);

}  // namespace Orvessa::Keepwright::Content::Models::Figures
