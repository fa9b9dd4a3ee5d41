/*
 * Makes heaps of rubble out of two meshes, stones and beams, each of them many stretched and
 * turned cubes joined into one. The meshes and materials are made at the first call and shared by
 * all later heaps, which therefore differ only in place, width and yaw.
 */
#include "realtime/war/village/rubble.hpp"

#include "core/random.hpp"
#include "engine/render/primitives.hpp"
#include "world3d/city/city_parts.hpp"

namespace Orvessa::Keepwright {
namespace {

/// Blocks that lie about within a circle. Lengths are shares of its width.
struct Debris {
    int count = 0;
    float spread = 0.0f;
    Vec3 least{0.0f};  ///< a block's size
    Vec3 most{0.0f};
    float tilt = 0.0f;  ///< degrees
    // Raises every block by the same share, which brings the beams up over the stones: 0.5 m for a
    // heap 5 m wide.
    float lift = 0.0f;
};
constexpr Debris kStones{.count = 16,
                         .spread = 0.36f,
                         .least = {0.08f, 0.05f, 0.08f},
                         .most = {0.22f, 0.13f, 0.2f},
                         .tilt = 25};
constexpr Debris kBeams{.count = 11,
                        .spread = 0.28f,
                        .least = {0.3f, 0.028f, 0.028f},
                        .most = {0.6f, 0.05f, 0.05f},
                        .tilt = 22,
                        .lift = 0.1f};

// The size is applied before the turn, so a block is stretched along its own axes and stays a box.
// The normals need only the turn, since stretching a cube along its axes does not tilt its faces.
void AddBlock(MeshData& heap, Vec3 at, Quat turn, Vec3 size) {
    const MeshData& cube = Primitives::Cube()->Data();
    // Taken before the cube is added, as its indices count from zero: with 24 vertices to a cube,
    // the third block begins at 48.
    const auto first = static_cast<std::uint32_t>(heap.positions.size());
    for (std::size_t i = 0; i < cube.positions.size(); ++i) {
        heap.positions.push_back(at + turn * (cube.positions[i] * size));
        heap.normals.push_back(turn * cube.normals[i]);
        heap.uvs.push_back(cube.uvs[i]);
    }
    for (const std::uint32_t index : cube.indices) {
        heap.indices.push_back(first + index);
    }
}

Ref<Mesh> HeapOf(const Debris& debris, std::uint64_t seed) {
    Random random(seed);
    MeshData heap;
    for (int i = 0; i < debris.count; ++i) {
        const Vec3 size{random.Range(debris.least.x, debris.most.x),
                        random.Range(debris.least.y, debris.most.y),
                        random.Range(debris.least.z, debris.most.z)};
        // The root spreads the blocks evenly over the circle's area; without it they would crowd
        // in the middle. A value of 0.25 puts a stone at half the spread, 0.18.
        const float away = debris.spread * std::sqrt(random.Value());
        const Vec3 out = Yaw(random.Range(0.0f, 360.0f)) * kForward * away;
        const float pile = 0.12f * (1 - away / debris.spread);  // higher in the middle
        const Quat turn = Euler(random.Range(-debris.tilt, debris.tilt), random.Range(0.0f, 360.0f),
                                random.Range(-debris.tilt, debris.tilt));
        // A stone 0.1 high at half the spread is raised by 0.03 + 0.06 + 0 = 0.09 of the width.
        AddBlock(heap, out + kUp * (size.y * 0.3f + pile + debris.lift), turn, size);
    }
    return std::make_shared<Mesh>(std::move(heap), "KV_RUBBLE");
}

}  // namespace

Handle<Node> AddRubble(Handle<Node> parent, Vec3 at, float width, float yaw) {
    static const Ref<Mesh> stones = HeapOf(kStones, 5);
    static const Ref<Mesh> beams = HeapOf(kBeams, 9);
    static const Ref<Material> stone =
        LitMaterial("KV_RUBBLE_STONE", "ZARN_W3DKIT/P_ROCKS_01_0", {0.5f, 0.46f, 0.41f});
    static const Ref<Material> charred = LitMaterial("KV_RUBBLE_WOOD", "", {0.17f, 0.12f, 0.09f});
    const Handle<Node> rubble = AddCityMesh("KV_RUBBLE", parent, stones, stone);
    // The meshes are made for a width of one, so the scale alone gives the heap its size. The
    // beams hang below this node and follow its pose.
    rubble->SetLocalPose(at, Yaw(yaw), Vec3(width));
    AddCityMesh("beams", rubble, beams, charred);
    return rubble;
}

}  // namespace Orvessa::Keepwright
