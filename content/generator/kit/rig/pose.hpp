// A pose as an animator states it: where the hands and feet are. The joints between follow.
#pragma once

#include "content/generator/kit/rig/skeleton.hpp"

namespace Orvessa::Keepwright::Content::Models::Figures {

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
