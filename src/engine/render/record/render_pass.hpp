// Everything that one camera, the overlay or a blit draws, recorded without touching the device.
#pragma once

#include "engine/render/assets/material.hpp"
#include "engine/render/assets/mesh.hpp"
#include "engine/render/record/camera_view.hpp"
#include "engine/render/record/lighting.hpp"
#include "engine/render/record/vertex.hpp"

namespace Orvessa {

/// The three rows of an affine matrix, as shaders take it.
using MatrixRows = std::array<Vec4, 3>;
MatrixRows RowsOf(const Mat4& matrix);

/// One placement of a mesh.
struct MeshInstance {
    MatrixRows model;  ///< to camera-relative world space
    Color tint;
};

/// A run of elements in one of a pass's arrays.
struct ElementRun {
    std::uint32_t first = 0;
    std::uint32_t count = 0;
};

/// Draws instances of a mesh or, without one, a run of the pass's own indices.
struct DrawCall {
    static constexpr int kAll = -1;
    static constexpr int kNone = -1;
    /// For all its instances together: what fits the 16 KB block that every device offers.
    static constexpr std::uint32_t kMaxBones = 16384 / sizeof(MatrixRows);

    /// The indices of the mesh that it draws.
    SubMesh MeshIndices() const;

    Ref<Material> material{};
    Ref<Texture> texture{};  ///< replaces the main texture
    Ref<Mesh> mesh{};
    int subMesh = kAll;
    int shaderPass = kAll;
    ElementRun elements{};  ///< instances of a mesh, else indices
    ElementRun bones{};     ///< as many for each instance, one after another
    int overrides = kNone;
    int layer = 0;  ///< chooses the lights
    bool mirrored = false;
    std::optional<PixelRect> clip{};
};

/// Passes are reused, so that a steady frame allocates nothing.
struct RenderPass {
    /// Forgets the draws and keeps the memory.
    void Reset();
    /// Resets it for flat geometry whose positions are pixels of a target of this size.
    void ResetFlat(int width, int height);
    /// Adds the indices of `count` quads whose vertices start at `firstVertex`.
    void AddQuadIndices(std::uint32_t firstVertex, std::uint32_t count);
    /// Adds its draws and triangles to the frame's counters.
    void AddToCounters() const;

    PixelRect viewport;
    std::optional<Color> clearColor;
    bool clearDepth = false;
    bool invertCulling = false;
    bool flat = false;  ///< screen geometry: no depth test and no back faces
    CameraView view;
    Lighting lighting;
    Properties globals;

    std::vector<DrawCall> draws;
    std::vector<Vertex> vertices;  ///< in world space
    std::vector<std::uint32_t> indices;
    std::vector<MeshInstance> instances;
    std::vector<MatrixRows> bones;
    std::vector<Properties> overrides;  ///< the first `overrideCount` are in use
    int overrideCount = 0;
};

}  // namespace Orvessa
