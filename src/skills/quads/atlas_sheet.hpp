// An atlas in use: its texture, and the batches that draw from it.
#pragma once

#include <array>

#include "skills/quads/atlas.hpp"
#include "skills/quads/quad_batch.hpp"

namespace Orvessa::Keepwright::Skills {

/// Where a batch is drawn.
enum class QuadPlane {
    Effects,  ///< over the 2D sprites
    Ground,   ///< among the scenery
};

/// Loaded when an effect first asks for it, and kept.
class AtlasSheet {
public:
    /// Null when its texture is missing, which is logged once.
    static AtlasSheet* Of(const Atlas& atlas);
    /// Empties every batch that there is.
    static void ClearBatches();

    /// Makes it if need be.
    QuadBatch& Batch(bool alpha, QuadPlane plane);

private:
    AtlasSheet(const Atlas& atlas, std::string name, const Ref<Texture>& texture);

    std::string name_;
    bool isFlame_;
    std::array<Ref<Material>, 2> materials_;                   ///< adding, covering
    std::array<std::array<Handle<QuadBatch>, 2>, 2> batches_;  ///< by material and plane
};

}  // namespace Orvessa::Keepwright::Skills
