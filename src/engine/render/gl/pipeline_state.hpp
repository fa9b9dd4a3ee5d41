// A draw's blending, depth, stencil and culling, with every property looked up.
#pragma once

#include "engine/render/render_state.hpp"

namespace Orvessa::Gl {

struct PipelineState {
    void Apply() const;
    bool operator==(const PipelineState&) const = default;

    // The numbers of the enumerations in render_state.hpp. One out of range counts as the last.
    int sourceBlend = 0;
    int destinationBlend = 0;
    int depthTest = 0;
    int cull = 0;
    int stencilTest = 0;
    int stencilPass = 0;

    int stencilReference = 0;
    int depthBias = 0;
    bool depthWrite = false;
    bool colorWrite = false;
    bool mirrored = false;
};

}  // namespace Orvessa::Gl
