#include "devtools/war_prototype/kharu_scene.hpp"

#include "sim/war_map/kv_terrain.hpp"

namespace Orvessa::Keepwright {

std::optional<Vec3> KharuScene::GroundUnder(Vec2 screenPoint) const {
    constexpr float kStep = 1.5f;
    constexpr float kFarthest = 2600;
    const ZARN_KvTerrain& land = field.terrain;
    const Ray ray = cam->ScreenToRay(screenPoint);
    for (float distance = 0; distance < kFarthest; distance += kStep) {
        const Vec3 place = ray.origin + ray.direction * distance - ORIGIN;
        const bool onMap =
            place.x >= 0 && place.z >= 0 && place.x <= land.SizeX && place.z <= land.SizeZ;
        if (onMap && place.y <= std::max(GroundAt(place.x, place.z), land.SeaLevel)) {
            return place;
        }
    }
    return std::nullopt;
}

Vec3 KharuView::FordOf(const ZARN_KvTerrain& land) {
    const float z = land.FordZ()[std::min(1, Count(land.FordZ()) - 1)];
    return {land.RiverX(z), 0, z};
}

std::vector<KharuView> KharuView::Of(const ZARN_KvTerrain& land) {
    const auto plot = [&land](int index) {
        const WarPoint& place = land.Plots[std::min(index, Count(land.Plots) - 1)];
        return Vec3(place.x, place.y, place.z);
    };
    const auto share = [&land](float x, float z) {
        return Vec3(x * land.SizeX, 0, z * land.SizeZ);
    };
    return {{"01_TOAN_CANH", share(0.5f, 0.48f), 400, 0},
            {"02_NUA_BAN_DO", share(0.27f, 0.5f), 170, 20},
            {"03_LANG_GAN", plot(0), 48, 30},
            {"04_LANG_VUA", plot(3), 95, -25},
            {"05_SONG_BAI_LOI", share(0.5f, 0.45f), 70, 90},
            {"06_NUI_BAC", share(0.4f, 0.86f), 110, 180},
            {"07_CAU_GO", FordOf(land), 26, 25},
            {"08_DOI_QUAN", share(0.3f, 0.4f), 34, -15}};
}

}  // namespace Orvessa::Keepwright
