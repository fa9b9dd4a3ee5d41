/*
 * Builds a cone mesh in code and paints a woven pattern to go on it. The two public functions keep
 * their results in statics, so each is made on its first call and shared by later callers. Mesh
 * and pattern depend on each other, since both are laid out around one centre and the rim's radius
 * in the uvs has to suit the pattern.
 */
#include "home/villagers/leaf_hat.hpp"

#include "engine/render/painting.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {
namespace {

constexpr std::uint32_t kRimPoints = 16;
constexpr float kRadius = 0.36f;  // metres
constexpr float kHeight = 0.32f;

MeshData Cone() {
    MeshData mesh;
    for (std::uint32_t i = 0; i < kRimPoints; ++i) {
        const float angle = 2 * kPi * static_cast<float>(i) / kRimPoints;
        const Vec2 toward(std::cos(angle), std::sin(angle));
        mesh.positions.push_back({kRadius * toward.x, 0, kRadius * toward.y});
        // The 1.2 is near radius over height, 0.36 / 0.32 = 1.125, so the normals stand almost
        // square to the slope.
        mesh.normals.push_back(Normalized(Vec3(toward.x, 1.2f, toward.y)));
        mesh.uvs.push_back(0.5f + 0.48f * toward);
    }
    const std::uint32_t tip = kRimPoints;
    const std::uint32_t middle = tip + 1;
    mesh.positions.insert(mesh.positions.end(), {{0, kHeight, 0}, {0, 0, 0}});
    mesh.normals.insert(mesh.normals.end(), {kUp, -kUp});
    mesh.uvs.insert(mesh.uvs.end(), 2, Vec2(0.5f));
    for (std::uint32_t i = 0; i < kRimPoints; ++i) {
        const std::uint32_t next = (i + 1) % kRimPoints;
        for (const std::uint32_t apex : {tip, middle}) {
            // Each triangle goes in twice with opposite winding, which makes it visible from both
            // sides.
            mesh.indices.insert(mesh.indices.end(), {i, apex, next, next, apex, i});
        }
    }
    return mesh;
}

// The 0.96 is twice the rim's uv radius of 0.48. The cosines give a ring at each ninth of the
// distance and 20 ribs around the centre.
Color WovenLeaf(Vec2 point) {
    const float distance = Length(point) / 0.96f;
    const float rings = std::pow(std::abs(std::cos(9 * kPi * distance)), 3.0f);
    const float ribs = std::cos(20 * std::atan2(point.y, point.x));
    const float middle = 1 + 0.18f * Clamp01(1 - 3 * distance);
    const float edge = distance > 0.9f ? 0.68f : 1;
    const float light = middle * edge * (0.86f + 0.14f * rings) * (0.94f + 0.06f * ribs);
    return {0.95f * light, 0.82f * light, 0.52f * light};
}

}  // namespace

const Ref<Mesh>& ConeMesh() {
    static const Ref<Mesh> _cone = std::make_shared<Mesh>(Cone(), "non_la");
    return _cone;
}

const Ref<Material>& HatMat() {
    static const Ref<Material> _hat = [] {
        auto material = std::make_shared<Material>(
            ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_W3DLit"), "LIFE_NON_LA");
        material->SetMainTexture(PaintColor(Int2(128), WovenLeaf, {.mipmaps = true}));
        return material;
    }();
    return _hat;
}

}  // namespace Orvessa::Keepwright
