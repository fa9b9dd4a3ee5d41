// The frames of a sheet on which all cells are of one size.
#pragma once

#include <vector>

#include "engine/render/assets/sprite.hpp"

namespace Orvessa::Keepwright {

/// Left to right, top row first. Each sprite is one world unit wide.
std::vector<Ref<Sprite>> SheetFrames(const Ref<Texture>& sheet, Int2 cells,
                                     Vec2 pivot = Vec2(0.5f));

}  // namespace Orvessa::Keepwright
