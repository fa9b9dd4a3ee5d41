/*
 * Builds the shared meshes and materials from which twisters and their sticks are drawn. The wall
 * profile shapes a funnel mesh of height and radius 1, and each layer then carries the scale,
 * opacity and wind material with which that one mesh can be drawn again. The public getters build
 * their data on the first call and keep it in local statics, so callers receive references to the
 * same objects and a change to a shared material would show in each user of it.
 */
#include "skills/con_lon/twister_funnel.hpp"

#include "engine/render/assets/mesh.hpp"
#include "engine/render/assets/painting.hpp"
#include "engine/render/assets/primitives.hpp"
#include "launch/option.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright::Skills {
namespace {

/// How solid the funnel looks.
constexpr NumberOption FunnelOpacity{"-zarntwmesh", 0.22f};

/// How its wind looks.
struct Wind {
    std::string name;
    Color dust;
    Color wind = kWhite;
    float density = 1;
    float frequency = 0;
    float spin = 0;
    float rise = 0;
};

Ref<Material> WindMaterial(const Wind& wind) {
    const auto material = std::make_shared<Material>(
        ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_W3DTornado"), wind.name);
    material->SetColor("_Dust", wind.dust);
    material->SetColor("_Wind", wind.wind);
    material->SetFloat("_Den", wind.density);
    material->SetFloat("_Freq", wind.frequency);
    material->SetFloat("_SpinU", wind.spin);
    material->SetFloat("_RiseV", wind.rise);
    return material;
}

std::vector<FunnelLayer> MakeLayers(bool snow) {
    constexpr float kSkirtOpacity = 0.35f;
    // The empty list is kept by FunnelLayers like a full one, so the shader is not asked for again
    // later.
    if (!ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_W3DTornado")) {
        return {};
    }
    // Read only while the layers are built; a later change of the option does not reach them.
    const float opacity = FunnelOpacity();
    const Wind outer{.name = "TW_OUTER",
                     .dust = snow ? Color{0.78f, 0.8f, 0.82f} : Color{0.72f, 0.64f, 0.52f},
                     .density = 1.35f,
                     .frequency = 7,
                     .spin = 1.6f,
                     .rise = 1.1f};
    const Wind inner{.name = "TW_INNER",
                     .dust = {0.8f, 0.92f, 0.95f},
                     .density = 0.75f,
                     .frequency = 10,
                     .spin = 2.6f,
                     .rise = 1.6f};
    const Wind skirt{.name = "TW_SKIRT",
                     .dust = snow ? Color{0.85f, 0.87f, 0.9f} : Color{0.75f, 0.66f, 0.52f},
                     .wind = snow ? kWhite : Color{0.92f, 0.86f, 0.75f},
                     .density = 1.4f,
                     .frequency = 5,
                     .spin = 2.2f,
                     .rise = 0.6f};
    // The inner funnel is 1.05 high, so it reaches a little above the outer rim. With the default
    // option its opacity is 1.4 * 0.22 = 0.308, while the skirt keeps 0.35 whatever the option
    // says.
    return {
        {.scale = Vec3(1), .opacity = opacity, .material = WindMaterial(outer)},
        {.scale = {0.62f, 1.05f, 0.62f},
         .opacity = 1.4f * opacity,
         .material = WindMaterial(inner)},
        {.scale = {1.9f, 0.22f, 1.9f}, .opacity = kSkirtOpacity, .material = WindMaterial(skirt)}};
}

Ref<Mesh> MakeFunnel() {
    constexpr int kRings = 22;
    constexpr int kColumns = 30;
    constexpr float kTwist = 1.6f;  // radians from its foot to its top
    MeshData data;
    for (int ring = 0; ring <= kRings; ++ring) {
        const float v = static_cast<float>(ring) / kRings;
        // The last column repeats the place of the first but with u = 1, so the texture closes
        // without running backward over the final strip.
        for (int column = 0; column <= kColumns; ++column) {
            const float u = static_cast<float>(column) / kColumns;
            const float angle = kTwist * v + 2 * kPi * u;
            const Vec3 outward(std::cos(angle), 0, std::sin(angle));
            data.positions.push_back(outward * TwisterWall(v) + kUp * v);
            // The normal leans down by a fixed amount because the wall widens upward.
            data.normals.push_back(Normalized(outward - kUp * 0.35f));
            data.uvs.emplace_back(u, v);
        }
    }
    // The row length comes first, and both counts include the extra column and ring of the loops
    // above.
    JoinRows(data, {kColumns + 1, kRings + 1});
    return std::make_shared<Mesh>(std::move(data), "ZARN_TWISTER");
}

Ref<Mesh> MakeStick() {
    constexpr float kThickness = 0.07f;
    MeshData data = Primitives::Cube()->Data();
    for (Vec3& point : data.positions) {
        point *= Vec3(kThickness, 1, kThickness);
    }
    return std::make_shared<Mesh>(std::move(data), "CL_STICK");
}

}  // namespace

float TwisterWall(float height) {
    constexpr float kFoot = 0.16f;
    // The foot keeps 0.16 of the radius and the top reaches 1. At a quarter of the height it is
    // 0.16 + 0.84 * 0.125 = 0.265, so most of the widening happens high up.
    return kFoot + (1 - kFoot) * Clamp01(std::pow(height, 1.5f));
}

const Ref<Mesh>& TwFunnel() {
    static const Ref<Mesh> twMesh = MakeFunnel();
    return twMesh;
}

const std::vector<FunnelLayer>& FunnelLayers(bool snow) {
    // Both sets are built on the first call, and their order matters: false picks index 0, true
    // picks index 1.
    static const std::vector<FunnelLayer> layers[] = {MakeLayers(false), MakeLayers(true)};
    return layers[snow];
}

const MeshDef& StickDef() {
    static const MeshDef def{.mesh = MakeStick(), .tex = PaintColor({4, 4}, [](Vec2 at) {
                                                      return Lerp(Color{0.32f, 0.22f, 0.13f},
                                                                  {0.45f, 0.33f, 0.2f},
                                                                  (at.x + at.y + 2) / 4);
                                                  })};
    return def;
}

}  // namespace Orvessa::Keepwright::Skills
