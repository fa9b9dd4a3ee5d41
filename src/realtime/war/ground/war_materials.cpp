/*
 * Makes the materials of a war map's ground and water. Both come from MaterialOf, which picks a
 * shader and writes the sun's direction into it. The ground then gets a picture for each row of
 * kPictures, with relief if photographs are wanted.
 */
#include "realtime/war/ground/war_materials.hpp"

#include "engine/render/light.hpp"
#include "services/resources/res.hpp"

namespace Orvessa::Keepwright {
namespace {

struct GroundPicture {
    const char* property;
    const char* photograph;
    const char* usual;
};
constexpr GroundPicture kPictures[] = {
    {"_Grass", "kv_ph_grass", "w3d_grass_ground"},
    {"_Forest", "kv_ph_forest", "w3d_forest_ground_04"},
    {"_Rock", "kv_ph_rock", "kv_rock"},
    {"_Sand", "kv_ph_sand", "kv_sand"},
    {"_Dirt", "kv_ph_dirt", "w3d_stony_dirt_path"},
};

Ref<Texture> LoadTiling(const std::string& name) {
    const Ref<Texture> found = ZARN_Res::Load<Texture>("ZARN_World3D/" + name);
    if (found) {
        // Set on the loaded texture itself, because the ground repeats its pictures. A missing
        // texture is passed on as null for the caller to replace or skip.
        found->sampling.wrap = TextureWrap::Repeat;
        found->sampling.anisotropy = 4;
    }
    return found;
}

Ref<Texture> LoadPicture(const GroundPicture& picture, bool photographs) {
    const Ref<Texture> found = photographs ? LoadTiling(picture.photograph) : nullptr;
    return found ? found : LoadTiling(picture.usual);
}

/// Of the photographs that have any.
void AddRelief(Material& ground) {
    for (const GroundPicture& picture : kPictures) {
        // Looked for by the photograph's name: for _Rock, "kv_ph_rock_n" goes to _RockN. The
        // keyword is switched on only once a relief is found, so a ground without any keeps the
        // plain shading.
        if (const auto relief = LoadTiling(fmt::format("{}_n", picture.photograph))) {
            ground.SetTexture(fmt::format("{}N", picture.property), relief);
            ground.SetKeyword("_NORMALMAP", true);
        }
    }
}

Ref<Material> MaterialOf(const char* path) {
    const Ref<Shader> shader = ZARN_Res::Load<Shader>(path);
    const auto material = std::make_shared<Material>(
        shader ? shader : ZARN_Res::Load<Shader>("ZARN_World3D/ZARN_W3DLit"));
    // Written once, when the material is made; a sun that turns later does not change it.
    material->SetVector("_SunDir", SunDirection());
    return material;
}

}  // namespace

Vec4 SunDirection() {
    std::optional<Vec3> first;
    Light::ForEachActive([&](const Light& light) {
        // ForEachActive goes on to the other lights, so the test of first keeps the earliest one.
        if (!first && light.kind == LightKind::Directional) {
            // A light shines along its forward axis, so the way towards the sun is the opposite.
            first = -light.GetNode()->Forward();
        }
    });
    return Vec4(first.value_or(Vec3(0.45f, 0.75f, 0.35f)), 0);
}

Ref<Material> WarTerrainMaterial(bool photographs) {
    constexpr float kPhotographMetres = 7.0f;
    constexpr float kPaintingMetres = 9.0f;
    const Ref<Material> material = MaterialOf("ZARN_World3D/ZARN_KvTerrain");
    for (const GroundPicture& picture : kPictures) {
        material->SetTexture(picture.property, LoadPicture(picture, photographs));
    }
    if (photographs) {
        AddRelief(*material);
    }
    // Chosen by the flag alone, even where a usual picture stands in for a photograph.
    material->SetFloat("_Tile", photographs ? kPhotographMetres : kPaintingMetres);
    return material;
}

Ref<Material> WarWaterMaterial() {
    return MaterialOf("ZARN_World3D/ZARN_KvWater");
}

}  // namespace Orvessa::Keepwright
