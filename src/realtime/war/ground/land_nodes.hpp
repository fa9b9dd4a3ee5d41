// Puts the meshes of a war map into the scene.
#pragma once

#include "engine/render/mesh_renderer.hpp"
#include "realtime/war/ground/land_surface.hpp"

namespace Orvessa::Keepwright {

/// The map's tiles ("KvChunk"), the land round them ("KvOuter") and the water ("KvWater").
std::vector<Handle<Node>> ShowLand(const LandSurface& surface, Handle<Node> parent,
                                   const Ref<Material>& terrain, const Ref<Material>& water,
                                   int layer);

}  // namespace Orvessa::Keepwright
