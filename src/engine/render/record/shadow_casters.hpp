// What a shadow map is drawn from.
#pragma once

#include "engine/render/record/render_pass.hpp"

namespace Orvessa {

/// If a light of `pass` casts shadows on `layers`, records their solid meshes into the empty pass
/// `casters`, as that light sees them, and tells the lighting of `pass` how to read the result.
void RecordShadows(LayerMask layers, RenderPass& pass, RenderPass& casters);

}  // namespace Orvessa
