/*
 * Builds the vertices of simple shapes and hands out one shared mesh for each. Flat shapes are put
 * together from square faces, while round ones are outlines that `Lathe` turns about the y axis.
 * Each mesh is made at the first call and then kept, so an edit to it shows wherever that shape is
 * used.
 */
#include "engine/render/assets/primitives.hpp"

#include "core/numbers.hpp"

namespace Orvessa::Primitives {
namespace {

constexpr float kRadius = 0.5f;
constexpr int kSegments = 20;
constexpr int kRingsPerQuarter = 6;

/// Adds a unit square around `centre`.
void AddFace(MeshData& mesh, Vec3 centre, Vec3 normal, Vec3 up) {
    // For the normal (0, 0, -1) and up (0, 1, 0) this is (1, 0, 0). The two must be at right
    // angles and of length 1, or the face would not be a unit square.
    const Vec3 right = glm::cross(normal, up);
    const auto first = static_cast<std::uint32_t>(mesh.positions.size());
    // Bottom left, top left, top right, bottom right: clockwise when `right` points to the right,
    // as front faces must run.
    for (const Vec2 uv : {Vec2(0, 0), Vec2(0, 1), Vec2(1, 1), Vec2(1, 0)}) {
        mesh.positions.push_back(centre + right * (uv.x - 0.5f) + up * (uv.y - 0.5f));
        mesh.normals.push_back(normal);
        mesh.uvs.push_back(uv);
    }
    mesh.AddQuad(first, first + 1, first + 2, first + 3);
}

/// A point of an outline: x is the distance from the axis, y the height.
struct OutlinePoint {
    Vec2 position;
    Vec2 normal;
};

/// Turns an outline, listed from the bottom up, about the y axis.
Ref<Mesh> Lathe(std::span<const OutlinePoint> outline, std::string name) {
    // One column more than there are segments: the first and last share their place but have u = 0
    // and u = 1, so the texture closes without running backwards over the last segment.
    constexpr std::uint32_t kColumns = kSegments + 1;
    // The outline must have at least one point.
    const float bottom = outline.front().position.y;
    const float top = outline.back().position.y;
    MeshData mesh;
    for (std::uint32_t row = 0; row < outline.size(); ++row) {
        const auto [position, normal] = outline[row];
        // Two points at one place with different normals make a hard edge. Quads between them
        // would have no area, so none are added.
        const bool joinsRowBelow = row > 0 && outline[row - 1].position != position;
        for (std::uint32_t column = 0; column < kColumns; ++column) {
            const float around = static_cast<float>(column) / kSegments;
            const Vec3 outward(std::cos(around * 2 * kPi), 0, std::sin(around * 2 * kPi));
            mesh.positions.push_back(outward * position.x + Vec3(0, position.y, 0));
            mesh.normals.push_back(outward * normal.x + Vec3(0, normal.y, 0));
            mesh.uvs.emplace_back(around, InverseLerp(bottom, top, position.y));
            if (joinsRowBelow && column > 0) {
                // Row 1, column 1 is vertex 21 + 1 = 22, and its quad is (0, 21, 22, 1).
                const std::uint32_t here = row * kColumns + column;
                mesh.AddQuad(here - kColumns - 1, here - 1, here, here - kColumns);
            }
        }
    }
    return std::make_shared<Mesh>(std::move(mesh), std::move(name));
}

/// Two half spheres whose centres lie `gap` apart.
Ref<Mesh> Pill(float gap, std::string name) {
    std::vector<OutlinePoint> outline;
    for (const int half : {-1, 0}) {
        // A gap of 1 puts the centres at heights -0.5 and 0.5, which with the radius of 0.5 makes
        // the whole 2 high.
        const Vec2 centre(0, (static_cast<float>(half) + 0.5f) * gap);
        for (int ring = 0; ring <= kRingsPerQuarter; ++ring) {
            // The lower half runs from -6 to 0 and the upper from 0 to 6, so latitudes go from -90
            // to 90 degrees. Both halves list the equator; `Lathe` joins the two rows into a
            // straight wall, or skips them when the gap is 0.
            const float quarters = static_cast<float>(half * kRingsPerQuarter + ring);
            const float latitude = quarters / kRingsPerQuarter * kPi / 2;
            const Vec2 normal(std::cos(latitude), std::sin(latitude));
            outline.push_back({centre + normal * kRadius, normal});
        }
    }
    return Lathe(outline, std::move(name));
}

}  // namespace

const Ref<Mesh>& Quad() {
    static const Ref<Mesh> mesh = [] {
        MeshData data;
        AddFace(data, Vec3(0), {0, 0, -1}, {0, 1, 0});
        return std::make_shared<Mesh>(std::move(data), "Quad");
    }();
    return mesh;
}

const Ref<Mesh>& Cube() {
    static const Ref<Mesh> mesh = [] {
        MeshData data;
        for (const Vec3 axis : {Vec3(1, 0, 0), Vec3(0, 1, 0), Vec3(0, 0, 1)}) {
            // Up may not be parallel to the normal, as their cross product would be zero; the y
            // faces therefore use z.
            const Vec3 up = axis.y == 0 ? Vec3(0, 1, 0) : Vec3(0, 0, 1);
            AddFace(data, axis * 0.5f, axis, up);
            AddFace(data, -axis * 0.5f, -axis, up);
        }
        return std::make_shared<Mesh>(std::move(data), "Cube");
    }();
    return mesh;
}

const Ref<Mesh>& Sphere() {
    static const Ref<Mesh> mesh = Pill(0, "Sphere");
    return mesh;
}

const Ref<Mesh>& Cylinder() {
    // The corners at the rim are listed twice, once with the cap's normal and once with the
    // wall's, to keep the edge sharp.
    const OutlinePoint outline[] = {
        {{0, -1}, {0, -1}},     {{kRadius, -1}, {0, -1}}, {{kRadius, -1}, {1, 0}},
        {{kRadius, 1}, {1, 0}}, {{kRadius, 1}, {0, 1}},   {{0, 1}, {0, 1}},
    };
    static const Ref<Mesh> mesh = Lathe(outline, "Cylinder");
    return mesh;
}

const Ref<Mesh>& Capsule() {
    static const Ref<Mesh> mesh = Pill(1, "Capsule");
    return mesh;
}

}  // namespace Orvessa::Primitives
