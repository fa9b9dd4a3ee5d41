// The one skeleton of all figures: 0.96 units tall, facing +z, its right hand toward +x.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "content/generator/kit/mesh/placement.hpp"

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

}  // namespace Orvessa::Keepwright::Content::Models::Figures
