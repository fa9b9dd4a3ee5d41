/*
 * Draws a sprite as one tinted quad in its node's plane. FlippedRect gives the mirrored rectangle
 * to both WorldBounds and Submit, and it needs a sprite, so each of them checks for one first.
 */
#include "engine/render/sprite_renderer.hpp"

#include "engine/render/record/draw_queue.hpp"

namespace Orvessa {

Bounds SpriteRenderer::WorldBounds() const {
    const Rect rect = sprite ? FlippedRect() : Rect{};
    // A flip leaves a negative size: x from -1 to 3 becomes 1 to -3, which is size -4. The
    // absolute value makes the extent 2.
    const Bounds local{.center = {rect.Center(), 0}, .extents = {glm::abs(rect.Size()) / 2.0f, 0}};
    return local.Transformed(GetNode()->WorldMatrix());
}

std::unique_ptr<Component> SpriteRenderer::Copy() const {
    return std::make_unique<SpriteRenderer>(*this);
}

void SpriteRenderer::Submit(DrawQueue& queue) {
    if (!sprite || sprite->texture->IsBlank()) {
        return;
    }
    const Mat4& toWorld = GetNode()->WorldMatrix();
    const Rect rect = FlippedRect();
    const Rect uv = sprite->UvRect();
    const Color32 tint = Color32::From(color);
    const std::span<Vertex> quad = queue.AddQuads({.texture = sprite->texture}, 1);
    for (std::size_t i = 0; i < quad.size(); ++i) {
        const Vec2 corner = kQuadCorners[i];
        // The position follows the flipped rectangle while the uv does not, and that mirrors the
        // picture.
        quad[i] = {.position = TransformPoint(toWorld, {rect.Min() + rect.Size() * corner, 0}),
                   .uv = uv.Min() + uv.Size() * corner,
                   .color = tint};
    }
}

Rect SpriteRenderer::FlippedRect() const {
    const Rect rect = sprite->LocalRect();
    const Vec2 flip(flipX ? -1 : 1, flipY ? -1 : 1);
    return Rect::Between(rect.Min() * flip, rect.Max() * flip);
}

}  // namespace Orvessa
