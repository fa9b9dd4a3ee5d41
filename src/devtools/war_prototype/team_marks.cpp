/*
 * Builds the prototype's simple markers from primitive meshes under a given parent, and hands out
 * the materials they share, which are made on first use and then kept.
 */
#include "devtools/war_prototype/team_marks.hpp"

#include "engine/render/primitives.hpp"
#include "world3d/city/city_parts.hpp"
#include "world3d/city/kit_library.hpp"

namespace Orvessa::Keepwright {

const Ref<Material>& TeamMat(Banner banner) {
    static const Ref<Material> materials[] = {
        LitMaterial("KV_TEAM_0", "", {0.2f, 0.45f, 1}),
        LitMaterial("KV_TEAM_1", "", {0.95f, 0.22f, 0.15f}),
        LitMaterial("KV_GOLD", "", {1, 0.8f, 0.2f}),
    };
    // The enum's value is the index, so the array must keep the order of `Banner`: `Own` is 2 and
    // gives the gold.
    return materials[static_cast<int>(banner)];
}

const Ref<Material>& Timber() {
    static const Ref<Material> timber = KitLibrary::KitMaterial("W_PALISADE");
    return timber;
}

Handle<Node> Box(Handle<Node> parent, Vec3 place, Vec3 size, const Ref<Material>& material) {
    const Handle<Node> box = AddCityMesh("BOX", parent, Primitives::Cube(), material);
    box->SetLocalPosition(place);
    box->SetLocalScale(size);
    return box;
}

Handle<Node> Flag(Handle<Node> parent, Vec3 place, float height, Banner banner) {
    const Handle<Node> flag = AddCityNode("FLAG", parent);
    flag->SetLocalPosition(place);
    const Handle<Node> pole = AddCityMesh("POLE", flag, Primitives::Cylinder(), Timber());
    // Centre and scale are both half the height, which puts the foot on the ground for a cylinder
    // that reaches from -1 to 1.
    pole->SetLocalPosition({0, height / 2, 0});
    pole->SetLocalScale({0.14f, height / 2, 0.14f});
    // At a height of 3.4 the cloth is 1.02 wide and centred at x 0.51, so its inner edge meets the
    // pole's axis.
    Box(flag, Vec3(0.15f, 0.86f, 0) * height, {0.3f * height, 0.2f * height, 0.04f},
        TeamMat(banner));
    return flag;
}

Handle<Node> Disc(Handle<Node> parent, std::string name, float width) {
    const Handle<Node> disc =
        AddCityMesh(std::move(name), parent, Primitives::Cylinder(), TeamMat(Banner::Own));
    disc->SetLocalScale({width, 0.03f, width});
    return disc;
}

}  // namespace Orvessa::Keepwright
