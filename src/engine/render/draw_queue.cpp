/*
 * Gathers what renderers want drawn in one pass, sorts it and joins neighbours that match into one
 * draw call. After Begin, each Offer or OfferFirst sets source_ and lets the renderer submit;
 * AddQuads, AddTriangles and AddMesh turn its geometry into items, and Push gives these their sort
 * keys. Finish then walks the items by rank and writes the draws. Vertices, bones and overrides go
 * into the pass at once, in order of submission, while instances and indices wait here, because
 * their order must follow the sorting.
 */
#include "engine/render/draw_queue.hpp"

#include <algorithm>
#include <bit>

#include "core/log.hpp"
#include "core/numbers.hpp"
#include "engine/render/render_counters.hpp"
#include "engine/render/renderer.hpp"
#include "engine/scene/time.hpp"

namespace Orvessa {
namespace {

template <class Array>
std::uint32_t SizeOf(const Array& array) {
    return static_cast<std::uint32_t>(array.size());
}

/// A signed number as an unsigned field of so many bits that sorts the same way.
std::uint64_t SortField(std::int64_t value, int bits) {
    // For 16 bits, half is 32768: -1 becomes 32767, 0 becomes 32768 and 1 becomes 32769. Values
    // beyond the range are clamped and tie at its ends, so they cannot spill into a neighbouring
    // field.
    const std::int64_t half = std::int64_t{1} << (bits - 1);
    return Clamp(value, -half, half - 1) + half;
}

/// Falls as the depth rises.
std::uint32_t FarFirst(float depth) {
    constexpr std::uint32_t kSignBit = 1u << 31;
    const auto bits = std::bit_cast<std::uint32_t>(depth + 0.0f);  // no negative zero
    // The bits of a positive float rise with its value, so they are flipped: depth 2 gives
    // 0x3fffffff and comes before depth 1 with 0x407fffff. A negative depth keeps its sign bit,
    // which puts it after the positive ones, and its bits already grow as it falls.
    return bits & kSignBit ? bits : ~bits & ~kSignBit;
}

}  // namespace

std::span<Vertex> DrawQueue::AddQuads(const Brush& brush, std::size_t count) {
    if (count == 0) {
        return {};
    }
    Item item = StreamedItem(brush);
    item.quads = true;
    // Counted in quads, from their first vertex. Append makes the indices once the order is known.
    item.elements = {.first = SizeOf(pass_->vertices), .count = static_cast<std::uint32_t>(count)};
    Push(item);
    pass_->vertices.resize(pass_->vertices.size() + 4 * count);
    // The caller fills these in. The span holds until the pass's vertices grow again, so it must
    // be filled before the next call that adds some.
    return std::span(pass_->vertices).last(4 * count);
}

void DrawQueue::AddTriangles(const Brush& brush, std::span<const Vertex> vertices,
                             std::span<const std::uint32_t> indices) {
    // Checked against this call's vertices alone, since the indices still count from zero here.
    CheckTriangles(indices, vertices.size());
    if (indices.empty()) {
        return;
    }
    Item item = StreamedItem(brush);
    item.elements = {.first = SizeOf(indices_), .count = SizeOf(indices)};
    Push(item);
    for (const std::uint32_t index : indices) {
        // Moves the index to where its vertex will be: with 8 vertices in the pass, index 2
        // becomes 10. The vertices must therefore be added after this loop.
        indices_.push_back(SizeOf(pass_->vertices) + index);
    }
    pass_->vertices.insert(pass_->vertices.end(), vertices.begin(), vertices.end());
}

void DrawQueue::AddMesh(const Ref<Mesh>& mesh, const MeshPlacement& placement) {
    if (!mesh || mesh->Data().indices.empty()) {
        return;
    }
    // Keeps the address of the caller's reference, not a copy, so that reference has to stay in
    // place until Finish. The same goes for the materials below.
    Item item{.mesh = &mesh,
              .elements = {.first = SizeOf(instances_), .count = 1},
              .bones = {.first = SizeOf(pass_->bones), .count = SizeOf(placement.bones)},
              .layer = source_.layer,
              .mirrored = glm::determinant(glm::mat3(placement.matrix)) < 0};
    Mat4 relative = placement.matrix;
    // The origin goes first, so that the large numbers cancel before the small remainder is added.
    // Near 100000 a float moves in steps of about 0.008, and a remainder of 0.001 would be lost.
    relative[3] -= Vec4(View().origin, 0);
    relative[3] += Vec4(placement.remainder, 0);
    // One instance serves the items of all slots, as each of them copies the same `elements`.
    instances_.push_back({.model = RowsOf(relative), .tint = placement.tint});
    for (const Mat4& bone : placement.bones) {
        pass_->bones.push_back(RowsOf(bone));
    }

    if (source_.forcedMaterial) {
        item.material = source_.forcedMaterial;
        item.subMesh = source_.forcedSubMesh;
        Push(item);
        return;
    }
    const std::vector<Ref<Material>>& materials = source_.renderer->materials;
    const int subMeshes = mesh->SubMeshCount();
    for (int slot = 0; slot < Count(materials); ++slot) {
        if (materials[slot]) {
            item.material = &materials[slot];
            // With two sub-meshes and three materials, slots 0 and 1 get their own sub-mesh and
            // slot 2 gets kAll. A slot without a material draws nothing.
            item.subMesh = slot < subMeshes ? slot : DrawCall::kAll;
            item.overrides = OverridesFor(slot);
            Push(item);
        }
    }
}

void DrawQueue::Begin(RenderPass& pass) {
    pass_ = &pass;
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
            // Set before Submit, since the Add methods read it. A positive bias counts as farther
            // away, so where depth decides, the renderer is drawn earlier.
            source_ = {&renderer, layer, View().DepthOf(bounds.center) + renderer.sortingBias};
            renderer.Submit(*this);
        }
    });
}

// Skips the tests of Offer: no culling, no mark as seen and no count among the visible.
void DrawQueue::OfferFirst(Renderer& renderer, const Ref<Material>& material, int subMesh) {
    source_ = {.renderer = &renderer, .forcedMaterial = &material, .forcedSubMesh = subMesh};
    Guarded([&] { renderer.Submit(*this); });
}

void DrawQueue::Finish() {
    // Items often arrive in order already, and then the sort is saved.
    if (!std::ranges::is_sorted(ranks_)) {
        std::ranges::sort(ranks_);
    }
    for (const Rank& rank : ranks_) {
        Append(items_[rank.item]);
    }
    // Cleared only after the last Append, which still reads from these arrays. They keep their
    // memory for the next pass.
    items_.clear();
    ranks_.clear();
    instances_.clear();
    indices_.clear();
    textures_.clear();
}

DrawQueue::Item DrawQueue::StreamedItem(const Brush& brush) {
    const std::vector<Ref<Material>>& materials = source_.renderer->materials;
    // A slot that is out of range or empty falls back to the default sprite material.
    const bool hasOwn = InRange(brush.slot, materials) && materials[brush.slot];
    Item item{.material = hasOwn ? &materials[brush.slot] : &Material::DefaultSprite(),
              .overrides = OverridesFor(brush.slot),
              .layer = source_.layer};
    if (source_.forcedMaterial) {
        item.material = source_.forcedMaterial;
    }
    // A run of items with one texture shares an entry: A, A, B, A is stored as A, B, A with the
    // indices 0, 0, 1, 2. Continues compares the textures themselves, so the repeated entry does
    // no harm to merging.
    if (textures_.empty() || textures_.back() != brush.texture) {
        textures_.push_back(brush.texture);
    }
    item.texture = Count(textures_) - 1;
    return item;
}

int DrawQueue::OverridesFor(int slot) {
    const Renderer& renderer = *source_.renderer;
    const bool slotHasOwn =
        InRange(slot, renderer.slotOverrides_) && !renderer.slotOverrides_[slot].IsEmpty();
    if (renderer.overrides_.IsEmpty() && !slotHasOwn) {
        return DrawCall::kNone;
    }
    // The count is kept apart from the size of the array, so entries left from before are
    // overwritten rather than made anew.
    const int index = pass_->overrideCount++;
    if (index == Count(pass_->overrides)) {
        pass_->overrides.emplace_back();
    }
    // Starts from a copy of the renderer's overrides, which replaces whatever the entry held, and
    // then merges in those of the slot.
    pass_->overrides[index] = renderer.overrides_;
    if (slotHasOwn) {
        pass_->overrides[index].Merge(renderer.slotOverrides_[slot]);
    }
    return index;
}

void DrawQueue::Push(const Item& item) {
    const Renderer& renderer = *source_.renderer;
    const Material& material = **item.material;
    Rank rank{.item = SizeOf(items_)};
    // A forced draw gets no sort keys, so neither its layer nor its depth moves it.
    if (!source_.forcedMaterial) {
        // The sorting layer outweighs the order, and the order outweighs the queue. Layer 0, order
        // 1 and queue 2000 give the fields 32768, 2147483649 and 34768.
        rank.order = SortField(renderer.sortingLayer, 16) << 48 |
                     SortField(renderer.sortingOrder, 32) << 16 | SortField(material.queue, 16);
        rank.within = FarFirst(source_.depth);
        // Up to this queue, items are grouped by material and then by shape, so that equal ones
        // lie side by side and can merge. Later queues keep the order from far to near.
        if (material.queue <= RenderQueue::kLastGrouped) {
            const auto mesh = static_cast<std::uint32_t>(item.mesh ? (*item.mesh)->Id() : 0);
            const std::uint32_t kind = (item.overrides != DrawCall::kNone) << 1 | item.mirrored;
            // Mesh 5, sub-mesh 1, with overrides and not mirrored: 5120 | 4 | 2 = 5126. The fields
            // are cut to fit, but a clash merely makes two shapes neighbours, since Continues
            // compares the real values.
            const std::uint32_t shape = mesh << 10 | (item.subMesh & 0xff) << 2 | kind;
            rank.within = static_cast<std::uint64_t>(material.Id()) << 32 | shape;
        }
    }
    ranks_.push_back(rank);
    items_.push_back(item);
}

bool DrawQueue::Continues(const DrawCall& draw, const Item& item) const {
    if (draw.material != *item.material || draw.layer != item.layer) {
        return false;
    }
    // Meshes with bones never merge, as a draw has one run of bones. Quads and triangles may share
    // a draw, because both end up as indices.
    const bool sameGeometry = item.mesh ? draw.mesh == *item.mesh && draw.subMesh == item.subMesh &&
                                              draw.mirrored == item.mirrored &&
                                              draw.bones.count + item.bones.count == 0
                                        : !draw.mesh && draw.texture == textures_[item.texture];
    if (draw.overrides == DrawCall::kNone || item.overrides == DrawCall::kNone) {
        return sameGeometry && draw.overrides == item.overrides;
    }
    // Compared by content, since each item with overrides has an entry of its own.
    return sameGeometry && pass_->overrides[draw.overrides] == pass_->overrides[item.overrides];
}

void DrawQueue::Append(const Item& item) {
    RenderPass& pass = *pass_;
    // A mesh draw counts its elements in instances, a streamed one in indices.
    const auto end = [&] { return item.mesh ? SizeOf(pass.instances) : SizeOf(pass.indices); };
    if (pass.draws.empty() || !Continues(pass.draws.back(), item)) {
        pass.draws.push_back({.material = *item.material,
                              .texture = item.mesh ? nullptr : textures_[item.texture],
                              .mesh = item.mesh ? *item.mesh : nullptr,
                              .subMesh = item.subMesh,
                              .elements = {.first = end()},
                              .bones = item.bones,
                              .overrides = item.overrides,
                              .layer = item.layer,
                              .mirrored = item.mirrored});
    }

    const auto [first, count] = item.elements;
    if (item.mesh) {
        pass.instances.push_back(instances_[first]);
    } else if (item.quads) {
        pass.AddQuadIndices(first, count);
    } else {
        // Never an empty run, as AddTriangles queues none, so the first element exists.
        pass.indices.insert(pass.indices.end(), &indices_[first], &indices_[first] + count);
    }
    Run& run = pass.draws.back().elements;
    // Works because a draw's elements lie together at the end. A draw that opens at index 30 and
    // takes 12 and then 6 indices ends with 48 - 30 = 18.
    run.count = end() - run.first;
}

}  // namespace Orvessa
