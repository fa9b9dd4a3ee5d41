// The nodes, meshes and materials that the 3D world is put together from, and what measures them.
#pragma once

#include <optional>

#include "engine/math/rect.hpp"
#include "engine/render/assets/model.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/scene/node.hpp"

namespace Orvessa::Keepwright {

inline constexpr std::string_view kLitShaderName = "ZARN/W3DLit";

/// A turn about the upright.
inline Quat YawTurn(float degrees) {
    return Euler(0, degrees, 0);
}

/// Lit as buildings are. Textures are given by resource path; one that is missing leaves the
/// material white.
Ref<Material> WorldMaterial(std::string name, std::string_view texture, Color tint = kWhite);
Ref<Material> FoliageMaterial(std::string name, std::string_view texture, Color color,
                              std::optional<float> cutoff = {});
/// Unlit.
Ref<Material> PlainMaterial(Color color);

// New nodes on the world's layer.
Handle<Node> AddWorldNode(std::string name, Handle<Node> parent);
Handle<Node> AddWorldMesh(std::string name, Handle<Node> parent, Ref<Mesh> mesh,
                          Ref<Material> material);
/// With all its levels of detail showing: the city chooses among them itself.
Handle<Node> AddWorldModel(const Model& model, std::string name, Handle<Node> parent);
/// Hides it now, since destruction waits for the end of the frame. Harmless on an empty handle.
void HideAndDestroy(Handle<Node> node);

/// A rectangle of x and z that faces up, with a whole picture on it.
Ref<Mesh> FlatQuad(const Rect& area, float height, std::string name = {});
/// Adds an upright quad that stands on `foot`, reaches `half` to each side, and shows a whole
/// picture.
void AddBlade(MeshData& mesh, Vec3 foot, Vec3 half, float height);

void SetEveryMaterial(Handle<Node> root, const Ref<Material>& material);

/// The name ends in "LOD" and that digit.
bool IsLod(std::string_view name, int level);
/// It names a level of detail below the full one.
bool IsCoarseLod(std::string_view name);
/// For what nobody chooses a level of detail for: only the full one stays to be seen.
void HideCoarseLods(Handle<Node> model);

/// Around the meshes of full detail below the node, in its own frame.
Bounds LocalBounds(Handle<Node> root);
/// Around the renderers below the node that are switched on, in the world.
std::optional<Bounds> ShownBounds(Handle<Node> root);

}  // namespace Orvessa::Keepwright
