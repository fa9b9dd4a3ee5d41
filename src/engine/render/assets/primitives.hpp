// Shared meshes of simple shapes, centred on the origin, with normals and texture coordinates.
#pragma once

#include "engine/render/assets/mesh.hpp"

namespace Orvessa::Primitives {

/// 1 by 1 in the XY plane, facing -z.
const Ref<Mesh>& Quad();
const Ref<Mesh>& Cube();
/// 1 across.
const Ref<Mesh>& Sphere();
/// 1 across and 2 high.
const Ref<Mesh>& Cylinder();
/// 1 across and 2 high.
const Ref<Mesh>& Capsule();

}  // namespace Orvessa::Primitives
