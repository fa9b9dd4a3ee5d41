/*
 * Paints the ring and the dashes in code and hands them out as materials shared by all marks, so a
 * change to one shows on each of them.
 */
#include "realtime/war/marks/selection_marks.hpp"

#include "engine/render/painting.hpp"
#include "engine/render/primitives.hpp"
#include "world3d/city/city_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr Color kGold{1, 0.86f, 0.35f};

/// A sharp ring with a soft halo.
float RingAlpha(Vec2 point) {
    // At distance 0.9 the ring gives 0.45 and the halo 0.15, and the stronger counts. The halo
    // would reach 1.02, so it is cut off at 1.
    constexpr float kRadius = 0.88f;
    const float distance = glm::length(point);
    const float off = std::abs(distance - kRadius);
    const float ring = 0.75f * Clamp01(1 - off / 0.05f);
    const float halo = 0.18f * Clamp01(1 - off / 0.14f);
    return distance < 1 ? std::max(ring, halo) : 0;
}

/// A dash of nine pixels, then a gap of seven.
float DashAlpha(Vec2 point) {
    // Comes to 0.125 on an axis from -1 to 1.
    constexpr float kEnd = 2 * 9 / 16.0f - 1;
    return point.x < kEnd ? 0.9f : 0;
}

Ref<Material> MakeMaterial(std::string name, Ref<Texture> texture) {
    const auto material = std::make_shared<Material>(nullptr, std::move(name));
    material->SetMainTexture(std::move(texture));
    return material;
}

}  // namespace

const KvSelMats& KvSelMats::Get() {
    // Allocated once and never freed, so the references stay valid until the program ends.
    static const KvSelMats& materials = *new KvSelMats{
        .kvRingM = MakeMaterial("KV_RING", PaintAlpha({128, 128}, RingAlpha, kGold)),
        .kvLineM = MakeMaterial(
            "KV_DASH", PaintAlpha({16, 4}, DashAlpha, kGold, {.wrap = TextureWrap::Repeat}))};
    return materials;
}

Handle<Node> KvRingGo(Handle<Node> root, std::string name) {
    // Unscaled, the bright line lies 0.44 from the middle: 0.88 of half the width.
    const Handle<Node> ring =
        AddCityMesh(std::move(name), root, Primitives::Quad(), KvSelMats::Get().kvRingM);
    ring->SetLocalRotation(Euler(90, 0, 0));
    return ring;
}

}  // namespace Orvessa::Keepwright
