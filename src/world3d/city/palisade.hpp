// A wall of stakes and rails that needs no model.
#pragma once

#include <span>

#include "engine/render/mesh.hpp"
#include "world3d/city/wall_piece.hpp"

namespace Orvessa::Keepwright {

/// One mesh for all the cells.
Ref<Mesh> PalisadeMesh(const City& city, std::span<const WallRun> runs);

const Ref<Texture>& BarkTex();

}  // namespace Orvessa::Keepwright
