/*
 * Makes one node for each mesh of the land, all on the same layer, and returns them in the order
 * tiles, outer land, water.
 */
#include "realtime/war/ground/land_nodes.hpp"

namespace Orvessa::Keepwright {

std::vector<Handle<Node>> ShowLand(const LandSurface& surface, Handle<Node> parent,
                                   const Ref<Material>& terrain, const Ref<Material>& water,
                                   int layer) {
    std::vector<Handle<Node>> shown;
    const auto go = [&](const char* name, Ref<Mesh> mesh, const Ref<Material>& material) {
        const Handle<Node> node = Node::Create(name, parent);
        node->SetLayer(layer);
        node->Add<MeshRenderer>(std::move(mesh), material);
        shown.push_back(node);
    };
    for (Ref<Mesh>& tile : surface.Tiles()) {
        go("KvChunk", std::move(tile), terrain);
    }
    go("KvOuter", surface.Outer(), terrain);

    // Written into the caller's own material, so whatever else uses it gets this map's heights as
    // well. Texture and range belong together: the range says how to read the heights.
    water->SetTexture("_HMap", surface.HeightTex());
    water->SetVector("_HRange", surface.HeightRange());
    go("KvWater", surface.Water(), water);
    return shown;
}

}  // namespace Orvessa::Keepwright
