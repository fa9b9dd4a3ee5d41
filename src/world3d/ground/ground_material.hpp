#pragma once

#include "engine/render/assets/material.hpp"
#include "world3d/ground/ground_painter.hpp"
#include "world3d/mapping.hpp"

namespace Orvessa::Keepwright {

/// The ground shader with the map's weights in two control textures, and a picture for each layer.
Ref<Material> GroundMaterial(const GroundMap& map, const WorldMapping& mapping);

/// A ground that is painted elsewhere, in the pictures made for the 3D view.
struct PaintedGround {
    Bitmap first;       ///< the weights of grass, bare earth, road and ruts
    Bitmap second;      ///< of mud, paving and shade
    Vec2 corner{0.0f};  ///< in the 3D world
    float side = 0.0f;
};
Ref<Material> PaintedGroundMaterial(PaintedGround ground);

/// The pictures of its layers.
std::vector<Ref<Texture>> GroundPictures();

/// A plain colour that stands in for the missing picture of that name.
Ref<Texture> GroundFallback(const std::string& name);

}  // namespace Orvessa::Keepwright
