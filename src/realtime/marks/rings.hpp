// Rings of light that open on the ground of a room and fade.
#pragma once

#include <vector>

#include "realtime/layer.hpp"

namespace Orvessa::Keepwright {

class MpRings : public MpLayer {
public:
    using MpLayer::MpLayer;

    /// Nothing without a scene.
    void Ring(Vec3 at, float radius, Color color);

private:
    struct Opening {
        Handle<Node> go;
        Color c = kWhite;
        float t = 0.0f;  ///< seconds since it began
        float maxR = 0.0f;
    };

    void Draw(float dt) override;

    std::vector<Opening> rings_;
};

}  // namespace Orvessa::Keepwright
