// The importer's readers of meshes, materials and clips.
#pragma once

#include "engine/render/gltf/document.hpp"
#include "engine/render/model.hpp"

namespace Orvessa::Gltf {

/// One sub-mesh for each primitive. Without a skin (-1), bone weights are left out.
Ref<Mesh> ReadMesh(Document& document, int mesh, int skin);

/// The file's materials in its order, and last one for primitives that name none.
std::vector<Ref<Material>> ReadMaterials(const Document& document);

/// `paths` holds the path of each of the file's nodes; it is empty for one outside the scene.
Ref<AnimationClip> ReadClip(Document& document, const tinygltf::Animation& animation,
                            const std::vector<std::string>& paths);

}  // namespace Orvessa::Gltf
