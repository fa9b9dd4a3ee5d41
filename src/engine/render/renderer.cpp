/*
 * Manages a renderer's material slots and their overrides, tells whether it was seen lately, and
 * joins the boxes of a whole tree. Material and override slots are separate lists, and each grows
 * when needed.
 */
#include "engine/render/renderer.hpp"

#include "core/numbers.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa {

Ref<Material> Renderer::GetMaterial() const {
    return materials.empty() ? nullptr : materials.front();
}

void Renderer::SetMaterial(Ref<Material> material) {
    if (materials.empty()) {
        materials.emplace_back();
    }
    materials.front() = std::move(material);
}

void Renderer::FillMaterials(const Ref<Material>& material) {
    materials.assign(std::max<std::size_t>(materials.size(), 1), material);
}

Properties& Renderer::Overrides(int slot) {
    // Growing may move the list, so a reference from an earlier call can dangle. A negative slot
    // makes at() throw.
    if (slot >= Count(slotOverrides_)) {
        slotOverrides_.resize(slot + 1);
    }
    return slotOverrides_.at(slot);
}

bool Renderer::IsVisible() const {
    return seenInFrame_ >= Time::FrameCount() - 1;
}

Bounds DrawnBounds(Handle<Node> root) {
    const auto renderers = root->GetAllInTree<Renderer>(Inactive::Include);
    if (renderers.empty()) {
        return {.center = root->Position(), .extents = Vec3(0.5f)};
    }
    // Starts from a real box, since an empty one would pull in its own centre.
    Bounds bounds = renderers.front()->WorldBounds();
    for (const Handle<Renderer>& renderer : renderers) {
        bounds.Encapsulate(renderer->WorldBounds());
    }
    return bounds;
}

}  // namespace Orvessa
