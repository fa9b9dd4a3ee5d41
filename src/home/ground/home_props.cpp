/*
 * Scatters props over the home's ground. With an atlas, standing props become nodes and flat ones
 * go into two meshes; without it, markers are set out if ambient life is on. The inner mesh starts
 * empty, so RebuildInner has to run once before it shows anything, and again when plots or mask
 * change.
 */
#include "home/ground/home_props.hpp"

#include "engine/render/mesh_renderer.hpp"
#include "world3d/city/dressing.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr std::string_view kPrefix = "~HS_";
constexpr int kFlatOrder = -31000;

}  // namespace

HomeProps::HomeProps(Handle<Node> root, const CellLayout& cells) {
    if (const std::optional<PropAtlas> atlas = PropAtlas::LoadProps("[ZARN_HS]")) {
        Plant(root, *atlas, cells);
    } else if (AmbientLifeOn()) {
        Mark(root, cells);
    }
}

void HomeProps::Plant(Handle<Node> root, const PropAtlas& atlas, const CellLayout& cells) {
    std::vector<Prop> flats;
    for (const Prop& prop : ScatterRing(atlas, cells)) {
        if (IsFlat(prop.kind)) {
            flats.push_back(prop);
        } else {
            AddStandingProp(root, kPrefix, prop);
            ++tallProps;
        }
    }
    // Counted before the list is moved into the mesh below.
    flatRing = Count(flats);
    innerCand = PrepareInner(atlas, cells);
    // The renderer shares this mesh, so RebuildInner can edit it in place.
    innerMesh = std::make_shared<Mesh>();

    const Ref<Material> flatMat = Material::DefaultSprite()->Clone();
    flatMat->SetMainTexture(atlas.atlas);
    const auto show = [&](std::string name, Ref<Mesh> mesh) {
        Node::Create(std::move(name), root)->Add<MeshRenderer>(mesh, flatMat)->sortingOrder =
            kFlatOrder;
    };
    show("~ZARN_HS_flat_ring", std::make_shared<Mesh>(FlatMesh(std::move(flats))));
    show("~ZARN_HS_flat_inner", innerMesh);
}

void HomeProps::Mark(Handle<Node> root, const CellLayout& cells) {
    for (const Prop& marker : ScatterMarkers(cells)) {
        AddStandingProp(root, kPrefix, marker);
        // Markers are nodes even when flat, yet they count by their kind.
        ++(IsFlat(marker.kind) ? flatRing : tallProps);
    }
}

void HomeProps::RebuildInner(const std::vector<Plot>& plots, const GroundMask& mask) {
    if (innerMesh) {
        // Starts from the full candidates, not from the last result, so props can return.
        std::vector<Prop> shown = Uncovered(innerCand, plots, mask);
        flatInner = Count(shown);
        innerMesh->Edit() = FlatMesh(std::move(shown));
    }
}

}  // namespace Orvessa::Keepwright
