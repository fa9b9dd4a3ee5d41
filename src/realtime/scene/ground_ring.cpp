/*
 * Paints a ring into a texture by working out its alpha from the distance to the middle, and hangs
 * flat quads that show it below a node.
 */
#include "realtime/scene/ground_ring.hpp"

#include <cmath>

#include "engine/render/assets/painting.hpp"
#include "engine/render/assets/primitives.hpp"
#include "world3d/world_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

float RingAlpha(Vec2 point) {
    constexpr float kRadius = 0.88f;
    const float distance = glm::length(point);
    // At 0.88 from the middle this is 0 and the ring has its full 0.75. At 0.93 the ring has
    // ended, and the halo still gives 0.18 * (1 - 0.05 / 0.14), about 0.12.
    const float off = std::abs(distance - kRadius);
    const float ring = 0.75f * Clamp01(1 - off / 0.05f);
    const float halo = 0.18f * Clamp01(1 - off / 0.14f);
    return distance < 1 ? std::max(ring, halo) : 0;
}

}  // namespace

Ref<Material> MakeRingMaterial(std::string name, Color color) {
    const auto material = std::make_shared<Material>(nullptr, std::move(name));
    material->SetMainTexture(PaintAlpha({128, 128}, RingAlpha, color));
    return material;
}

Handle<Node> KvRingGo(Handle<Node> root, std::string name, const Ref<Material>& ring) {
    const Handle<Node> node = AddWorldMesh(std::move(name), root, Primitives::Quad(), ring);
    node->SetLocalRotation(Euler(90, 0, 0));
    return node;
}

}  // namespace Orvessa::Keepwright
