// Takes what is drawn over the cameras' picture: canvases and overlay labels.
#pragma once

#include "engine/math/rect.hpp"
#include "engine/render/assets/material.hpp"
#include "engine/render/record/vertex.hpp"

namespace Orvessa {

struct RenderPass;

/// What a run of screen geometry is drawn with.
struct ScreenBrush {
    Ref<Material> material{};    ///< none: the default widget material
    Ref<Texture> texture{};      ///< none: the material's main texture, or white
    std::optional<Rect> clip{};  ///< in screen pixels
};

/// Positions are screen pixels from the bottom left. Later geometry covers earlier; geometry of
/// equal brushes shares a draw. Get it from `Graphics::Overlay()`.
class ScreenBatch {
public:
    explicit ScreenBatch(RenderPass& pass) : pass_(pass) {}

    /// Four vertices for each quad, in order around it.
    void AddQuads(const ScreenBrush& brush, std::span<const Vertex> vertices);
    /// Three indices into `vertices` for each triangle.
    void AddTriangles(const ScreenBrush& brush, std::span<const Vertex> vertices,
                      std::span<const std::uint32_t> indices);
    void AddRect(const ScreenBrush& brush, const Rect& rect, Color color,
                 const Rect& uv = {0, 0, 1, 1});

private:
    /// Makes the last draw one of this brush. False when the clip leaves nothing to see.
    bool Select(const ScreenBrush& brush);
    /// Stores the vertices of the indices just added, and extends the last draw over those.
    void Complete(std::span<const Vertex> vertices);

    RenderPass& pass_;
};

}  // namespace Orvessa
