#include "skills/quads/quad_batch.hpp"

#include <algorithm>

#include "engine/render/record/draw_queue.hpp"

namespace Orvessa::Keepwright::Skills {

Handle<QuadBatch> QuadBatch::Make(std::string name, Handle<Node> parent, int layer,
                                  Ref<Material> material) {
    const Handle<Node> node = Node::Create(std::move(name), parent);
    node->SetLayer(layer);
    const Handle<QuadBatch> batch = node->Add<QuadBatch>();
    batch->SetMaterial(std::move(material));
    return batch;
}

Bounds QuadBatch::WorldBounds() const {
    constexpr float kEverywhere = 50000;
    return {.center = Vec3(0), .extents = Vec3(kEverywhere)};
}

void QuadBatch::Submit(DrawQueue& queue) {
    if (!vertices.empty()) {
        std::ranges::copy(vertices, queue.AddQuads({}, vertices.size() / 4).begin());
    }
}

}  // namespace Orvessa::Keepwright::Skills
