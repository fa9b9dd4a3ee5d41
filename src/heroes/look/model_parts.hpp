// Finding the meshes of a hero's model and the files that belong to it.
#pragma once

#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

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
/// The other meshes, of those whose name starts so.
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

}  // namespace Orvessa::Keepwright
