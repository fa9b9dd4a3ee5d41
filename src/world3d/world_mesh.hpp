// Small helpers for putting meshes into the 3D world.
#pragma once

#include "engine/math/rect.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

/// A rectangle of x and z that faces up, with a whole picture on it.
Ref<Mesh> FlatQuad(const Rect& area, float height, std::string name = {});

/// A new node on the world's layer that shows a mesh.
Handle<MeshRenderer> AddWorldMesh(std::string name, Handle<Node> parent, Ref<Mesh> mesh,
                                  Ref<Material> material);

}  // namespace Orvessa::Keepwright
