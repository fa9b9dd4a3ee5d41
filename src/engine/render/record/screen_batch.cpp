/*
 * Appends screen geometry to a pass and joins neighbouring pieces of equal brushes into one draw.
 * Each addition runs in a fixed order: Select finds or opens the draw, the indices are added, then
 * Complete stores the vertices and stretches the draw. Indices are based on the vertex count from
 * before the addition, so the vertices must come last.
 */
#include "engine/render/record/screen_batch.hpp"

#include "core/numbers.hpp"
#include "engine/render/record/render_pass.hpp"

namespace Orvessa {
namespace {

/// The pixels of the screen whose centres lie in `clip`.
PixelRect PixelsIn(const Rect& clip, const PixelRect& screen) {
    const auto edge = [](float at, int size) {
        // Pixel i has its centre at i + 0.5, so a clip from 10.6 to 12.4 gives edges 11 and 12:
        // pixel 11 alone. The inner clamp keeps huge values out of the conversion to int.
        return Clamp(CeilToInt(Clamp(at - 0.5f, 0, static_cast<float>(size))), 0, size);
    };
    const int left = edge(clip.x, screen.width);
    const int bottom = edge(clip.y, screen.height);
    return {left, bottom, edge(clip.x + clip.width, screen.width) - left,
            edge(clip.y + clip.height, screen.height) - bottom};
}

}  // namespace

void ScreenBatch::AddQuads(const ScreenBrush& brush, std::span<const Vertex> vertices) {
    const auto quads = static_cast<std::uint32_t>(vertices.size() / 4);
    // Division rounds down, so vertices short of a whole quad get no indices.
    if (quads > 0 && Select(brush)) {
        pass_.AddQuadIndices(static_cast<std::uint32_t>(pass_.vertices.size()), quads);
        Complete(vertices);
    }
}

void ScreenBatch::AddTriangles(const ScreenBrush& brush, std::span<const Vertex> vertices,
                               std::span<const std::uint32_t> indices) {
    // Throws before the pass is touched, so bad indices leave no half-recorded draw.
    CheckTriangles(indices, vertices.size());
    if (!indices.empty() && Select(brush)) {
        const auto firstVertex = static_cast<std::uint32_t>(pass_.vertices.size());
        for (const std::uint32_t index : indices) {
            pass_.indices.push_back(firstVertex + index);
        }
        Complete(vertices);
    }
}

void ScreenBatch::AddRect(const ScreenBrush& brush, const Rect& rect, Color color, const Rect& uv) {
    std::array<Vertex, 4> quad;
    for (std::size_t i = 0; i < quad.size(); ++i) {
        const Vec2 corner = kQuadCorners[i];
        quad[i] = {.position = {rect.x + rect.width * corner.x, rect.y + rect.height * corner.y, 0},
                   .uv = {uv.x + uv.width * corner.x, uv.y + uv.height * corner.y},
                   .color = Color32::From(color)};
    }
    AddQuads(brush, quad);
}

bool ScreenBatch::Select(const ScreenBrush& brush) {
    std::optional<PixelRect> clip;
    if (brush.clip) {
        clip = PixelsIn(*brush.clip, pass_.viewport);
        if (clip->IsEmpty()) {
            return false;
        }
    }
    const Ref<Material>& material = brush.material ? brush.material : Material::DefaultUi();
    if (!pass_.draws.empty()) {
        // Only the last draw may be joined: an older one would put this geometry beneath what came
        // between, and its indices would no longer be one unbroken run.
        const DrawCall& last = pass_.draws.back();
        if (last.material == material && last.texture == brush.texture && last.clip == clip) {
            return true;
        }
    }
    // The run starts at the present end of the indices, with count 0 until Complete sets it.
    pass_.draws.push_back({.material = material,
                           .texture = brush.texture,
                           .elements = {.first = static_cast<std::uint32_t>(pass_.indices.size())},
                           .clip = clip});
    return true;
}

void ScreenBatch::Complete(std::span<const Vertex> vertices) {
    pass_.vertices.insert(pass_.vertices.end(), vertices.begin(), vertices.end());
    ElementRun& run = pass_.draws.back().elements;
    // Measured from the run's start, so it also covers earlier additions: first 6 and 18 indices
    // give 12.
    run.count = static_cast<std::uint32_t>(pass_.indices.size()) - run.first;
}

}  // namespace Orvessa
