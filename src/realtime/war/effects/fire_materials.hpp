// What the fire and water of a war are drawn with.
#pragma once

#include "engine/render/assets/material.hpp"

namespace Orvessa::Keepwright {

struct FireMaterials {
    static constexpr int kSheetSide = 6;  ///< of the two sheets

    /// Made once, with whatever is there then.
    static const FireMaterials& Get();
    /// The blast's sheet was found: without it, no particles are shown.
    bool Ready() const { return blastM != nullptr; }

    Ref<Material> blastM;
    Ref<Material> burnM;
    Ref<Material> softAlpha;
    Ref<Material> softAdd;
    Ref<Material> scorchM;
    Ref<Material> craterM;
    Ref<Material> ringM;
};

}  // namespace Orvessa::Keepwright
