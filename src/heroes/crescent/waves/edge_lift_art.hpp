// The materials of the lifted edge and of its charge, with textures painted from formulas.
#pragma once

#include "engine/render/material.hpp"

namespace Orvessa::Keepwright {

struct EdgeLiftArt {
    /// Made at the first call, for all figures.
    static const EdgeLiftArt& PBuild();

    Ref<Material> pMatBody;
    Ref<Material> pMatCore;  ///< a hot line near its outer edge
    Ref<Material> pMatCharge;
};

}  // namespace Orvessa::Keepwright
