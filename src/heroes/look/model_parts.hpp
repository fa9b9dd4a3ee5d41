// Finding the meshes of a hero's model and the files that belong to it.
#pragma once

#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/render/assets/material.hpp"
#include "engine/render/mesh_renderer.hpp"
#include "engine/scene/node.hpp"
#include "heroes/figure/hero_models.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {

/// How the names of a sect's weapon meshes begin.
inline constexpr std::string_view kSectWeapon = "WEAPON_SPEAR";
/// The sabre of the hero without a sect.
inline constexpr std::string_view kSabre = "WEAPON_DAI_DAO";

/// Null too when a name is not safe in a path.
template <class T>
Ref<T> LoadOfSect(std::string_view code, std::string_view what) {
    return HeroModels::IsSafeName(code) && HeroModels::IsSafeName(what)
               ? ZARN_Res::Load<T>(HeroModels::SectPath(code, what))
               : nullptr;
}

/// The two sides of each entry that has exactly one "=".
std::vector<std::pair<std::string, std::string>> Assignments(std::span<const std::string> entries);

inline const std::string& NameOf(const Component& part) {
    return part.GetNode()->Name();
}

/// The skinned meshes below a node, hidden ones too.
std::vector<Handle<MeshRenderer>> SkinsOf(Handle<Node> model);
/// The meshes below a node that are not skinned, and whose name starts so.
std::vector<Handle<MeshRenderer>> RigidMeshesOf(Handle<Node> model, std::string_view prefix = "");

struct MeshCounts {
    void Add(const MeshRenderer& renderer);

    int triangles = 0;
    int vertices = 0;
};

/// The way that a weapon's mesh is longest.
struct LongAxis {
    explicit LongAxis(const Bounds& bounds);

    /// A scale of `along` on this axis and `across` on the other two.
    Vec3 Scale(float along, float across) const;

    int index = 0;
    Vec3 towardsTip{0};  ///< of length 1
    float reach = 0;     ///< from the mesh's origin to the tip
};

// ---- The lit materials of heroes, and the light that a body gives off

/// A map that is missing is left out.
struct Surface {
    std::string name{};
    Ref<Texture> baseColor{};
    Ref<Texture> normal{};
    float normalStrength = 1;
    Ref<Texture> metalSmooth{};
    float glossScale = 1;  ///< of that map
    float metallic = 0;
    float smoothness = 0.25f;
};
Ref<Material> SurfaceMaterial(const Surface& surface, Ref<Shader> shader = Shader::Lit());

/// A material as a file holds one: the first of a model. Null without that.
Ref<Material> StoredMaterial(std::string_view path);

/// The shader at a path; without that, a loaded one of that inner name; else null.
Ref<Shader> FindShader(std::string_view path, std::string_view name);

/// Null for an empty path too.
Ref<Texture> TextureAt(const std::string& path);

/// A new material for a sect's body at a tier; without a code, for the plain native hero.
Ref<Material> NativeBodyMaterial(const std::string& code, const std::string& tier);

/// Makes all but the weapons of one model glow in `color` times `k`; 0 puts it out. Other models
/// that share its materials are not touched.
void SetAuraGlow(Handle<Node> model, Color color, float k);

}  // namespace Orvessa::Keepwright
