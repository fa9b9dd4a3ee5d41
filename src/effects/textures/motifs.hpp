// The table of the textures that are painted from a formula.
#pragma once

#include <span>

#include "effects/textures/vfx_tex.hpp"

namespace Orvessa::Keepwright {

struct VfxMotif {
    std::string_view key;
    Int2 size;  ///< in pixels
    ZARN_VfxTex::Texel (*paint)(float u, float v);
};

std::span<const VfxMotif> VfxMotifs();

}  // namespace Orvessa::Keepwright
