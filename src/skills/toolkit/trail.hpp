// A soft strip of light behind a moving point.
#pragma once

#include <deque>

#include "engine/render/mesh_renderer.hpp"
#include "skills/toolkit/seq.hpp"

namespace Orvessa::Keepwright::Skills {

/// It grows when it is pushed, and never fades by itself: to end it, go on pushing its last point
/// with a falling alpha.
struct Trail {
    Handle<MeshRenderer> strip{};
    Color c = kWhite;
    float w = 0;  ///< from its middle to its edge at the newest point, in metres
    int max = 16;
    std::deque<Vec3> pts{};  ///< oldest first

    void Push(Vec3 point, float alpha = 1);
};

Trail MakeTrail(Seq& fx, Color color, float width, int mostPoints);

}  // namespace Orvessa::Keepwright::Skills
