/*
 * Empties a recorded pass for its next use, sets it up for flat pixel geometry, writes quad
 * indices and adds up what the draws cost. Draws point into the pass's shared arrays by position,
 * so both are emptied together. Counting reads the recorded draws and leaves the pass unchanged.
 */
#include "engine/render/record/render_pass.hpp"

#include "engine/render/render_counters.hpp"

namespace Orvessa {

MatrixRows RowsOf(const Mat4& matrix) {
    // GLM indexes a matrix by column, so the transpose makes rows[0] the first row. The fourth, 0,
    // 0, 0, 1 in an affine matrix, is dropped.
    const Mat4 rows = glm::transpose(matrix);
    return {rows[0], rows[1], rows[2]};
}

SubMesh DrawCall::MeshIndices() const {
    if (subMesh == kAll) {
        return {.indexCount = static_cast<std::uint32_t>(mesh->Data().indices.size())};
    }
    return mesh->SubMeshAt(subMesh);
}

void RenderPass::Reset() {
    clearColor.reset();
    clearDepth = false;
    invertCulling = false;
    flat = false;
    draws.clear();
    vertices.clear();
    indices.clear();
    instances.clear();
    bones.clear();
    // The vector keeps its length, and the old count tells which entries to clear, so it is zeroed
    // afterwards.
    for (Properties& used : std::span(overrides).first(overrideCount)) {
        used.Clear();
    }
    overrideCount = 0;
}

void RenderPass::ResetFlat(int width, int height) {
    Reset();
    flat = true;
    viewport = {.width = width, .height = height};
    globals = ShaderGlobals();
    // Deep enough for a widget that is turned out of the screen's plane.
    constexpr float kDepth = 10000;
    const Vec2 size(width, height);
    view = {glm::dmat4(1), OrthographicProjection(0, size.x, 0, size.y, -kDepth, kDepth)};
}

void RenderPass::AddQuadIndices(std::uint32_t firstVertex, std::uint32_t count) {
    constexpr std::array<std::uint32_t, 6> kCorners{0, 1, 2, 0, 2, 3};
    const std::size_t start = indices.size();
    indices.resize(start + count * kCorners.size());
    // Taken after the resize, which may move the array. With firstVertex 8, the second quad gets
    // 12, 13, 14, 12, 14, 15.
    std::uint32_t* next = indices.data() + start;
    for (std::uint32_t quad = 0; quad < count; ++quad) {
        for (const std::uint32_t corner : kCorners) {
            *next++ = firstVertex + 4 * quad + corner;
        }
    }
}

void RenderPass::AddToCounters() const {
    FrameCounters& counters = GetRenderCounters().thisFrame;
    counters.vertices += Count(vertices);
    const Material* previous = nullptr;
    for (const DrawCall& draw : draws) {
        const int passes =
            draw.shaderPass == DrawCall::kAll ? draw.material->GetShader()->PassCount() : 1;
        std::int64_t drawn = draw.elements.count;
        if (draw.mesh) {
            counters.vertices += passes * drawn * draw.mesh->VertexCount();
            const bool lines = draw.mesh->Data().topology == Topology::Lines;
            drawn *= lines ? 0 : draw.MeshIndices().indexCount;
        }
        counters.draws += passes;
        // Two passes over 10 instances of 36 indices give 2 * 360 / 3 = 240; line meshes arrive as
        // 0.
        counters.triangles += passes * drawn / 3;
        counters.materialChanges += draw.material.get() != previous ? 1 : 0;
        previous = draw.material.get();
    }
}

}  // namespace Orvessa
