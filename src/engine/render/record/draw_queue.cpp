/*
 * Gathers what renderers submit and turns it into as few draw calls as the drawing order allows.
 * Begin names the pass; Offer and OfferFirst set source_, which the Add methods read while a
 * renderer submits. Each submission becomes items with ranks, and Finish sorts these, chains
 * matching items into batches and records each batch as one draw. Streamed vertices go straight
 * into the pass, but indices, instances and bones wait here, because a batch needs its own in one
 * unbroken run.
 */
#include "engine/render/record/draw_queue.hpp"

#include <algorithm>
#include <bit>
#include <utility>

#include "core/log.hpp"
#include "core/numbers.hpp"
#include "engine/render/record/effect_page.hpp"
#include "engine/render/render_counters.hpp"
#include "engine/render/renderer.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa {
namespace {

/// How many batches an item may sink past; it bounds the cost of a view with many textures.
constexpr int kLookBack = 64;

template <class Array>
std::uint32_t SizeOf(const Array& array) {
    return static_cast<std::uint32_t>(array.size());
}

/// A signed number as an unsigned field of so many bits that sorts the same way.
std::uint64_t SortField(std::int64_t value, int bits) {
    // With 16 bits, -32768 becomes 0, 0 becomes 32768 and 32767 becomes 65535. Values beyond are
    // clamped, so they cannot spill into a neighbouring field.
    const std::int64_t half = std::int64_t{1} << (bits - 1);
    return Clamp(value, -half, half - 1) + half;
}

/// Falls as the depth rises.
std::uint32_t FarFirst(float depth) {
    constexpr std::uint32_t kSignBit = 1u << 31;
    const auto bits = std::bit_cast<std::uint32_t>(depth + 0.0f);  // no negative zero
    // The bits of a positive float rise with its value, so they are flipped; those of a negative
    // one already rise as it falls, and its sign bit puts it last. Depths 5, 1 and -1 sort in that
    // order.
    return bits & kSignBit ? bits : ~bits & ~kSignBit;
}

}  // namespace

// The caller fills the returned vertices. The span points into the pass's own list, so it holds
// only until more vertices are added.
std::span<Vertex> DrawQueue::AddQuads(const Brush& brush, std::size_t count) {
    if (count == 0) {
        return {};
    }
    // Has to come before the resize, as the item takes the present end of the list for its first
    // vertex.
    Item item = StreamedItem(brush, 4 * count);
    item.quads = true;
    // For quads this means the first vertex and the number of quads; Append makes the indices.
    item.elements = {.first = SizeOf(pass_->vertices), .count = static_cast<std::uint32_t>(count)};
    Push(item);
    pass_->vertices.resize(pass_->vertices.size() + 4 * count);
    return std::span(pass_->vertices).last(4 * count);
}

// The source must not lie in the pass's own vertex list, which may move as it grows. Only whole
// quads are taken: 10 vertices give 2 quads.
void DrawQueue::AddQuads(const Brush& brush, std::span<const Vertex> vertices,
                         const Mat4& toWorld) {
    const std::span<Vertex> placed = AddQuads(brush, vertices.size() / 4);
    for (std::size_t i = 0; i < placed.size(); ++i) {
        placed[i] = vertices[i];
        placed[i].position = TransformPoint(toWorld, placed[i].position);
    }
}

void DrawQueue::AddTriangles(const Brush& brush, std::span<const Vertex> vertices,
                             std::span<const std::uint32_t> indices) {
    CheckTriangles(indices, vertices.size());
    if (indices.empty()) {
        return;
    }
    Item item = StreamedItem(brush, vertices.size());
    item.elements = {.first = SizeOf(indices_), .count = SizeOf(indices)};
    Push(item);
    for (const std::uint32_t index : indices) {
        // The vertices are appended after this loop, so the size is still their base: with 100
        // present, index 2 becomes 102.
        indices_.push_back(SizeOf(pass_->vertices) + index);
    }
    pass_->vertices.insert(pass_->vertices.end(), vertices.begin(), vertices.end());
}

void DrawQueue::AddMesh(const Ref<Mesh>& mesh, const MeshPlacement& placement) {
    if (!mesh || mesh->Data().indices.empty()) {
        return;
    }
    // Items keep the addresses of the mesh and material references, not copies, so those must stay
    // in place until Finish.
    Item item{.mesh = &mesh,
              .elements = {.first = SizeOf(instances_), .count = 1},
              .bones = {.first = SizeOf(bones_), .count = SizeOf(placement.bones)},
              .layer = source_.layer,
              .mirrored = glm::determinant(glm::mat3(placement.matrix)) < 0};
    Mat4 relative = placement.matrix;
    relative[3] -= Vec4(View().origin, 0);
    // Added only after the origin is taken off. Near 100000 a float moves in steps of about 0.008,
    // which would swallow the remainder.
    relative[3] += Vec4(placement.remainder, 0);
    instances_.push_back({.model = RowsOf(relative), .tint = placement.tint});
    for (const Mat4& bone : placement.bones) {
        bones_.push_back(RowsOf(bone));
    }

    // A forced draw is a single item; the renderer's own materials and overrides are not
    // consulted.
    if (source_.forcedMaterial) {
        item.material = source_.forcedMaterial;
        item.subMesh = source_.forcedSubMesh;
        Push(item);
        return;
    }
    GetRenderCounters().thisFrame.visibleSkinnedMeshes += placement.bones.empty() ? 0 : 1;
    const std::vector<Ref<Material>>& materials = source_.renderer->materials;
    const int subMeshes = mesh->SubMeshCount();
    for (int slot = 0; slot < Count(materials); ++slot) {
        if (materials[slot]) {
            item.material = &materials[slot];
            // A material beyond the last sub-mesh draws the whole mesh again: with 2 sub-meshes
            // and 3 materials, the third covers all. The items share one instance and one set of
            // bones.
            item.subMesh = slot < subMeshes ? slot : DrawCall::kAll;
            item.overrides = OverridesFor(slot);
            Push(item);
        }
    }
}

void DrawQueue::Begin(RenderPass& pass) {
    pass_ = &pass;
    grid_.Begin(pass.view);
}

void DrawQueue::Offer(Renderer& renderer, int layer) {
    if (renderer.forcedOff || renderer.hiddenByLod_) {
        return;
    }
    Guarded([&] {
        const Bounds bounds = renderer.WorldBounds();
        if (View().Sees(bounds)) {
            renderer.seenInFrame_ = Time::FrameCount();
            ++GetRenderCounters().thisFrame.visibleRenderers;
            source_ = {.renderer = &renderer,
                       .layer = layer,
                       .depth = View().DepthOf(bounds.center) + renderer.sortingBias,
                       .bounds = bounds};
            renderer.Submit(*this);
        }
    });
}

void DrawQueue::OfferFirst(Renderer& renderer, const Ref<Material>& material, int subMesh) {
    // Nothing is culled here, and forcedOff and the level of detail are not asked either.
    source_ = {.renderer = &renderer, .forcedMaterial = &material, .forcedSubMesh = subMesh};
    Guarded([&] { renderer.Submit(*this); });
}

void DrawQueue::Finish() {
    // The check is one linear pass, which spares the sort when the items came in order.
    if (!std::ranges::is_sorted(ranks_)) {
        std::ranges::sort(ranks_);
    }
    for (const Rank& rank : ranks_) {
        // Has to come before Join, which compares the material and texture that this may replace.
        MoveToEffectPage(items_[rank.item]);
        Join(static_cast<int>(rank.item));
    }
    for (const Batch& batch : batches_) {
        Record(batch);
    }
    // Batches, items and ranks refer to the other lists by index, so all are emptied together,
    // after the last batch is recorded.
    batches_.clear();
    bones_.clear();
    items_.clear();
    ranks_.clear();
    instances_.clear();
    indices_.clear();
    textures_.clear();
}

DrawQueue::Item DrawQueue::StreamedItem(const Brush& brush, std::size_t vertexCount) {
    const std::vector<Ref<Material>>& materials = source_.renderer->materials;
    const bool hasOwn = InRange(brush.slot, materials) && materials[brush.slot];
    Item item{.material = hasOwn ? &materials[brush.slot] : &Material::DefaultSprite(),
              .vertices = {.first = SizeOf(pass_->vertices),
                           .count = static_cast<std::uint32_t>(vertexCount)},
              .overrides = OverridesFor(brush.slot),
              .layer = source_.layer};
    if (source_.forcedMaterial) {
        item.material = source_.forcedMaterial;
    }
    if (brush.texture) {
        // Only the latest entry is compared, so a texture may be listed twice. That parts no
        // batch, because Continues compares the textures, not their indices.
        if (textures_.empty() || textures_.back() != brush.texture) {
            textures_.push_back(brush.texture);
        }
        item.texture = Count(textures_) - 1;
    }
    return item;
}

const Ref<Texture>& DrawQueue::TextureOf(const Item& item) const {
    static const Ref<Texture> none;
    return item.texture == DrawCall::kNone ? none : textures_[item.texture];
}

int DrawQueue::OverridesFor(int slot) {
    const Renderer& renderer = *source_.renderer;
    const bool slotHasOwn =
        InRange(slot, renderer.slotOverrides_) && !renderer.slotOverrides_[slot].IsEmpty();
    if (renderer.overrides_.IsEmpty() && !slotHasOwn) {
        return DrawCall::kNone;
    }
    // The count, not the list's size, says how many entries are in use; one that already exists is
    // overwritten.
    const int index = pass_->overrideCount++;
    if (index == Count(pass_->overrides)) {
        pass_->overrides.emplace_back();
    }
    pass_->overrides[index] = renderer.overrides_;
    // Merged last, on top of the renderer's overrides, which the line above copied.
    if (slotHasOwn) {
        pass_->overrides[index].Merge(renderer.slotOverrides_[slot]);
    }
    return index;
}

void DrawQueue::Push(Item item) {
    const Renderer& renderer = *source_.renderer;
    const Material& material = **item.material;
    Rank rank{.item = SizeOf(items_)};
    if (!source_.forcedMaterial) {
        // The sorting layer takes the top 16 bits, the order the next 32 and the queue the lowest
        // 16, so each counts only where those before it are equal.
        rank.order = SortField(renderer.sortingLayer, 16) << 48 |
                     SortField(renderer.sortingOrder, 32) << 16 | SortField(material.queue, 16);
        rank.within = FarFirst(source_.depth);
        // Up to this queue, items sort by material and shape instead of depth, which brings those
        // that can share a draw next to each other.
        if (material.queue <= RenderQueue::kLastGrouped) {
            const auto mesh = static_cast<std::uint32_t>(item.mesh ? (*item.mesh)->Id() : 0);
            const std::uint32_t kind = (item.overrides != DrawCall::kNone) << 1 | item.mirrored;
            // The sub-mesh takes bits 2 to 9: sub-mesh 3 with overrides and no mirroring gives 14
            // below the mesh's bits. This only groups; Continues makes the exact comparison.
            const std::uint32_t shape = mesh << 10 | (item.subMesh & 0xff) << 2 | kind;
            rank.within = static_cast<std::uint64_t>(material.Id()) << 32 | shape;
        } else if (!item.mesh || item.subMesh != DrawCall::kAll) {
            item.patch = grid_.PatchOf(source_.bounds);
        }
    }
    ranks_.push_back(rank);
    items_.push_back(item);
}

void DrawQueue::MoveToEffectPage(Item& item) {
    if (item.mesh || item.overrides != DrawCall::kNone) {
        return;
    }
    const auto vertices =
        std::span(pass_->vertices).subspan(item.vertices.first, item.vertices.count);
    if (const Ref<Material>* standIn =
            EffectPage::Shared().Redirect(**item.material, TextureOf(item).get(), vertices)) {
        item.material = standIn;
        item.texture = DrawCall::kNone;
    }
}

bool DrawQueue::Continues(const Batch& batch, const Item& item) const {
    // The first item speaks for the whole batch, since each later one was matched against it.
    const Item& lead = items_[batch.first];
    if (*lead.material != *item.material || lead.layer != item.layer || !lead.mesh != !item.mesh) {
        return false;
    }
    const bool sameGeometry =
        item.mesh ? *lead.mesh == *item.mesh && lead.subMesh == item.subMesh &&
                        lead.mirrored == item.mirrored && lead.bones.count == item.bones.count &&
                        batch.bones + item.bones.count <= DrawCall::kMaxBones
                  : TextureOf(lead) == TextureOf(item);
    if (lead.overrides == DrawCall::kNone || item.overrides == DrawCall::kNone) {
        return sameGeometry && lead.overrides == item.overrides;
    }
    // Compared by content, so renderers with equal overrides still share a draw.
    return sameGeometry && pass_->overrides[lead.overrides] == pass_->overrides[item.overrides];
}

void DrawQueue::Join(int index) {
    const Item& item = items_[index];
    const int end = Count(batches_);
    // With a patch the search starts at the topmost batch there, but at most kLookBack from the
    // end: with 100 batches and the topmost at 10, it starts at 36. Without one, only the last
    // batch is tried.
    int batch =
        item.patch ? std::max(grid_.Topmost(*item.patch), end - kLookBack) : std::max(end - 1, 0);
    while (batch < end && !Continues(batches_[batch], item)) {
        ++batch;
    }
    if (batch == end) {
        batches_.push_back({.first = index, .last = index});
    } else {
        // The exchange makes this item the batch's last and returns the former last, whose link
        // then leads here.
        items_[std::exchange(batches_[batch].last, index)].next = index;
    }
    batches_[batch].bones += item.bones.count;

    if (item.patch) {
        // Marked after joining, so that later items on this patch start their search from this
        // batch.
        grid_.Cover(*item.patch, batch);
    } else {
        grid_.CoverAll(batch);
    }
}

void DrawQueue::Record(const Batch& batch) {
    RenderPass& pass = *pass_;
    const Item& lead = items_[batch.first];
    // A draw's elements are instances for a mesh and indices otherwise; the count is how far that
    // list grows while the batch is appended.
    const auto end = [&] { return lead.mesh ? SizeOf(pass.instances) : SizeOf(pass.indices); };
    DrawCall draw{.material = *lead.material,
                  .texture = TextureOf(lead),
                  .mesh = lead.mesh ? *lead.mesh : nullptr,
                  .subMesh = lead.subMesh,
                  .elements = {.first = end()},
                  .bones = {.first = SizeOf(pass.bones), .count = batch.bones},
                  .overrides = lead.overrides,
                  .layer = lead.layer,
                  .mirrored = lead.mirrored};
    for (int item = batch.first; item != DrawCall::kNone; item = items_[item].next) {
        Append(items_[item]);
    }
    draw.elements.count = end() - draw.elements.first;
    pass.draws.push_back(std::move(draw));
}

void DrawQueue::Append(const Item& item) {
    RenderPass& pass = *pass_;
    const auto [first, count] = item.elements;
    if (item.mesh) {
        pass.instances.push_back(instances_[first]);
        const auto bones = std::span(bones_).subspan(item.bones.first, item.bones.count);
        // Bones follow in the order of the instances, with equal counts within a batch: at 20
        // bones each, the third figure's begin 40 after the draw's first.
        pass.bones.insert(pass.bones.end(), bones.begin(), bones.end());
    } else if (item.quads) {
        pass.AddQuadIndices(first, count);
    } else {
        // The count is above zero here, because AddTriangles drops empty lists.
        pass.indices.insert(pass.indices.end(), &indices_[first], &indices_[first] + count);
    }
}

}  // namespace Orvessa
