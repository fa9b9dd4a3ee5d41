// A streak that an effect drags behind a moving point.
#pragma once

#include "engine/particles/trail_renderer.hpp"

namespace Orvessa::Keepwright {

struct VfxTrailLook {
    float time = 0;  ///< seconds that the path stays
    float width = 0;
    Color head = kWhite;
    Color tail = kWhite;
    float boost = 1;
};

/// It narrows and fades to nothing at its tail.
class VfxTrail {
public:
    VfxTrail() = default;
    VfxTrail(Handle<Node> parent, const VfxTrailLook& look);

    void Recolor(Color head, Color tail);
    void Move(Vec3 point, bool emit, int order);
    /// Jumps there without leaving a streak, and stops emitting.
    void Reset(Vec3 point);

    Handle<TrailRenderer> tr;
};

}  // namespace Orvessa::Keepwright
