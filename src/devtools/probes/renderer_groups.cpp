/*
 * Sorts a renderer into a named part of the scene without any stored state. GroupOfFull asks
 * GroupOf first, which goes by kind, shader and node name, and only what stays "other" and is a
 * mesh goes on to GroupOfMesh, which goes by name and size. VegKind is a separate question that
 * splits vegetation further by name prefixes.
 */
#include "devtools/probes/renderer_groups.hpp"

#include <algorithm>

#include "core/contains_any.hpp"
#include "core/unicode.hpp"
#include "engine/particles/particle_system.hpp"
#include "engine/particles/trail_renderer.hpp"
#include "engine/render/line_renderer.hpp"
#include "engine/render/skinned_mesh_renderer.hpp"

namespace Orvessa::Keepwright::RendererGroups {
namespace {

using Strings::ContainsAny;
using Strings::StartsWithAny;

template <class Kind>
bool Is(const Renderer& renderer) {
    return dynamic_cast<const Kind*>(&renderer) != nullptr;
}

// An empty name stands for a missing parent; it matches none of the words searched for.
std::string ParentName(const Renderer& renderer) {
    const Handle<Node> parent = renderer.GetNode()->Parent();
    return parent ? parent->Name() : "";
}

std::string_view GroupOf(const Renderer& renderer) {
    const std::string& name = renderer.GetNode()->Name();
    const std::string shader = ShaderName(renderer);
    // The first match wins, and the kind comes before names: a trail named "Ground" is
    // "particles".
    if (Is<ParticleSystem>(renderer) || Is<TrailRenderer>(renderer) || Is<LineRenderer>(renderer)) {
        return "particles";
    }
    if (Is<SkinnedMeshRenderer>(renderer)) {
        return "characters";
    }
    if (ContainsAny(shader, {"Ground", "Terrain"}) || ContainsAny(name, {"Ground", "ground"})) {
        return "ground";
    }
    if (ContainsAny(shader, {"Foliage"}) || ContainsAny(name, {"veg", "~HS_"}) ||
        StartsWithAny(name, {"W_TREE", "W_BUSH", "W_GRASS", "W_FLOWER", "W_BAMBOO"})) {
        return "vegetation";
    }
    return "other";
}

std::string_view GroupOfMesh(const Renderer& renderer) {
    constexpr float kSmallestHouse = 1.5f;
    // Upper case makes the test ignore case, unlike the name tests in GroupOf.
    const std::string name = Unicode::ToUpper(renderer.GetNode()->Name());
    const std::string parent = Unicode::ToUpper(ParentName(renderer));
    if (ContainsAny(name, {"PALISADE", "WALL", "FENCE", "GATE"}) ||
        ContainsAny(parent, {"PALISADE", "WALL"})) {
        return "walls";
    }
    const Vec3 size = renderer.WorldBounds().Size();
    // The longest side decides: 1.2 x 1.4 x 0.9 is a prop, while a side of 1.5 makes a house.
    return std::max({size.x, size.y, size.z}) < kSmallestHouse ? "props" : "houses";
}

}  // namespace

std::string_view GroupOfFull(const Renderer& renderer) {
    const std::string_view group = GroupOf(renderer);
    return group == "other" && Is<MeshRenderer>(renderer) ? GroupOfMesh(renderer) : group;
}

std::string_view VegKind(const Renderer& renderer) {
    constexpr struct {
        std::string_view beginning;
        std::string_view name;
    } kKinds[] = {{"W_TREE", "veg_tree"},
                  {"W_BUSH", "veg_bush"},
                  {"W_GRASS", "veg_grass"},
                  {"W_FLOWER", "veg_grass"},
                  {"W_BAMBOO", "veg_bamboo"}};
    const std::string& name = renderer.GetNode()->Name();
    const std::string parent = ParentName(renderer);
    // The rows are tried in order, each against node and parent. A node "W_BUSH_1" below a parent
    // "W_TREE_1" is therefore "veg_tree".
    for (const auto& kind : kKinds) {
        if (name.starts_with(kind.beginning) || parent.starts_with(kind.beginning)) {
            return kind.name;
        }
    }
    return ContainsAny(name, {"~HS_"}) ? "veg_hs" : "veg_other";
}

std::string ShaderName(const Renderer& renderer) {
    const Ref<Material> material = renderer.GetMaterial();
    return material ? material->GetShader()->Name() : "";
}

}  // namespace Orvessa::Keepwright::RendererGroups
