#pragma once

#include "content/generator/buildings/pieces/style.hpp"
#include "content/generator/kit/mesh/builder.hpp"

namespace Orvessa::Keepwright::Content::Models {

/// A roof whose eaves lie at height 0, with its ridge along x.
struct RoofShape {
    glm::vec2 eaves{2};  ///< its plan, x by z
    float rise = 0.8f;
    /// The plan of its top: a length and 0 for a ridge, nothing for a peak, and both for a skirt
    /// around an upper storey.
    glm::vec2 top{0};
};

/// Tiles sag and turn up at the corners; thatch bulges.
void Roof(const Builder& site, const Style& style, const RoofShape& shape);

}  // namespace Orvessa::Keepwright::Content::Models
