#pragma once

#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>

namespace Orvessa::Keepwright::Content::Models {

/// Where a thing stands in its parent's frame. Degrees, in the engine's order: roll, pitch, yaw.
struct Placement {
    glm::vec3 at{0};
    float yaw = 0;    ///< turns +z toward +x
    float pitch = 0;  ///< turns +y toward +z
    float roll = 0;   ///< turns +x toward +y
    float scale = 1;
    glm::vec3 stretch{1};  ///< a further scale along each axis

    glm::quat Rotation() const {
        return glm::angleAxis(glm::radians(yaw), glm::vec3(0, 1, 0)) *
               glm::angleAxis(glm::radians(pitch), glm::vec3(1, 0, 0)) *
               glm::angleAxis(glm::radians(roll), glm::vec3(0, 0, 1));
    }

    glm::mat4 Matrix() const {
        const glm::mat4 unscaled = glm::translate(glm::mat4(1), at) * glm::mat4_cast(Rotation());
        return glm::scale(unscaled, stretch * scale);
    }
};

/// A point on a level circle: 0 degrees is the front (-z), 90 is +x.
inline glm::vec3 OnCircle(float degrees, float radius, float height = 0) {
    const float angle = glm::radians(degrees);
    return {glm::sin(angle) * radius, height, -glm::cos(angle) * radius};
}

}  // namespace Orvessa::Keepwright::Content::Models
