// The crater and the pebble of a ground hit. Both are the same on every run.
#pragma once

#include "engine/render/mesh.hpp"
#include "engine/render/texture.hpp"

namespace Orvessa::Keepwright {

Ref<Texture> CraterTex();
/// Faceted, a little flat, and about one unit across.
Ref<Mesh> Pebble();

}  // namespace Orvessa::Keepwright
