// Collects what renderers submit for one camera, then sorts and batches it into a pass.
#pragma once

#include "engine/render/record/overlap_grid.hpp"
#include "engine/render/record/render_pass.hpp"

namespace Orvessa {

class Renderer;

/// What a piece of world geometry is drawn with.
struct Brush {
    Ref<Texture> texture{};  ///< none: the material's main texture
    int slot = 0;            ///< the renderer's material; an empty slot is the default sprite one
};

/// One placement of a mesh, drawn with each of the renderer's materials.
struct MeshPlacement {
    Mat4 matrix{1};
    Vec3 remainder{0};  ///< of its position, too fine for `matrix` to hold
    Color tint{1, 1, 1, 1};
    std::span<const Mat4> bones{};  ///< from mesh space to the space that `matrix` places
};

class DrawQueue {
public:
    /// The camera that is being drawn.
    const CameraView& View() const { return pass_->view; }

    /// Room for `count` quads in world space: four vertices each, in order around the quad.
    /// Fill it before adding anything else.
    std::span<Vertex> AddQuads(const Brush& brush, std::size_t count);
    /// Quads of another space, which `toWorld` places.
    void AddQuads(const Brush& brush, std::span<const Vertex> vertices, const Mat4& toWorld);
    /// Triangles in world space, three indices into `vertices` each.
    void AddTriangles(const Brush& brush, std::span<const Vertex> vertices,
                      std::span<const std::uint32_t> indices);
    /// Equal meshes with equal materials become one instanced draw. `mesh` must be a member of
    /// the renderer: it is looked at again when the camera's list is complete.
    void AddMesh(const Ref<Mesh>& mesh, const MeshPlacement& placement);

    // The camera's side.

    void Begin(RenderPass& pass);
    /// Submits the renderer if it is shown and in view.
    void Offer(Renderer& renderer, int layer);
    /// Submits one sub-mesh of a renderer with another material, ahead of everything sorted.
    void OfferFirst(Renderer& renderer, const Ref<Material>& material, int subMesh);
    void Finish();

private:
    struct Item {
        const Ref<Material>* material = nullptr;
        const Ref<Mesh>* mesh = nullptr;
        int texture = DrawCall::kNone;  ///< in `textures_`; none: the material's own
        int subMesh = DrawCall::kAll;
        ElementRun elements{};  ///< one of `instances_`, a run of `indices_`, or quads' vertices
        ElementRun vertices{};  ///< in the pass; a mesh has none there
        ElementRun bones{};     ///< in `bones_`
        int overrides = DrawCall::kNone;
        int layer = 0;
        bool quads = false;
        bool mirrored = false;
        /// None when it is not drawn by depth, or may reach out of its renderer's bounds.
        std::optional<OverlapGrid::Patch> patch{};
        int next = DrawCall::kNone;  ///< the item after it in its batch
    };

    /// The items that make one draw, linked in their order.
    struct Batch {
        int first = 0;
        int last = 0;
        std::uint32_t bones = 0;
    };

    /// An item's place in the drawing order.
    struct Rank {
        std::uint64_t order = 0;   ///< sorting layer, sorting order, queue
        std::uint64_t within = 0;  ///< depth, or material and mesh
        std::uint32_t item = 0;

        auto operator<=>(const Rank&) const = default;
    };

    /// The renderer that is submitting.
    struct Source {
        Renderer* renderer = nullptr;
        int layer = 0;
        float depth = 0;
        Bounds bounds{};
        const Ref<Material>* forcedMaterial = nullptr;
        int forcedSubMesh = 0;
    };

    Item StreamedItem(const Brush& brush, std::size_t vertexCount);
    const Ref<Texture>& TextureOf(const Item& item) const;
    int OverridesFor(int slot);
    void Push(Item item);
    void MoveToEffectPage(Item& item);
    bool Continues(const Batch& batch, const Item& item) const;
    void Join(int item);
    void Record(const Batch& batch);
    void Append(const Item& item);

    RenderPass* pass_ = nullptr;
    Source source_;
    std::vector<Item> items_;
    std::vector<Rank> ranks_;
    std::vector<Batch> batches_;
    OverlapGrid grid_;
    std::vector<MeshInstance> instances_;
    std::vector<MatrixRows> bones_;
    std::vector<std::uint32_t> indices_;
    std::vector<Ref<Texture>> textures_;
};

}  // namespace Orvessa
