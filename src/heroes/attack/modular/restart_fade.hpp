// Lets a swing that starts over grow out of the pose that it interrupts.
#pragma once

#include <vector>

#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

class RestartFade {
public:
    /// Remembers the pose of the body from the hips on, without its weapon, marks and effects.
    void MxSnap(Handle<Node> hips);
    /// After the clips have posed the body.
    void MxBlend(float dt);

private:
    struct Bone {
        Handle<Node> node;
        Quat rotation;
        Vec3 position;
    };

    std::vector<Bone> mxBones_;
    float mxBlendT_ = 0;
    float seconds_ = 0;
};

}  // namespace Orvessa::Keepwright
