#pragma once

#include "engine/render/material.hpp"
#include "world3d/ground/ground_painter.hpp"
#include "world3d/mapping.hpp"

namespace Orvessa::Keepwright {

/// The ground shader with the map's weights in two control textures, and a picture for each layer.
Ref<Material> GroundMaterial(const GroundMap& map, const WorldMapping& mapping);

/// The pictures of those layers.
std::vector<Ref<Texture>> GroundPictures();

/// A plain colour that stands in for the missing picture of that name.
Ref<Texture> GroundFallback(const std::string& name);

}  // namespace Orvessa::Keepwright
