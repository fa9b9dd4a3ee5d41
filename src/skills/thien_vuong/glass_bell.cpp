/*
 * Builds the bell in code: a wall turned from a profile of rings around the vertical, and a
 * painted picture that wraps around it. TvBell makes both on its first call and returns the same
 * definition from then on.
 */
#include "skills/thien_vuong/glass_bell.hpp"

#include "engine/render/painting.hpp"
#include "engine/render/vertex_grid.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

constexpr float kHeight = 1.1f;

Ref<Mesh> MakeWall() {
    constexpr int kColumns = 40;
    // From the open mouth up to the tip, where the radius is 0. JoinRows takes the rings as rows,
    // so their order matters.
    constexpr struct {
        float radius, height;
    } kRings[] = {{0.52f, 0},     {0.5f, 0.04f},  {0.44f, 0.1f},  {0.4f, 0.2f},  {0.39f, 0.35f},
                  {0.39f, 0.55f}, {0.4f, 0.72f},  {0.38f, 0.82f}, {0.32f, 0.9f}, {0.2f, 0.96f},
                  {0.09f, 0.99f}, {0.08f, 1.08f}, {0, kHeight}};
    MeshData data;
    for (const auto& ring : kRings) {
        // The extra column lies on the first one's place but has u = 1, so the picture doesn't run
        // backwards across the last strip.
        for (int column = 0; column <= kColumns; ++column) {
            const float u = static_cast<float>(column) / kColumns;
            const Vec3 outward(std::cos(2 * kPi * u), 0, std::sin(2 * kPi * u));
            data.positions.push_back(outward * ring.radius + kUp * ring.height);
            data.uvs.emplace_back(u, ring.height / kHeight);
        }
    }
    JoinRows(data, {kColumns + 1, Count(kRings)});
    data.RecalculateNormals();
    return std::make_shared<Mesh>(std::move(data), "TVC_BELL");
}

/// In grey, for the bell's tint.
Ref<Texture> PaintWall() {
    const Ref<Texture> wall = PaintColor({128, 128}, [](Vec2 at) {
        const float v = (at.y + 1) / 2;
        const bool isBand = std::abs(v - 0.8f) < 0.015f || std::abs(v - 0.7f) < 0.02f ||
                            std::abs(v - 0.25f) < 0.02f;
        // Adding x to v makes the lines slant. Across the picture 4 * x gains 8, a whole number,
        // so they meet at the seam.
        const bool isLine =
            v > 0.33f && v < 0.65f && std::abs(Repeat(3 * v + 4 * at.x, 1) - 0.5f) < 0.06f;
        const float light = isBand ? 1.0f : isLine ? 0.88f : 0.12f;
        return Color{light, light, light};
    });
    wall->SetName("TVC_BELL_TEX");
    return wall;
}

}  // namespace

const MeshDef& TvBell() {
    static const MeshDef bell{.mesh = MakeWall(), .tex = PaintWall(), .size = kHeight};
    return bell;
}

}  // namespace Orvessa::Keepwright::Skills
