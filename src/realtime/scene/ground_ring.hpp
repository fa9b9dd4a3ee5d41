// Sharp rings that lie flat on the ground of a room: under the selected, and round an aim.
#pragma once

#include <string>

#include "engine/render/assets/material.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// A sharp ring with a soft halo.
Ref<Material> MakeRingMaterial(std::string name, Color color);

/// Lies flat, and is one metre wide.
Handle<Node> KvRingGo(Handle<Node> root, std::string name, const Ref<Material>& ring);

}  // namespace Orvessa::Keepwright
