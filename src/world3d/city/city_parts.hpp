// Makes the nodes and materials that the city is put together from, and measures and tints them.
#pragma once

#include <optional>

#include "engine/render/mesh_renderer.hpp"
#include "engine/render/model.hpp"
#include "world3d/city/site.hpp"

namespace Orvessa::Keepwright {

inline constexpr std::string_view kLitShaderName = "ZARN/W3DLit";

inline Quat Yaw(float degrees) {
    return Euler(0, degrees, 0);
}

/// Textures are given by resource path; one that is missing leaves the material white.
Ref<Material> LitMaterial(std::string name, std::string_view texture, Color tint = kWhite);
Ref<Material> FoliageMaterial(std::string name, std::string_view texture, Color color,
                              std::optional<float> cutoff = {});
/// Unlit.
Ref<Material> PlainMaterial(Color color);

// These are on the city's layer.
Handle<Node> AddCityNode(std::string name, Handle<Node> parent);
Handle<Node> AddCityMesh(std::string name, Handle<Node> parent, Ref<Mesh> mesh,
                         Ref<Material> material);
/// With all its levels of detail showing: the city chooses among them itself.
Handle<Node> AddCityModel(const Model& model, std::string name, Handle<Node> parent);
/// Hides it now, since destruction waits for the end of the frame. Harmless on an empty handle.
void Remove(Handle<Node> node);

/// Adds an upright quad that stands on `foot`, reaches `half` to each side, and shows a whole
/// picture.
void AddBlade(MeshData& mesh, Vec3 foot, Vec3 half, float height);

void SetEveryMaterial(Handle<Node> root, const Ref<Material>& material);
/// On those renderers below the node that have the kit's shader. `burn` chars them, 0..1.
void ApplyTint(Handle<Node> root, Color tint, float burn = 0);

/// The name ends in "LOD" and that digit.
bool IsLod(std::string_view name, int level);
/// It names a level of detail below the full one.
bool IsCoarseLod(std::string_view name);

/// Around the meshes of full detail below the node, in its own frame.
Bounds LocalBounds(Handle<Node> root);
/// Around the renderers below the node that are switched on, in the world.
std::optional<Bounds> ShownBounds(Handle<Node> root);

struct FitPlan {
    CellRect foot;
    float metresPerCell = 1;
    float fill = 1;
    float yaw = 0;
    float maxHeight = 0;  ///< in metres; 0 for no limit
};
/// Turns and scales the holder, and stands what it holds on the middle of the footprint.
void Fit(Handle<Node> holder, const FitPlan& plan);

}  // namespace Orvessa::Keepwright
