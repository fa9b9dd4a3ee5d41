/*
 * Builds one hammer mesh from a sphere and a cylinder on the first call, and returns that same one
 * ever after.
 */
#include "skills/thien_vuong/plain_hammer.hpp"

#include "engine/render/primitives.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

void AddShape(MeshData& data, const MeshData& shape, Vec3 scale, float height) {
    // A shape counts its corners from its own first vertex. They are shifted by the vertices
    // already there, or else the handle's triangles would be drawn with the ball's points.
    const auto first = static_cast<std::uint32_t>(data.positions.size());
    for (const Vec3& point : shape.positions) {
        data.positions.push_back(point * scale + kUp * height);
    }
    data.uvs.insert(data.uvs.end(), shape.uvs.begin(), shape.uvs.end());
    for (const std::uint32_t corner : shape.indices) {
        data.indices.push_back(first + corner);
    }
}

}  // namespace

const MeshDef& PlainHammer() {
    static const MeshDef hammer = [] {
        MeshData data;
        AddShape(data, Primitives::Sphere()->Data(), Vec3(0.5f), 0.72f);
        AddShape(data, Primitives::Cylinder()->Data(), {0.09f, 0.3f, 0.09f}, 0.25f);
        data.RecalculateNormals();
        const auto mesh = std::make_shared<Mesh>(std::move(data), "TVC_HAMMER_PROC");
        return MeshDef{.mesh = mesh, .size = mesh->LocalBounds().Size().y};
    }();
    return hammer;
}

}  // namespace Orvessa::Keepwright::Skills
